/*
 * Drives the styled controls with simulated mouse, wheel and keys, and checks the states,
 * neighbours, feedbacks and sounds they answer with. The fixture makes a bare canvas; tests put
 * controls on it from a text template through Add, or instantiate ready ones from the kit. Input
 * is only told to the engine and is noticed in the frame that follows, so Point and Press each end
 * with a frame. The fixture also observes the message relay to count button presses.
 */
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "framework/audio/AudioManager.h"
#include "framework/messaging/MessageRelay.h"
#include "tests/Stage.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/controls/Feedbacks.h"
#include "ui/toolkit/controls/StyledControls.h"

#include <gmock/gmock.h>

namespace keepfront {
namespace {

using testing::ElementsAre;

struct Controls : testing::Test, IMessageObserver {
    Stage stage;
    SceneObject* canvas;
    int presses = 0;

    Controls() {
        canvas = SceneObject::Create("Canvas");
        canvas->Add<Canvas>();
        MessageRelay::Register<GameViewEvent>(this);
    }
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        presses += message == GameViewEvent::InteractedWithAnyButton;
    }

    // Two hundred pixels wide and a hundred high, one above the other.
    template <class T>
    T& Add(const char* components, int place = 0) {
        // Doubled braces are how fmt writes single ones. The place is turned into a height, so
        // place 2 starts at 200 pixels. Area gives the control something that the pointer can hit.
        auto text = fmt::format(R"({{"anchor": "bottom left", "at": [0, {}], "size": [200, 100],
            "Area": {{}}, {}}})",
                                place * 100, components);
        return *Template::FromText(text, "control")->Instantiate(&canvas->transform)->Get<T>();
    }
    void Point(float x, float y) {
        Input::TellMouse({x, y});
        stage.Frames(1);
    }
    void Press(bool down) {
        Input::TellMouseButton(0, down);
        stage.Frames(1);
    }
    // The release is told without a frame of its own, so it is noticed in whatever frame the test
    // runs next. Checks right after Type still see the moment of the key press.
    void Type(Key key) {
        Input::Tell(key, true);
        stage.Frames(1);
        Input::Tell(key, false);
    }
};

// Catches the pointer, and nobody sees it.
class Area : public Graphic {
public:
    void Fill(UiMesh&) const override {}
};
COMPONENT(Area)

TEST_F(Controls, TellWhatTheyGoThrough) {
    auto& button = Add<StyledButton>(R"("StyledButton": {}, "SelectableFeedback": {})");
    auto state = [&] { return button.Get<SelectableFeedback>()->SelectableState(); };
    using enum StyledSelectableState;
    stage.Frames(1);
    EXPECT_EQ(state(), Normal);
    Point(50, 50);
    EXPECT_EQ(state(), Highlighted);
    Press(true);
    EXPECT_EQ(state(), Pressed);
    EXPECT_FALSE(button.IsSelected) << "only keys select";
    // The button ends at a height of 100, so 300 is well off it while the mouse button is still
    // held.
    Point(50, 300);
    EXPECT_EQ(state(), Normal) << "drawn off it";
    Press(false);
    // The release came outside the button, and the press is counted all the same.
    EXPECT_EQ(presses, 1);

    button.Select();
    EXPECT_EQ(state(), Selected);
    Type(Key::Return);
    EXPECT_EQ(state(), Pressed);
    stage.Run(0.2f);
    EXPECT_EQ(state(), Selected);
    Type(Key::Return);
    // Disabled in the middle of a submit: the pressed state has had no time to run out, so
    // IsSubmitted must be cleared by the disabling itself.
    button.SetInteractable(false);
    EXPECT_EQ(state(), Disabled);
    EXPECT_FALSE(button.IsSubmitted);
    Point(50, 50);
    EXPECT_FALSE(button.IsPointerInside) << "nothing more happens to it";
    button.SetInteractable(true);
    EXPECT_EQ(state(), Highlighted) << "it finds out where the pointer is";
    // The pointer leaves while the button is disabled. If it kept its old knowledge of the
    // pointer, it would come back highlighted.
    button.SetInteractable(false);
    Point(50, 300);
    button.SetInteractable(true);
    EXPECT_EQ(state(), Normal);
}

TEST_F(Controls, LeadToWhomTheyAreTold) {
    auto& low = Add<StyledButton>(R"("StyledButton": {})", 0);
    auto& middle = Add<StyledToggle>(R"("StyledToggle": {"autoDown": false})", 1);
    auto& high = Add<StyledButton>(R"("StyledButton": {})", 2);
    stage.Frames(1);
    EXPECT_EQ(middle.FindSelectableOnUp(), &high);
    EXPECT_EQ(middle.FindSelectableOnDown(), nullptr);
    // A null leaves that direction as it was: the second call passes null for up, and up still
    // leads to low. Since low lies beneath middle, this also shows that a given neighbour goes
    // before the one found by position.
    middle.SetNavigation(&low, nullptr, nullptr, nullptr);
    middle.SetNavigation(nullptr, &high, nullptr, nullptr);
    EXPECT_EQ(middle.FindSelectableOnUp(), &low);
    EXPECT_EQ(middle.FindSelectableOnDown(), &high);
}

TEST_F(Controls, ShowTheirStateOnOthers) {
    auto& toggle = Add<StyledToggle>(R"("StyledToggle": {}, "CanvasGroup": {},
        "CanvasGroupFeedback": {"targetCanvasGroups": ["."], "alpha": {"isOn": 0.5}},
        "ScaleFeedback": {"targetTransforms": ["."], "fadeDuration": 0, "scale": {"isOn": 2}})");
    // Set after the control woke, so that the return to 1 at the end tells which scale the
    // feedback remembers. The 3 also shows that switching on sets all three axes.
    toggle.GetTransform().SetLocalScale({1, 1, 3});
    Time::SetScale(0);  // also while the game is paused
    toggle.SetIsOn(true);
    // With a fade duration of 0 the scale is there without a frame, while the alpha below is
    // caught on its way from 1 to 0.5.
    EXPECT_EQ(toggle.GetTransform().LocalScale(), Vector3(2));
    stage.Frames(2);
    float half = toggle.Get<CanvasGroup>()->Alpha();
    EXPECT_GT(half, 0.5f);
    EXPECT_LT(half, 1);
    stage.Run(0.2f);
    EXPECT_EQ(toggle.Get<CanvasGroup>()->Alpha(), 0.5f);
    toggle.SetIsOn(false);
    EXPECT_EQ(toggle.GetTransform().LocalScale(), Vector3(1)) << "as it was when it woke";
}

TEST_F(Controls, AnswerTheNextTimeAsWell) {
    SceneObject* made = Template::Load("kit/Dropdown")->Instantiate(&canvas->transform);
    auto& choice = *made->Get<StyledDropdown>();
    choice.SetOptions({"One", "Two"}, 0);
    Vector2 middle = RectTransformUtility::WorldToScreenPoint(nullptr, choice.GetTransform().Position());
    // A click takes two more frames than its press and release, so that the list has opened or
    // closed before it is checked.
    auto click = [&](const Vector2& place) {
        Point(place.x, place.y);
        Press(true);
        Press(false);
        stage.Frames(2);
    };
    click(middle);
    EXPECT_TRUE(choice.IsExpanded());
    click({5, 5});
    EXPECT_FALSE(choice.IsExpanded());
    EXPECT_FALSE(choice.IsPointerInside);
    // Having been open once, the control must notice the pointer and take the selection again, as
    // it did before.
    Point(middle.x, middle.y);
    EXPECT_TRUE(choice.IsPointerInside);
    Point(5, 5);
    choice.Select();
    EXPECT_TRUE(choice.IsSelected);
}

TEST_F(Controls, AnswerWithASound) {
    // The clips are loaded by a routine that goes on only while frames run, so it is driven to its
    // end before anything is pressed.
    const RoutineHandle loading =
        Routines::Start(AudioManager::Instance()->LoadContext(AudioContextID::Default));
    while (loading.IsRunning()) stage.Frames(1);
    std::vector<std::string> heard;
    AudioEventBase::Watch().OnClipPlayed += [&](const std::string& clip, float) { heard.push_back(clip); };

    const auto press = [&](const char* control) {
        SceneObject* made = Template::Load(control)->Instantiate(&canvas->transform);
        auto& place = *made->Get<RectTransform>();
        // Whatever layout the template brings, its middle now lies at (200, 200), where the
        // pointer goes.
        place.SetAnchors({0, 0}, {0, 0});
        place.SetPivot({0.5f, 0.5f});
        place.SetAnchoredPosition({200, 200});
        Point(200, 200);
        Press(true);
        Press(false);
        stage.Run(0.5f);
        // The pointer leaves before the control is destroyed, so the next one is entered afresh
        // and has its own hover sound. The exchange returns what was heard and empties the list
        // for the next call.
        Point(900, 900);
        DestroyNow(made);
        return std::exchange(heard, {});
    };
    EXPECT_THAT(press("kit/Key"), ElementsAre("UI_Hover1", "UI_Click1"));
    EXPECT_THAT(press("kit/CloseKey"), ElementsAre("UI_Hover1", "UI_Back"));
    EXPECT_THAT(press("kit/Switch"), ElementsAre("UI_ToggleSound1"));
    EXPECT_TRUE(stage.errors.empty());
}

TEST_F(Controls, TheWheelMovesAListBetweenItsItemsToo) {
    auto& list = *Template::Load("kit/Scroll")->Instantiate(&canvas->transform)->Get<ScrollRect>();
    // The content is made 5000 high so that there is a way to scroll. The child has no graphic, so
    // the pointer meets no item there, and the list itself must hear the wheel.
    SceneObject::Create("Long", &list.content->GetTransform())
        ->Add<RectTransform>()
        ->SetSizeDelta({100, 5000});
    stage.Frames(2);
    Point(600, 300);
    Input::TellWheel(-1);
    stage.Frames(2);
    EXPECT_LT(list.NormalizedPosition().y, 1);
}

}  // namespace
}  // namespace keepfront
