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

}  // namespace
}  // namespace keepfront
