#include "engine/text/DistanceField.h"

#include <gtest/gtest.h>

namespace keepfront {
namespace {

// The open foot of an A: far from all edges, and the slanted one on the other side comes into question first.
TEST(DistanceField, KnowsOutsideFarFromAllEdges) {
    FlatShape letter{{{{10, 5}, {14, 14}, {28, 14}, {31, 5}, {37, 5}, {24, 40}, {18, 40}, {5, 5}}}};
    DistanceField field(letter, 42, 45);
    auto alpha = [&](int x, int y) { return field.pixels[(size_t(44 - y) * 42 + x) * 4 + 3]; };
    for (int y = 0; y < 9; y++) EXPECT_LT(alpha(20, y), 128) << y;
    EXPECT_GT(alpha(20, 25), 128);
}

// A ring, and an accent over it.
TEST(DistanceField, FillsAnAccentThatRunsTheWrongWay) {
    FlatShape letter{{{{5, 5}, {35, 5}, {35, 35}, {5, 35}},
                      {{12, 12}, {12, 28}, {28, 28}, {28, 12}},
                      {{5, 42}, {5, 52}, {35, 52}, {35, 42}}}};
    letter.TurnOutermost();
    DistanceField field(letter, 40, 57);
    auto alpha = [&](int x, int y) { return field.pixels[(size_t(56 - y) * 40 + x) * 4 + 3]; };
    EXPECT_GT(alpha(20, 47), 128);
    EXPECT_GT(alpha(8, 20), 128);
    EXPECT_LT(alpha(20, 20), 128) << "the hole";
}

}  // namespace
}  // namespace keepfront
