/*
 * Checks helpers that size, fade and scroll elements on a UI stage, and a component that writes a
 * text letter by letter. Places are compared through world corners, of which number 0 is the lower
 * left, and fades through the alpha they have reached after part of their time.
 */
#include "framework/util/UiExtensions.h"
#include "tests/engine/UiStage.h"

namespace keepfront {
namespace {

TEST(UiExtensions, PlaceAndSizeElements) {
    UiStage stage;
    RectTransform& room = stage.AddRect({100, 100, 400, 300});
    RectTransform& rect = stage.AddRect({10, 20, 30, 40}, &room.GetTransform());
    // With the pivot on the left edge, a greater width grows to the right only.
    rect.SetPivot({0, 0.5f});
    float left = rect.WorldCorners()[0].x;
    SetWidth(rect, 200);
    SetHeight(rect, 50);
    EXPECT_EQ(rect.WorldCorners()[0].x, left);
    EXPECT_EQ(Vector2(GetWidth(rect), GetHeight(rect)), Vector2(200, 50));

    Reset(rect, AnchorModes::Stretch);
    EXPECT_EQ(rect.WorldCorners(), room.WorldCorners());
    SetSize(rect, {20, 20});
    EXPECT_EQ(rect.Size(), Vector2(20));
    Reset(rect, AnchorModes::Center);
    // The middle of the room is at 100 + 400 / 2 and 100 + 300 / 2, and a centred element is 100
    // wide and high after the reset, so its corner lies at 250, 200.
    EXPECT_EQ(rect.WorldCorners()[0], Vector3(250, 200, 0));
    EXPECT_EQ(rect.Size(), Vector2(100));
}

TEST(UiExtensions, FadeGroupsAndTexts) {
    UiStage stage;
    auto* group = stage.AddElement<CanvasGroup>({0, 0, 100, 100});
    int ends = 0;
    auto count = [&] { ends++; };
    FadeOut(*group, 1, count);
    stage.Run(0.5f);
    float between = group->Alpha();
    EXPECT_TRUE(between > 0 && between < 1);
    FadeIn(*group, 1, count);
    stage.Run(1.1f);
    EXPECT_EQ(group->Alpha(), 1);
    EXPECT_EQ(ends, 1) << "the first one gave way";
    FadeOut(*group, 1, count);
    stage.Run(0.5f);
    // Without completion the alpha stays where it is and the callback is left out. With it, as
    // below, the fade jumps to its end and calls back, which makes two ends in all.
    KillFade(*group, false);
    between = group->Alpha();
    stage.Run(1);
    EXPECT_EQ(group->Alpha(), between);
    FadeOut(*group, 1, count);
    KillFade(*group, true);
    EXPECT_EQ(group->Alpha(), 0);
    EXPECT_EQ(ends, 2);

    auto* label = stage.AddElement<Label>({0, 0, 100, 100});
    Routines::Start(FadeOut(label, 1));
    stage.Run(0.5f);
    EXPECT_NEAR(label->GetColor().a, 0.5f, 0.05f);
    stage.Run(0.6f);
    EXPECT_EQ(label->GetColor().a, 0);
}

TEST(UiExtensions, SnapAViewToAChild) {
    UiStage stage;
    auto* view = stage.AddElement<ScrollRect>({0, 0, 100, 100});
    view->elastic = false;
    RectTransform& content = stage.AddRect({0, 0, 100, 300}, &view->GetTransform());
    view->content = &content;
    auto add = [&](float from, float height) {
        return &stage.AddRect({0, from, 100, height}, &content.GetTransform());
    };
    // While the content has one child, an index out of range is let through; with three, such an
    // index throws at the end of this test.
    RectTransform* children[] = {add(0, 100)};
    EXPECT_NO_THROW(SnapToIndex(*view, 7)) << "there is nothing to choose";
    RectTransform* all[] = {children[0], add(200, 100), add(230, 40)};

    // The view is 100 high. With the content at -200 it shows 200 to 300, and a child below or
    // inside is brought to the lower edge, 0. With the content at 0, the child from 230 to 270
    // comes from above and stops with its top at 100, thus at 60.
    struct {
        float contentFrom;
        size_t index;
        float childFrom;
        const char* why;
    } const cases[] = {
        {-200, 0, 0, "from below"},
        {-200, 1, 0, "it is there"},
        {-200, 2, 0, "inside: to the lower edge"},
        {0, 2, 60, "from above"},
    };
    for (auto& [contentFrom, index, childFrom, why] : cases) {
        content.SetInsetAndSizeFromParentEdge(RectTransform::Edge::Bottom, contentFrom, 300);
        const Vector2 before = content.AnchoredPosition();
        Vector3 there;
        Vector2 position = GetNormalizedPositionForTransform(*view, all[index]->GetTransform());
        EXPECT_EQ(GetNormalizedPositionForIndex(*view, index, &there), position);
        EXPECT_EQ(content.AnchoredPosition(), before) << "asking moves nothing";
        SnapToTransform(*view, all[index]->GetTransform());
        EXPECT_NEAR(all[index]->WorldCorners()[0].y, childFrom, 0.01f) << why;
        EXPECT_EQ(view->NormalizedPosition(), position);
        EXPECT_EQ(all[index]->GetTransform().Position(), there);
    }
    EXPECT_THROW(SnapToIndex(*view, 3), std::invalid_argument);
    EXPECT_THROW(SnapToTransform(*view, view->GetTransform()), std::invalid_argument);
}

TEST(AnimateText, WritesLetterByLetter) {
    UiStage stage;
    auto text = Template::FromText(R"({"name": "Line", "size": [500, 50],
        "Label": {"text": "<b>Hold</b>"}, "AnimateText": {"label": ".", "delay": 0.1}})",
                                   "line");
    Label* label = text->Instantiate(&stage.canvas->GetTransform())->Get<Label>();
    auto letters = [&] {
        UiMesh mesh;
        label->Fill(mesh);
        return mesh.vertices.size();
    };
    stage.Frames(1);
    EXPECT_EQ(letters(), 0u);
    stage.Run(0.25f);
    size_t some = letters();
    EXPECT_GT(some, 0u);
    stage.Run(0.5f);
    // Two of the four letters stood before and all stand now; the tags around them give no
    // vertices.
    EXPECT_EQ(letters(), 2 * some);
}

}  // namespace
}  // namespace keepfront
