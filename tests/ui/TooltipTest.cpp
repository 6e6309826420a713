#include "tests/Stage.h"
#include "ui/toolkit/tooltips/PropertyTexts.h"
#include "ui/toolkit/tooltips/TooltipPlacement.h"

namespace keepfront {
namespace {

TEST(Tooltip, OpensTowardTheMiddleOfTheScreen) {
    using enum TooltipAlignment;
    struct {
        Vector2 point;
        TooltipAlignment allowed;
        int side;
    } cases[] = {
        {{10, 10}, Corners, 2},        {{1800, 1000}, Corners, 6}, {{1920, 1080}, Corners, 6},
        {{960, 540}, Corners, 0},      {{10, 10}, LowerLeft, 6},   {{960, 10}, LowerCenter | UpperCenter, 1},
        {{960, 1000}, UpperCenter, 1},
    };
    for (auto& one : cases)
        EXPECT_EQ(TooltipPlacement::Choose(one.point, {1920, 1080}, one.allowed).side, one.side)
            << one.point.x << " " << one.point.y;
    auto place = TooltipPlacement::Choose({10, 10}, {1920, 1080}, Corners);
    EXPECT_EQ(place.Pivot(), Vector2(0, 0));
    EXPECT_EQ(place.PointOn({Vector3(0, 0, 0), Vector3(0, 2, 0), Vector3(4, 2, 0), Vector3(4, 0, 0)}),
              Vector3(4, 2, 0));
}

TEST(Tooltip, ExplainsTheKeywordsOfAText) {
    Stage stage;
    EXPECT_FALSE(PropertyTexts::HasKeyword("<style=Reroll>another</style>"));
    auto lines = PropertyTexts::GetKeywordDefinitions(
        "<style=RerollKeyword>x</style> <style=AntiAir>y</style> <style=AntiAir>z</style>");
    ASSERT_EQ(lines.size(), 2);
    EXPECT_TRUE(lines[0].starts_with("Anti-Air\n")) << lines[0];
    EXPECT_TRUE(lines[1].starts_with("Reroll\n")) << lines[1];
    EXPECT_EQ(PropertyTexts::GetPropertyText("Dividing", "3", "Crawler"),
              "Dividing\nLeaves 3 × Crawler where it falls.");
}

}  // namespace
}  // namespace keepfront
