/*
 * Plays a player against buttons, dropdowns, toggles, sliders and scroll lists and checks what
 * they show and report. Elements are placed by hand or built from the JSON texts kept beside the
 * tests; input is told first, and the frames run afterwards make it take effect. Callbacks write
 * into local strings and vectors, which thus hold both the number and the order of the reports.
 * The last tests check where templates and clones put their elements.
 */
#include "engine/scene/Template.h"
#include "engine/ui/Layout.h"
#include "tests/engine/UiStage.h"

namespace keepfront {

COMPONENT(Pane)

// Who can be told of a state, and how often.
struct Lamp : Button {
    std::vector<SelectionState> shown;
    void DoStateTransition(SelectionState state, bool) override {
        // Two calls in a row with the same state leave one entry, so the list holds changes and
        // doesn't depend on how often the button repeats itself.
        if (shown.empty() || shown.back() != state) shown.push_back(state);
    }
};

struct UiControls : testing::Test, UiStage {
    // Builds the text under the canvas, lets one frame pass and returns the T found at the path,
    // where "." means the root itself. The path has to name an object that exists, since the
    // result of Find is dereferenced at once.
    template <class T>
    T* Make(const char* text, const char* path = ".") {
        SceneObject* made = Template::FromText(text, "view")->Instantiate(&canvas->GetTransform());
        Frames(1);
        return (std::string(path) == "." ? made : &made->transform.Find(path)->object)->Get<T>();
    }
};

TEST_F(UiControls, AButtonShowsWhatThePlayerDoesWithIt) {
    using enum SelectionState;
    auto* lamp = AddElement<Lamp>({0, 0, 100, 100});
    int clicks = 0;
    lamp->onClick += [&] { clicks++; };
    Input::TellMouse({50, 50});
    Frames(1);
    Click({50, 50});
    Frames(2);
    Input::TellMouse({500, 50});
    Frames(1);
    // The press selects the button before it is shown as pressed, and it is still selected after
    // the release. The mouse's leaving therefore adds no entry.
    EXPECT_EQ(lamp->shown, (std::vector{Normal, Highlighted, Selected, Pressed, Selected}));
    EXPECT_EQ(clicks, 1);
    Click({50, 50}, 1);
    Frames(2);
    EXPECT_EQ(clicks, 1) << "the other button presses nothing";

    auto* group = canvas->GetObject().Add<CanvasGroup>();
    group->SetInteractable(false);
    // No frame runs in between: the group's change shows on the button at once.
    EXPECT_EQ(lamp->shown.back(), Disabled);
    Click({50, 50});
    Tap({50, 50});
    Press(Key::Return);
    Frames(3);
    EXPECT_EQ(clicks, 1);
    group->SetInteractable(true);
    EXPECT_NE(lamp->shown.back(), Disabled);
}

TEST_F(UiControls, KeysAloneMoveAndPress) {
    std::string pressed;
    std::vector<Button*> all;
    // Two rows of two, numbered from 1 at the lower left. The fourth isn't exactly above the
    // second, and Up has to reach it all the same.
    for (Vector2 at : {Vector2(0, 0), {200, 0}, {0, 200}, {210, 200}}) {
        all.push_back(AddElement<Button>({at.x, at.y, 100, 100}));
        all.back()->onClick += [&, name = std::to_string(all.size())] { pressed += name; };
    }
    Press(Key::Return);
    Frames(1);
    EXPECT_EQ(pressed, "") << "nothing is selected";
    all[0]->Select();
    // All ten keys are told before a frame runs, so they have to be kept and taken in order.
    // Return presses 1, Right and Return 2, Up and Return 4, Left and Return 3; the second Left
    // finds no neighbour, and Down and Return press 1 again.
    for (Key key : {Key::Return, Key::Right, Key::Return, Key::Up, Key::Return, Key::Left, Key::Return,
                    Key::Left, Key::Down, Key::Return}) {
        Press(key);
    }
    Frames(12);
    EXPECT_EQ(pressed, "12431") << "quicker than the frames";

    Input::Tell(Key::Right, true);
    // This frame uses up the first step of the arrow. The selection is then put back, so a later
    // move has to come from the key being held: not yet after 0.4 s, but by 0.6 s.
    Frames(1);
    all[0]->Select();
    Stage::Run(0.4f);
    EXPECT_EQ(EventSystem::Selected(), &all[0]->GetObject());
    Stage::Run(0.2f);
    EXPECT_EQ(EventSystem::Selected(), &all[1]->GetObject()) << "a held arrow goes on";
    all[1]->GetObject().SetActive(false);
    EXPECT_EQ(EventSystem::Selected(), nullptr);
}

// Two pages of 300 make 600 units in a window of 200, which leaves 400 to scroll.
const char* const book = R"({
    "name": "Book", "anchor": "bottom left", "size": [100, 200], "Pane": {}, "RectMask": {},
    "ScrollRect": {"content": "Pages"},
    "children": [{"name": "Pages", "anchor": "stretch top", "VerticalLayoutGroup": {},
                  "ContentSizeFitter": {"vertical": true},
                  "children": [{"name": "One", "size": [0, 300], "Pane": {}, "Button": {}},
                               {"name": "Two", "size": [0, 300], "Pane": {}, "Button": {}}]}]
})";

TEST_F(UiControls, KeysReachWhatIsScrolledAwayButNotWhatIsCovered) {
    // The local name already hides the constant within its own initialiser, hence the namespace.
    auto* book = Make<ScrollRect>(keepfront::book);
    Transform& pages = book->content->GetTransform();
    pages.Find("One")->object.Get<Button>()->Select();
    Press(Key::Down);
    Frames(1);
    ASSERT_EQ(EventSystem::Selected(), &pages.Find("Two")->object);
    EXPECT_NEAR(book->NormalizedPosition().y, 0, 0.01f) << "the list follows";

    // The order decides what covers what: the dialog comes after this button and hides it, the
    // answer comes after the dialog and lies on top.
    AddElement<Button>({400, 0, 100, 100});
    AddRect({300, 0, 300, 300}, nullptr, "Dialog").GetObject().Add<Pane>();
    auto* answer = AddElement<Button>({420, 200, 100, 50});
    Press(Key::Right);
    Frames(2);
    EXPECT_EQ(EventSystem::Selected(), &answer->GetObject());
    // With the book gone, the hidden button is what is left below the answer, and the selection
    // still doesn't go there.
    book->GetObject().SetActive(false);
    Press(Key::Down);
    Frames(2);
    EXPECT_EQ(EventSystem::Selected(), &answer->GetObject()) << "the button behind the dialog can't be seen";
}

const char* const choice = R"({
    "name": "Choice", "anchor": "bottom left", "size": [200, 40], "Pane": {},
    "Dropdown": {"captionText": "Caption", "listTemplate": "List",
                 "options": [{"text": "Low"}, {"text": "High"}, {"text": "Best"}], "value": 1},
    "children": [{"name": "Caption", "Label": {}},
                 {"name": "List", "active": false, "anchor": "stretch bottom", "pivot": [0.5, 1], "size": [0, 120],
                  "Pane": {}, "VerticalLayoutGroup": {},
                  "children": [{"name": "Item", "size": [0, 40], "Toggle": {}, "Pane": {},
                                "children": [{"name": "Text", "Label": {}}]}]}]
})";

TEST_F(UiControls, ADropdownOpensItsListWhereThereIsRoom) {
    auto* dropdown = Make<Dropdown>(choice);
    std::vector<int32_t> chosen;
    dropdown->onValueChanged += [&](int32_t value) { chosen.push_back(value); };
    EXPECT_EQ(dropdown->captionText->Text(), "High");
    Click({100, 20});
    Frames(2);
    ASSERT_TRUE(dropdown->IsExpanded());
    // The list takes up y 40 to 160, with Best at 40 to 80, High at 80 to 120 and Low at 120 to
    // 160.
    Click({100, 60});  // the list has opened upward: its last item lies right above
    Frames(2);
    EXPECT_EQ(chosen, std::vector<int32_t>{2});
    EXPECT_EQ(dropdown->captionText->Text(), "Best");
    EXPECT_FALSE(dropdown->IsExpanded());

    // Now there is room below: the box spans y 400 to 440 and the list 280 to 400, so a click at
    // 380 hits the first item, Low.
    dropdown->GetRectTransform().SetAnchoredPosition({100, 400});
    Click({200, 420});
    Frames(2);
    EXPECT_TRUE(dropdown->IsExpanded());
    Click({600, 600});
    Frames(2);
    EXPECT_FALSE(dropdown->IsExpanded()) << "a press beside it closes it";
    Click({200, 420});
    Frames(2);
    Click({200, 380});
    Frames(2);
    EXPECT_EQ(chosen, (std::vector<int32_t>{2, 0}));
    Click({200, 420});
    Frames(2);
    Click({200, 380});  // the same again
    Frames(2);
    EXPECT_EQ(chosen, (std::vector<int32_t>{2, 0}));
    EXPECT_FALSE(dropdown->IsExpanded());

    dropdown->Select();
    // Return opens the list at the current item, 0; Down goes to 1 and Return takes it.
    for (Key key : {Key::Return, Key::Down, Key::Return}) Press(key);
    Frames(6);
    EXPECT_EQ(chosen, (std::vector<int32_t>{2, 0, 1})) << "by keys alone";
    Press(Key::Return);
    Frames(2);
    Press(Key::Escape);
    Frames(2);
    EXPECT_FALSE(dropdown->IsExpanded());
    EXPECT_EQ(EventSystem::Selected(), &dropdown->GetObject());

    // Hanging from y 400, a list of 5000 would reach down to -4600.
    dropdown->listTemplate->SetSizeDelta({0, 5000});
    Press(Key::Return);
    Frames(2);
    auto* list = RectTransform::Of(*dropdown->GetTransform().Children().back());
    EXPECT_NEAR(list->WorldCorners()[0].y, 0, 0.1) << "what is longer than the screen ends at its edge";
}

TEST_F(UiControls, OfAGroupOneToggleIsOn) {
    auto* group = canvas->GetObject().Add<ToggleGroup>();
    std::string told;
    std::vector<Toggle*> all;
    for (float x : {0.0f, 200.0f, 400.0f}) {
        auto* toggle = AddElement<Toggle>({x, 0, 100, 100});
        toggle->onValueChanged +=
            [&, name = std::to_string(all.size())](bool on) { told += name + (on ? "+" : "-"); };
        toggle->SetGroup(group);
        all.push_back(toggle);
    }
    Tap({50, 50});
    Tap({250, 50});
    Tap({250, 50});
    Frames(6);
    // The toggle that goes off reports before the one that comes on, and the second tap on 1
    // changes nothing.
    EXPECT_EQ(told, "0+0-1+") << "who is on can't be switched off by a tap";
    EXPECT_EQ(group->ActiveToggle(), all[1]);
    told.clear();
    // The silent change keeps the rule of the group as well: toggle 1 goes off unheard. Setting
    // the same value again reports nothing either.
    all[2]->SetIsOnWithoutNotify(true);
    all[2]->SetIsOn(true);
    EXPECT_EQ(told, "");
    EXPECT_EQ(group->ActiveToggle(), all[2]);
    group->allowSwitchOff = true;
    Tap({450, 50});
    Frames(2);
    EXPECT_EQ(told, "2-");
    EXPECT_FALSE(group->AnyTogglesOn());
}

const char* const volume = R"({
    "name": "Volume", "anchor": "bottom left", "size": [200, 40], "Pane": {},
    "Slider": {"maxValue": 10, "wholeNumbers": true, "handleRect": "Way/Handle"},
    "children": [{"name": "Way", "inset": [10, 10, 0, 0], "anchor": "stretch",
                  "children": [{"name": "Handle", "size": [20, 40], "Pane": {}}]}]
})";

TEST_F(UiControls, ASliderFollowsThePointerAndReportsChanges) {
    auto* slider = Make<Slider>(volume);
    std::vector<float> values;
    slider->onValueChanged += [&](float value) { values.push_back(value); };
    auto touch = [&](TouchPhase phase, float x) {
        Input::TellTouch(0, phase, {x, 20});
        Frames(1);
    };
    // The way runs from 10 to 190, so a step is 18 units: (100 - 10) / 18 = 5. At 101 the rounded
    // value is still 5 and nothing is reported, 130 gives 6.67 and so 7, and 500 is held at 10.
    touch(TouchPhase::Began, 100);  // beside the handle: it jumps there
    touch(TouchPhase::Moved, 101);
    touch(TouchPhase::Moved, 130);
    touch(TouchPhase::Moved, 500);
    touch(TouchPhase::Ended, 500);
    EXPECT_EQ(values, (std::vector<float>{5, 7, 10}));
    // The handle for 10 is centred on 190 and held 5 units right of that. At 177 its centre is
    // therefore at 172, and the value is 162 / 18 = 9.
    touch(TouchPhase::Began, 195);  // on the handle: it stays under the finger
    EXPECT_EQ(slider->Value(), 10);
    touch(TouchPhase::Moved, 177);
    EXPECT_EQ(slider->Value(), 9);
    touch(TouchPhase::Ended, 177);
    slider->Select();
    Press(Key::Left);
    Frames(1);
    // Left has already made it 8, so setting 8 reports nothing; 99 is cut to 10.
    slider->SetValue(8);
    slider->SetValue(99);
    EXPECT_EQ(values, (std::vector<float>{5, 7, 10, 9, 8, 10}));
}

TEST_F(UiControls, AScrollRectGoesWithTheFingerAndSpringsBack) {
    auto* book = Make<ScrollRect>(keepfront::book);
    RectTransform& pages = *book->content;
    EXPECT_EQ(pages.Size(), Vector2(100, 600));
    EXPECT_EQ(book->NormalizedPosition().y, 1);
    int clicks = 0;
    pages.GetTransform().Find("Two")->object.Get<Button>()->onClick += [&] { clicks++; };

    // Three notches move the list by 270, 90 each. The point lies 50 below the top of the window:
    // in page One before the wheel, but at 320 and so in page Two after it.
    Input::TellMouse({50, 150});
    Input::TellWheel(-3);
    Click({50, 150});
    Frames(2);
    EXPECT_EQ(pages.AnchoredPosition().y, 270);
    EXPECT_EQ(clicks, 1) << "a click right after the wheel hits what stands there now";
    Input::TellWheel(-30);
    Frames(1);
    EXPECT_EQ(pages.AnchoredPosition().y, 400) << "the wheel stops at the end";

    // The finger goes up by 170, which would bring the content from 400 to 570 if it followed
    // fully.
    Input::TellTouch(0, TouchPhase::Began, {50, 20});
    Input::TellTouch(0, TouchPhase::Moved, {50, 190});
    Frames(2);
    float beyond = pages.AnchoredPosition().y;
    EXPECT_GT(beyond, 420);
    EXPECT_LT(beyond, 520) << "the content resists";
    Input::TellTouch(0, TouchPhase::Ended, {50, 190});
    Stage::Run(2);
    EXPECT_NEAR(pages.AnchoredPosition().y, 400, 0.01f);
    EXPECT_EQ(clicks, 1);
    book->SetNormalizedPosition({0, 0.5f});
    Frames(1);
    EXPECT_NEAR(pages.AnchoredPosition().y, 200, 0.01f);
}

TEST_F(UiControls, AListThatIsFlickedBetweenTwoPicturesGlidesOn) {
    auto* book = Make<ScrollRect>(keepfront::book);
    Input::TellTouch(0, TouchPhase::Began, {50, 20});
    Frames(1);
    // The move and the release are told without a frame in between. The finger covers just 60
    // units, so what goes beyond that is glide.
    Input::TellTouch(0, TouchPhase::Moved, {50, 80});
    Input::TellTouch(0, TouchPhase::Ended, {50, 80});
    Stage::Run(1);
    EXPECT_GT(book->content->AnchoredPosition().y, 100);
}

TEST_F(UiControls, ATemplateSaysPlacesInShortWords) {
    struct Case {
        const char* words;
        Rect place;  // in a parent of 200 x 100
    };
    // With a size but no anchor an element is centred: (200 - 20) / 2 = 90. The anchor also sets
    // the pivot: [-5, -6] from the top right puts the right edge at 195 and the top at 94. Four
    // insets run left, right, top, bottom; the single 10 with "stretch left" shortens the height
    // to 80 but leaves x at 0.
    for (const auto& [words, place] :
         {Case{R"("Pane": {})", {0, 0, 200, 100}}, Case{R"("size": [20, 10], "Pane": {})", {90, 45, 20, 10}},
          Case{R"("Pane": {}, "at": [-5, -6], "size": [20, 10], "anchor": "top right")", {175, 84, 20, 10}},
          Case{R"("anchor": "stretch top", "size": [0, 30])", {0, 70, 200, 30}},
          Case{R"("anchor": "stretch left", "size": [30, 0], "inset": 10)", {0, 10, 30, 80}},
          Case{R"("inset": [1, 2, 3, 4], "anchor": "stretch")", {1, 4, 197, 93}},
          Case{R"("Pane": {}, "RectTransform": {"sizeDelta": [50, 50]})", {75, 25, 50, 50}}}) {
        std::string text =
            std::string(R"({"anchor": "bottom left", "size": [200, 100], "children": [{"name": "X", )") +
            words + "}]}";
        auto made = Template::FromText(text, "view");
        EXPECT_EQ(made->Check(), std::vector<std::string>()) << words;
        SceneObject* parent = made->Instantiate(&canvas->GetTransform());
        auto corners = RectTransform::Of(*parent->transform.Child(0))->WorldCorners();
        EXPECT_EQ(
            (Rect{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y}),
            place)
            << words;
        DestroyNow(parent);
    }
    // Both complaints come back, not just the first, each led by the name given to FromText.
    EXPECT_EQ(Template::FromText(R"({"anchor": "upstairs", "Whale": {}})", "x")->Check(),
              (std::vector<std::string>{"x: anchor: 'upstairs' is no place",
                                        "x: Whale: there is no component 'Whale'"}));
}

TEST_F(UiControls, ACopyOfAnElementStandsWhereItsOriginalDoes) {
    auto* slider = Make<Slider>(volume);
    SceneObject* copy = Clone(slider->GetObject(), &canvas->GetTransform());
    EXPECT_EQ(RectTransform::Of(copy->transform)->WorldCorners(), slider->GetRectTransform().WorldCorners());
    EXPECT_EQ(copy->Components().size(), slider->GetObject().Components().size());
}

}  // namespace keepfront
