/*
 * Checks that a press counts only for what the player has had time to see under the pointer, or as
 * the next step of the Return key. Keys and the board write into one string, `heard`, which a test
 * clears just before the press that matters and compares afterwards. In between, the tests swap
 * keys, let time pass or move the pointer. Since `heard` and the keys last for a whole test, each
 * round has to put back the state it relies on.
 */
#include "engine/Program.h"
#include "engine/core/Time.h"
#include "tests/engine/UiStage.h"

namespace keepfront {
namespace {

// Two keys that take turns at one place of the board, and a third that stands beside it all the time.
struct Press : testing::Test, UiStage {
    static constexpr Vector2 Place{700, 400}, Beside{790, 400};
    // These run before `heard` is built, so AddKey may only capture `this` and leave `heard` to
    // the click handler. Keys are 88 wide: A and B cover x from 656 to 744, C from 746 to 834.
    Button *a = AddKey("A", Place), *b = AddKey("B", Place), *c = AddKey("C", Beside);
    std::string heard;
    bool isByFinger = false;

    struct Board : Component {
        std::function<void()> tell;
        void OnUpdate() override {
            const bool isTouched = !Input::Touches().empty();
            // While a finger is down only its first moment counts. Without this choice a touch
            // would be judged by the mouse button.
            const bool isPressed =
                isTouched ? Input::Touches()[0].phase == TouchPhase::Began : Input::MousePressed(0);
            // The pointer id must fit the device: 0 is the finger, -1 the mouse. A press over a
            // key stays silent here, so the board and a key don't both answer it.
            if (isPressed && !EventSystem::IsPointerOverUi(isTouched ? 0 : -1)) tell();
        }
    };
    Press() {
        // `tell` is set before the first frame, because calling an empty std::function throws.
        Add<Board>()->tell = [this] { heard += "board "; };
        Frames(1);
    }

    Button* AddKey(const char* name, Vector2 middle) {
        auto* key = AddElement<Button>({middle.x - 44, middle.y - 44, 88, 88});
        key->onClick += [=, this] { heard += std::string(name) + " "; };
        return key;
    }
    // Null hides both keys and leaves the bare board. C isn't touched.
    void Show(const Button* one) {
        for (Button* key : {a, b}) key->GetObject().SetActive(key == one);
    }
    void PressAt(Vector2 at) {
        isByFinger ? Tap(at) : Click(at);
        Frames(3);
    }
    // What the second press does when `after` has come to the place of `before`.
    std::string Hears(const Button* before, const Button* after, const std::function<void()>& meanwhile,
                      Vector2 at = Place) {
        Show(before);
        // Named with its class because testing::Test has a private Run of its own, which would
        // make the plain name ambiguous. The three seconds let `before` count as seen and part
        // this round from the last one.
        Stage::Run(3);
        PressAt({100, 100});
        PressAt(Place);
        Show(after);
        meanwhile();
        // Drops what the presses so far have caused, also those made in `meanwhile`, so that only
        // the last press is judged.
        heard.clear();
        PressAt(at);
        return heard;
    }
};

TEST_F(Press, MeansWhomThePlayerHasSeenThere) {
    auto after = [this](float seconds) { return [=, this] { Stage::Run(seconds); }; };
    auto renewed = [this](float seconds) {
        return [=, this] {
            EventSystem::Renew(a->GetObject());
            Stage::Run(seconds);
        };
    };
    auto by = [this](Vector2 way) {
        return [=, this] {
            Stage::Run(0.1f);
            // A finger has no place between touches, so its way is a tap elsewhere. For (200, 0)
            // that is x = 900, beyond C's edge at 834, on the board.
            isByFinger ? Tap(Place + way) : Input::TellMouse(Place + way);
            Frames(3);
        };
    };
    // Six waits of 0.3 s are far more than the 0.7 s that suffice without presses, yet the key
    // stays deaf: pressing on in the same rhythm isn't a sign of having seen it.
    auto pressOn = [this] {
        for (int press = 0; press < 5; press++) {
            Stage::Run(0.3f);
            PressAt(Place);
        }
        Stage::Run(0.3f);
    };
    // Frames that last so long, as on a slow machine.
    auto inFrames = [](std::vector<float> seconds) {
        // Each number is one whole frame. Five of 0.2 s are enough to see a key, but a single one
        // of 2 s isn't, so elapsed time alone doesn't decide.
        return [=] {
            for (float one : seconds) Program::Frame(one);
        };
    };
    struct Case {
        const char* what;
        const Button *before, *after;
        std::function<void()> meanwhile;
        std::string expected;
        Vector2 at = Place;
    };
    // The waits of 0.4 s and 0.7 s enclose the time a player needs to see a change. A way of 200
    // pixels makes up for it, while a tremble of (6, 4), about 7 pixels, doesn't.
    const Case cases[] = {
        {"the same key", a, a, after(0.1f), "A "},
        {"the same key, which answers something new", a, a, renewed(0.4f), ""},
        {"the same key, whose new answer he has seen", a, a, renewed(0.7f), "A "},
        {"another key", a, b, after(0.4f), ""},
        {"another key that he has seen", a, b, after(0.7f), "B "},
        {"the board where a key was", a, nullptr, after(0.4f), ""},
        {"the board, which he has seen", a, nullptr, after(0.7f), "board "},
        {"a key that came over the board", nullptr, b, after(0.4f), ""},
        {"the board, again and again", nullptr, nullptr, after(0.1f), "board "},
        {"after a way", a, b, by({200, 0}), "B "},
        {"after a tremble", a, b, by({6, 4}), ""},
        {"the key beside it", a, a, after(0.1f), "C ", Beside - Vector2(40, 0)},
        {"pressing on as he did before it came", a, b, pressOn, ""},
        {"the second press after a look", a, b,
         [&] {
             // Here A rests unpressed for 0.5 s before B comes. The press 0.3 s later goes unheard
             // but doesn't begin the wait anew, so the one after another 0.3 s counts.
             Show(a);
             Stage::Run(0.5f);
             Show(b);
             Stage::Run(0.3f);
             PressAt(Place);
             Stage::Run(0.3f);
         },
         "B "},
        {"in slow frames", a, b, inFrames({0.2f, 0.2f, 0.2f, 0.2f, 0.2f}), "B "},
        {"in a frame that hangs, before he sees anything", a, b, inFrames({2}), ""},
    };
    for (bool finger : {false, true}) {
        isByFinger = finger;
        for (const Case& one : cases)
            EXPECT_EQ(Hears(one.before, one.after, one.meanwhile, one.at), one.expected)
                << one.what << (finger ? ", by finger" : ", by mouse");
    }
}

TEST_F(Press, WaitsLongerForAWeightyKeyWhichTellsWhenItIsReady) {
    b->patience = 1.5f;
    b->hearsReturn = false;
    // One second would do for an ordinary key, but is less than the patience of 1.5 s. The result
    // is read from `heard` below.
    Hears(a, b, [&] {
        EventSystem::SetNextStep(&b->GetObject());
        Stage::Run(1);
    });
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(EventSystem::IsReady(b->GetObject()));
    for (int frame = 0; !EventSystem::IsReady(b->GetObject()); frame++) {
        // Ends the test if the key never gets ready, instead of looping for ever.
        ASSERT_LT(frame, 60);
        Frames(1);
    }
    // Inside this fixture plain `Press` means the struct itself, so the inherited function needs
    // its class name.
    UiStage::Press(Key::Return);
    Frames(3);
    EXPECT_EQ(heard, "") << "it is too weighty for a key that presses anything";
    Click(Place);
    Frames(3);
    EXPECT_EQ(heard, "B ");
}

// The second press doesn't do what the first one didn't.
TEST_F(Press, OfAKeyThatRestsCounts) {
    for (bool finger : {false, true}) {
        isByFinger = finger;
        auto hears = [this](float wait) {
            Stage::Run(wait);
            heard.clear();
            PressAt(Place);
            return heard;
        };
        Show(a);
        PressAt({100, 100});
        // Awake after 0.5 s. The first press comes at 0.3 s, while it rests, and the second a
        // little after 0.6 s, when it has been awake only briefly. Only the wait of 0.7 s lets the
        // third be heard.
        a->restsUntil = Time::RealNow() + 0.5;
        EXPECT_EQ(hears(0.3f), "");
        EXPECT_EQ(hears(0.3f), "") << "he hasn't seen yet that it is awake";
        EXPECT_EQ(hears(0.7f), "A ");
    }
}

TEST_F(Press, OfReturnMeansTheNextStepThatThePlayerHasSeen) {
    auto type = [&](float seconds, const Button* next) {
        EventSystem::SetNextStep(next ? &next->GetObject() : nullptr);
        Stage::Run(seconds);
        heard.clear();
        UiStage::Press(Key::Return);
        Frames(2);
        return heard;
    };
    Show(a);
    EXPECT_EQ(type(1, a), "A ");
    EXPECT_EQ(type(0.1f, a), "A ") << "as often as he likes";
    EXPECT_EQ(type(0.1f, nullptr), "");
    EXPECT_EQ(type(0.1f, a), "A ") << "which was away for a moment";
    // C has been on the screen all along. What is new is that Return now means it, and that has to
    // be seen too.
    EXPECT_EQ(type(0.2f, c), "");
    EXPECT_EQ(type(0.2f, c), "C ");
    // Once C has been seen as the next step, A is news again, unlike after the short gap above.
    EXPECT_EQ(type(0.1f, a), "");
    a->Select();
    // The selection goes before the next step, and needs no wait.
    EXPECT_EQ(type(0, c), "A ") << "he has chosen it himself";
}

// What he points at lights up: that makes it the next step. It stands beside the place where something has
// come.
TEST_F(Press, IsAtOnceForTheNextStepThatThePlayerHasPointedAt) {
    // x = 740 and x = 750: two points only 10 pixels apart, but on different keys.
    const Vector2 from = Place + Vector2(40, 0), to = Beside - Vector2(40, 0);
    const std::function<void()> ways[] = {[&] { Click(to); }, [&] { Tap(to); },
                                          [&] { UiStage::Press(Key::Return); }};
    for (bool isPressed : {false, true}) {
        for (const auto& press : ways) {
            Show(a);
            EventSystem::SetNextStep(nullptr);
            Input::TellMouse({100, 100});
            Frames(2);
            isPressed ? Click(from) : Input::TellMouse(from);
            Frames(3);
            Show(b);
            Stage::Run(1);
            Input::TellMouse(to);
            Frames(1);
            // Only two frames lie between this and the press, far too few to see it by waiting.
            EventSystem::SetNextStep(&c->GetObject());
            Frames(2);
            heard.clear();
            press();
            Frames(3);
            // `press` refers into the array, so the difference is the index of the way.
            EXPECT_EQ(heard, "C ") << &press - ways << isPressed;
        }
    }
}

// The pointer has gone its way since the last press, and rests where the next step comes.
TEST_F(Press, IsNotForAKeyThatHasComeToTheRestingPointer) {
    // The first entry names std::tuple, as the braces after it take their type from it. Return
    // isn't paired with patience, because a patient key here doesn't hear it.
    for (auto [frame, isByKey, patience] : {std::tuple(1 / 60.0f, true, 0.0f),
                                            {1 / 60.0f, false, 0},
                                            {1 / 60.0f, false, 1.5f},
                                            {0.1f, true, 0},
                                            {0.1f, false, 0},
                                            {0.1f, false, 1.5f}}) {
        // `b` is shared by all rounds, so both settings are written each time.
        b->patience = patience;
        b->hearsReturn = patience == 0;
        auto wait = [&](float seconds) {
            for (float time = 0; time < seconds; time += frame) Program::Frame(frame);
        };
        auto move = [&](Vector2 to) {
            Input::TellMouse(to);
            wait(0.2f);
        };
        auto hears = [&] {
            heard.clear();
            isByKey ? UiStage::Press(Key::Return) : Click(Place);
            wait(0.2f);
            return heard;
        };
        Show(a);
        EventSystem::SetNextStep(&a->GetObject());
        move({100, 100});
        move(Place);
        EXPECT_EQ(hears(), "A ") << "he has gone to it";
        move({100, 100});
        move(Place);
        Show(b);
        EventSystem::SetNextStep(&b->GetObject());
        // Both waits are too short for their key: 0.1 s for a plain one, 0.5 s of 1.5 s for a
        // patient one.
        wait(patience > 0 ? 0.5f : 0.1f);
        EXPECT_EQ(hears(), "");
        if (patience == 0) {
            wait(0.3f);
            EXPECT_EQ(hears(), "B ") << "he has seen it";
            continue;
        }
        move(Place + Vector2(6, 4));
        EXPECT_EQ(hears(), "") << "his hand has only trembled";
        EXPECT_FALSE(EventSystem::IsReady(b->GetObject()));
        move({100, 100});
        move(Place);
        EXPECT_TRUE(EventSystem::IsReady(b->GetObject()));
        EXPECT_EQ(hears(), "B ");
    }
}

// He has pressed close to its edge, before it came.
TEST_F(Press, OfAWeightyKeyWaitsForItsLampAlsoBesideTheLastPress) {
    const Vector2 from = Place + Vector2(40, 0), to = Beside - Vector2(40, 0);
    c->patience = 1.5f;
    c->hearsReturn = false;
    c->GetObject().SetActive(false);
    Show(a);
    Click(from);
    Frames(3);
    Show(nullptr);
    c->GetObject().SetActive(true);
    Frames(2);
    EXPECT_TRUE(EventSystem::IsReady(c->GetObject())) << "whoever goes to its middle is heard";
    // From here the pointer is on C, 10 pixels from the last press, and the key that was ready a
    // moment ago has to wait.
    Input::TellMouse(to);
    heard.clear();
    for (const bool isReady : {false, true}) {
        Frames(2);
        EXPECT_EQ(EventSystem::IsReady(c->GetObject()), isReady);
        Click(to);
        Frames(3);
        EXPECT_EQ(heard, isReady ? "C " : "");
        // Lets the patience run out for the second round. `heard` needn't be cleared, as the first
        // click left it empty.
        Stage::Run(1.5f);
    }
}

}  // namespace
}  // namespace keepfront
