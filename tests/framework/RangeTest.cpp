/*
 * Checks that a range refuses an end that would cross the other, includes its upper end, and reads
 * from a list or from named ends.
 */
#include "framework/util/Ranges.h"
#include "tests/Stage.h"

namespace keepfront {

TEST(Range, KeepsItsEndsInOrder) {
    Stage stage;
    RangeFloat range;
    ReadText("[1, 3]", range);
    // The range is 1 to 3, so a minimum of 4 and a maximum of 0 are both refused, with one error
    // apiece.
    range.SetMin(4);
    range.SetMax(0);
    EXPECT_EQ(range, RangeFloat(1, 3));
    EXPECT_EQ(stage.errors.size(), 2u);
    EXPECT_TRUE(range.IsInRange(3));
    EXPECT_EQ(range.Clamp(9), 3);

    CorvaneRangeInt again;
    ReadText(R"({"max": 5, "min": -5})", again);
    EXPECT_EQ(again, CorvaneRangeInt(-5, 5));
    EXPECT_EQ(WriteText(again), R"({"min":-5,"max":5})");
}

}  // namespace keepfront
