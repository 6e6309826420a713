/*
 * Checks which element hears of a finger or the mouse, and in which order. Ear and Handle write
 * each call into one shared line of text; Hears empties that line, tells the input, runs frames
 * and returns what has come in. The results are compared as whole strings, so a missing, extra or
 * misplaced call shows. The buttons are children of the list, so what they don't handle can go up
 * to it.
 */
#include "tests/engine/UiStage.h"

namespace keepfront {

// What an element has heard, in one line for all of them.
static std::string heard;
static void Hear(const Component* who, const char* what) { heard += who->GetObject().name + what + " "; }

// Has no handler for drags, so a drag that begins on a button goes to the list above it.
struct Ear : UiBehaviour,
             IPointerDownHandler,
             IPointerUpHandler,
             IPointerClickHandler,
             IPointerEnterHandler,
             IPointerExitHandler {
    void OnPointerDown(PointerEventData&) override { Hear(this, ".down"); }
    void OnPointerUp(PointerEventData&) override { Hear(this, ".up"); }
    void OnPointerClick(PointerEventData&) override { Hear(this, ".click"); }
    void OnPointerEnter(PointerEventData&) override { Hear(this, ".enter"); }
    void OnPointerExit(PointerEventData&) override { Hear(this, ".exit"); }
};
// Has no handler for presses, so L turns up for drags, drops and the wheel.
struct Handle : UiBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler, IScrollHandler {
    void OnBeginDrag(PointerEventData&) override { Hear(this, ".begin"); }
    void OnDrag(PointerEventData&) override { Hear(this, ".drag"); }
    void OnEndDrag(PointerEventData&) override { Hear(this, ".end"); }
    void OnDrop(PointerEventData&) override { Hear(this, ".drop"); }
    void OnScroll(PointerEventData& data) override {
        Hear(this, data.scrollDelta.y > 0 ? ".wheel+" : ".wheel-");
    }
};

// A list L, 300 wide, that can be dragged, with the buttons A and B on it; a board beside them.
struct UiEvents : testing::Test, UiStage {
    // Members are made in this order, and the list has to exist before the buttons become its
    // children.
    Handle* list = AddElement<Handle>({0, 0, 300, 300});
    Ear* a = AddElement<Ear>({0, 0, 100, 100}, &list->GetTransform());
    Ear* b = AddElement<Ear>({150, 0, 100, 100}, &list->GetTransform());

    UiEvents() {
        list->GetObject().name = "L";
        a->GetObject().name = "A";
        b->GetObject().name = "B";
        // The line is shared by all tests here, so each starts by emptying it.
        heard.clear();
    }
    void Touch(TouchPhase phase, Vector2 at, int finger = 0) { Input::TellTouch(finger, phase, at); }
    std::string Hears(std::function<void()> act) {
        heard.clear();
        act();
        Frames(6);  // each press and each release has a frame of its own
        return heard;
    }
};

constexpr Vector2 onA{50, 50}, onB{200, 50}, onList{50, 200}, outside{600, 400};

TEST_F(UiEvents, AFingerIsToldInOrder) {
    struct Case {
        const char* name;
        std::vector<std::pair<TouchPhase, Vector2>> steps;
        const char* expected;
    };
    using enum TouchPhase;
    // Two units are too little for a drag, so a tremble still clicks. A move by 60 leads to (110,
    // 110), off A and onto the list alone: the drag begins, and A gets its release without a
    // click. A cancelled touch gives no click either, and one that began outside enters A without
    // pressing it.
    for (const auto& [name, steps, expected] : {
             Case{"tap", {{Began, onA}, {Ended, onA}}, "A.enter A.down A.up A.click A.exit "},
             Case{"two taps",
                  {{Began, onA}, {Ended, onA}, {Began, onB}, {Ended, onB}},
                  "A.enter A.down A.up A.click A.exit B.enter B.down B.up B.click B.exit "},
             Case{"tremble",
                  {{Began, onA}, {Moved, onA + 2.0f}, {Ended, onA + 2.0f}},
                  "A.enter A.down A.up A.click A.exit "},
             Case{"drag the list",
                  {{Began, onA}, {Moved, onA + 60.0f}, {Ended, onB}},
                  "A.enter A.down A.exit L.begin A.up L.drag B.enter L.drag L.drop L.end B.exit "},
             Case{"cancelled", {{Began, onA}, {Canceled, onA}}, "A.enter A.down A.up A.exit "},
             Case{"elsewhere", {{Began, outside}, {Moved, onA}, {Ended, onA}}, "A.enter A.exit "},
         }) {
        EXPECT_EQ(Hears([&] {
                      for (const auto& [phase, at] : steps) Touch(phase, at);
                  }),
                  expected)
            << name;
    }
}

TEST_F(UiEvents, AClickNeedsItsReleaseOnTheSameElement) {
    auto thereAndBack = [&] {
        Touch(TouchPhase::Began, onA);
        Touch(TouchPhase::Moved, onB);
        // These frames let the finger arrive on B before it turns back.
        Frames(2);
        Touch(TouchPhase::Moved, onA);
        Touch(TouchPhase::Ended, onA);
    };
    // Being back on A makes no click here, since the list's drag has ended the press. With the
    // list disabled, the same path does end in a click.
    EXPECT_EQ(Hears(thereAndBack),
              "A.enter A.down A.exit B.enter L.begin A.up L.drag B.exit A.enter L.drag L.drop L.end A.exit ");
    list->SetEnabled(false);  // nobody is dragged now
    EXPECT_EQ(Hears([&] {
                  Touch(TouchPhase::Began, onA);
                  Touch(TouchPhase::Moved, onB);
                  Touch(TouchPhase::Ended, onB);
              }),
              "A.enter A.down A.exit B.enter A.up B.exit ");
    EXPECT_EQ(Hears(thereAndBack), "A.enter A.down A.exit B.enter B.exit A.enter A.up A.click A.exit ");
}

TEST_F(UiEvents, OnlyOneFingerUsesTheInterface) {
    Touch(TouchPhase::Began, onA, 0);
    Frames(1);
    EXPECT_TRUE(EventSystem::IsPointerOverUi(0));
    // The second finger is ignored while the first is down, be it on a button or beside the
    // interface, and works once the first is lifted.
    EXPECT_EQ(Hears([&] { Tap(onB, 1); }), "");
    EXPECT_EQ(Hears([&] { Touch(TouchPhase::Ended, onA, 0); }), "A.up A.click A.exit ");
    EXPECT_FALSE(EventSystem::IsPointerOverUi(0));

    Touch(TouchPhase::Began, outside, 0);
    Frames(1);
    EXPECT_FALSE(EventSystem::IsPointerOverUi(0));
    EXPECT_EQ(Hears([&] { Tap(onB, 1); }), "") << "the first finger holds the board";
    Touch(TouchPhase::Ended, outside, 0);
    Frames(2);
    EXPECT_EQ(Hears([&] { Tap(onB, 1); }), "B.enter B.down B.up B.click B.exit ");
}

TEST_F(UiEvents, TheMouseHoversClicksAndScrolls) {
    Frames(1);
    EXPECT_EQ(heard, "") << "nobody knows yet where the mouse is";
    EXPECT_EQ(Hears([&] { Input::TellMouse(onA); }), "A.enter ");
    EXPECT_TRUE(EventSystem::IsPointerOverUi());
    // The mouse rests here and in the next step: elements that move are enough for an exit and an
    // enter.
    EXPECT_EQ(Hears([&] { a->GetRectTransform().SetAnchoredPosition({400, 400}); }), "A.exit ");
    EXPECT_EQ(Hears([&] { b->GetRectTransform().SetAnchoredPosition({50, 50}); }), "B.enter ");
    EXPECT_EQ(Hears([&] {
                  Click(onA);
                  Click(onA);
              }),
              "B.down B.up B.click B.down B.up B.click ");
    EXPECT_EQ(Hears([&] { Input::TellWheel(-2); }), "L.wheel- ")
        << "a list scrolls also over what stands on it";
    EXPECT_EQ(Hears([&] { Input::TellMouse(outside); }), "B.exit ");
    EXPECT_FALSE(EventSystem::IsPointerOverUi());
}

// Who touches the screen has let go of it.
TEST_F(UiEvents, TheMousePointsAtNothingFromATouchOnUntilItMoves) {
    EXPECT_EQ(Hears([&] { Input::TellMouse(onA); }), "A.enter ");
    // A.exit comes during the touch, as the mouse loses its place then. A is entered again at the
    // next move of the mouse, even by a single unit.
    EXPECT_EQ(Hears([&] { Tap(onB); }), "B.enter B.down A.exit B.up B.click B.exit ");
    EXPECT_FALSE(EventSystem::IsPointerOverUi());
    EXPECT_EQ(Hears([&] { Input::TellMouse(onA + 1.0f); }), "A.enter ");
    EXPECT_EQ(Hears([&] { Input::TellMouseButton(0, true); }), "A.down ");
    // While the mouse button is held, it is the touch that is ignored.
    EXPECT_EQ(Hears([&] { Tap(outside, 1); }), "") << "a hand is on it";
    EXPECT_EQ(Hears([&] { Input::TellMouseButton(0, false); }), "A.up A.click ");
}

// "Continue" closes, and a crate lies where it was.
TEST_F(UiEvents, ADoubleClickPressesNothingThatHasComeInBetween) {
    auto clickTwice = [&](float pause) {
        a->GetObject().SetActive(true);
        b->GetRectTransform().SetAnchoredPosition({400, 400});
        // A second passes, so the click of an earlier call can't be taken for the first of two.
        Stage::Run(1);
        return Hears([&] {
            Click(onA);
            Frames(3);
            a->GetObject().SetActive(false);
            b->GetRectTransform().SetAnchoredPosition({50, 50});
            Stage::Run(pause);
            // Forgets the first click and whatever B heard on arriving, so the second click alone
            // is returned.
            heard.clear();
            Click(onA);
        });
    };
    // 0.05 s after the first click nothing is pressed, though B now lies there; after 0.7 s it is
    // a click like any other.
    EXPECT_EQ(clickTwice(0.05f), "");
    EXPECT_EQ(clickTwice(0.7f), "B.down B.up B.click ");
}

TEST_F(UiEvents, APressBelongsToTheInterfaceUntilItEnds) {
    Input::TellMouse(onA);
    Input::TellMouseButton(0, true);
    Input::TellMouse(outside);
    Frames(1);
    // The mouse is outside, but the press began on A and is still held.
    EXPECT_TRUE(EventSystem::IsPointerOverUi());
    Input::TellMouseButton(0, false);
    Frames(1);
    EXPECT_TRUE(EventSystem::IsPointerOverUi()) << "the world sees the release in this frame";
    Frames(1);
    EXPECT_FALSE(EventSystem::IsPointerOverUi());
}

TEST_F(UiEvents, GroupsAndOrderDecideWhoIsHit) {
    // The first hit is the one in front; no hit gives an empty name.
    auto top = [](Vector2 at) {
        auto hits = EventSystem::RaycastAll(at);
        return hits.empty() ? std::string() : hits.front().object->name;
    };
    EXPECT_EQ(EventSystem::RaycastAll(onA).size(), 2u);
    EXPECT_EQ(top(onA), "A");
    b->GetRectTransform().SetAnchoredPosition(a->GetRectTransform().AnchoredPosition());
    // Among siblings the later one lies on top, until it is made the first.
    EXPECT_EQ(top(onA), "B");
    b->GetTransform().SetAsFirstSibling();
    EXPECT_EQ(top(onA), "A");
    // Order 3 lifts B above A, and -1 puts it below the list too, which is why L and not B answers
    // once A lets rays through.
    auto* sheet = b->GetObject().Add<Canvas>([](Canvas& one) { one.overrideSorting = true; });
    sheet->sortingOrder = 3;
    EXPECT_EQ(top(onA), "B") << "on a canvas of its own above the others";
    sheet->sortingOrder = -1;
    EXPECT_EQ(top(onA), "A");
    auto* group = a->GetObject().Add<CanvasGroup>();
    group->SetBlocksRaycasts(false);
    EXPECT_EQ(top(onA), "L");
    group->SetBlocksRaycasts(true);
    a->Get<Pane>()->raycastTarget = false;
    EXPECT_EQ(top(onA), "L");
    // Takes A and B with it, as they are its children.
    list->GetObject().SetActive(false);
    EXPECT_EQ(top(onA), "");
}

TEST_F(UiEvents, NothingPassesWhileItIsOff) {
    Touch(TouchPhase::Began, onA);
    Frames(1);
    // Switching off ends the held press with a release and an exit, but without a click.
    EXPECT_EQ(Hears([&] { EventSystem::SetEnabled(false); }), "A.up A.exit ");
    EXPECT_EQ(Hears([&] {
                  Touch(TouchPhase::Ended, onA);
                  Click(onB);
              }),
              "");
    EventSystem::SetEnabled(true);
    // The click told while everything was off has left the mouse on B. This frame lets it be
    // entered, so the line below begins with B.down.
    Frames(1);
    EXPECT_EQ(Hears([&] { Click(onB); }), "B.down B.up B.click ");
}

}  // namespace keepfront
