/*
 * Tries three helpers of the interface on a small stage where elements are placed by rectangle: a
 * fade that an event starts, an overlay that lets clicks through only to highlighted elements, and
 * the touch events that are raised for the mouse too. Callbacks count or log what happens while
 * the stage runs frames, and the checks compare the counts, the alpha or the whole log.
 */
#include "dormant/ui/CoreInputs.h"
#include "engine/core/Time.h"
#include "engine/scene/Template.h"
#include "tests/engine/UiStage.h"
#include "ui/toolkit/effects/HighlightRaycastFilter.h"
#include "ui/toolkit/effects/TweenComponent.h"

namespace keepfront {
namespace {

struct UiEffects : testing::Test {
    UiStage stage;
};

TEST_F(UiEffects, MoveElementsWhenAnEventIsRaised) {
    auto& fade = *stage.AddElement<FadeTweenComponent>({0, 0, 100, 100});
    auto* group = fade.GetObject().Add<CanvasGroup>();
    fade.singleUse = true;
    fade.animationDuration = 0.5f;
    fade.startValue = 0;
    fade.endValue = 0.8f;
    int ends = 0;
    fade.onCompleteEvent.Add([&] { ends++; });
    Time::SetScale(0);  // also while the game is paused
    fade.OnEventRaised();
    // Half of the duration has passed. The wide bounds around the middle value of 0.4 leave room
    // for easing.
    stage.Run(0.25f);
    EXPECT_GT(group->Alpha(), 0.1f);
    EXPECT_LT(group->Alpha(), 0.7f);
    stage.Run(0.5f);
    EXPECT_EQ(group->Alpha(), 0.8f);
    // Moved away from the end value by hand, so that a second run of the fade would show.
    group->SetAlpha(1);
    fade.OnEventRaised();
    stage.Run(1);
    EXPECT_EQ(group->Alpha(), 1) << "only once";
    fade.animationDuration = 0;
    fade.unscaledTime = false;
    // Play isn't held back by singleUse as a raised event is. The second end counted below is this
    // one; the ignored event adds none.
    fade.Play();
    EXPECT_EQ(group->Alpha(), 0.8f) << "at once, though time stands still";
    EXPECT_EQ(ends, 2);
}

TEST_F(UiEffects, LetOnlyTheHighlightedBePressed) {
    auto& button = *stage.AddElement<Button>({100, 100, 100, 100});
    // Added after the button and as large as the screen, so it lies over the button and decides
    // about each click.
    auto& overlay = *stage.AddElement<HighlightRaycastFilter>({0, 0, 1280, 720});
    int clicks = 0;
    button.onClick.Add([&] { clicks++; });
    auto click = [&](Vector2 at) {
        stage.Click(at);
        stage.Frames(2);
        return std::exchange(clicks, 0);
    };
    EXPECT_EQ(click({150, 150}), 1) << "nothing is highlighted";
    RectTransform& other = stage.AddRect({500, 500, 50, 50});
    overlay.AddHighlightTarget(other);
    EXPECT_EQ(click({150, 150}), 0);
    // Added twice and removed once, the button must still count as highlighted.
    for (int i = 0; i < 2; i++) overlay.AddHighlightTarget(button.GetRectTransform());
    overlay.RemoveHighlightTarget(button.GetRectTransform());
    EXPECT_EQ(click({150, 150}), 1);
}

TEST_F(UiEffects, TellOfFingersAndMouseAlike) {
    stage.AddElement<Button>({0, 0, 100, 100});
    std::vector<std::string> log;
    auto tell = [&](const char* what) {
        return [&log, what](const InputData& data) {
            log.push_back(fmt::format("{} {} {:.0f}{}", what, data.Id, data.deltaPosition.x,
                                      data.isOverUI ? " ui" : ""));
        };
    };
    CoreInputs::OnTouchBegin().Add(tell("begin"));
    CoreInputs::OnTouchMove().Add(tell("move"));
    CoreInputs::OnTouchPause().Add(tell("rest"));
    CoreInputs::OnTouchEnd().Add(tell("end"));
    stage.Frames(1);
    Input::TellMouse({50, 50});
    Input::TellMouseButton(1, true);
    stage.Frames(2);
    // From 50 to 350 is the 300 in the log. The button ends at 100, so the "ui" mark falls away
    // from here on.
    Input::TellMouse({350, 50});
    stage.Frames(1);
    Input::TellMouseButton(1, false);
    stage.Frames(2);
    EXPECT_EQ(log, (std::vector<std::string>{"begin 1 0 ui", "rest 1 0 ui", "move 1 300", "end 1 0"}));
}

}  // namespace
}  // namespace keepfront
