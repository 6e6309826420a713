/*
 * Plays the game at random but repeatably: one seeded source decides what is pressed, where, and
 * for how long. Play draws a way to act, the way tells the input, and Wait lets frames go by.
 * Those frames run through Frame, which looks at the rules after each and restarts the game when
 * it asks to quit. Broken rules and bad log lines meet in Tell, which stores them with the latest
 * presses from Note. A new draw from the source, or a changed order of draws, changes everything
 * that a given number does afterwards.
 */
#include "tools/RestlessPlayer.h"

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Plate.h"
#include "engine/ui/Selectable.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/boot/SceneEnum.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"
#include "game/flow/FtueManager.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/SampleCareer.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"

#include <unistd.h>

namespace keepfront {

// In memory where there is such a place: he closes the game often.
std::filesystem::path RestlessPlayer::FolderOf(int process) {
    // The process number is part of the name, so a parent can find and remove the folder of a
    // child that crashed.
    bool hasMemory = access("/dev/shm", W_OK) == 0;
    return (hasMemory ? "/dev/shm" : std::filesystem::temp_directory_path()) /
           fmt::format("keepfront-restless-{}", process);
}

// The number alone sets the kind of player: its remainder by 3 picks the start and the length of a
// run, 5 the frame rate and 7 the fingers. Number 35 has a career behind him, plays short runs, at
// 12 frames a second, by touch.
RestlessPlayer::RestlessPlayer(int32_t number)
    : folder(FolderOf(getpid())),
      chance(number),
      rules([this](auto& rule, auto& what) { Tell(rule, what); }),
      isShort(number % 3 != 0),
      hasFingers(number % 7 == 0),
      pace(number % 5 == 0 ? 1.0f / 12 : 1.0f / 30) {
    // Uses folder, pace and isShort, so those have to be set by now.
    Begin();
    if (number % 3 == 0) {
        StartAfterLessons();
    } else if (number % 3 == 1) {
        LoadScene(SceneEnum::Boot);  // a newcomer
    } else {
        BeginCareer(1);
        SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().endlessMode = true;
        SaveSystem::GetComponent<UnlockablesSaveComponent>()->SetDirty();
        SaveSystem::GetComponent<HighscoreSaveComponent>()->SetDirty();
    }
}

RestlessPlayer::~RestlessPlayer() {
    Program::End();
    std::filesystem::remove_all(folder);
}

// Runs at each start of the game, also after CloseGame, so whatever a new program needs to be told
// again belongs here.
void RestlessPlayer::Begin() {
    Program::Begin();
    // The clock starts from a fixed noon plus the time played, not from the real one, or the same
    // number would play differently tomorrow. After 900 frames at 30 a second it says half a
    // minute past twelve.
    Time::Hold(DateTime::Of(2026, 1, 1, 12) + TimeSpan::FromSeconds(frames * pace));
    Random::Cosmetic() = Random(frames + 1);
    Folders::SetData(folder);
    Log::ShowFrom(static_cast<LogKind>(3));
    Log::OnLine() += [this](LogKind kind, const std::string& line, const Object*) {
        // The game's answer to a zone that doesn't fit. This player tries that often, so it is no
        // fault.
        const bool isAnswer = line == "Invalid tile placement !";
        if (kind != LogKind::Info && !isAnswer) Tell("nothing is logged as wrong", line);
    };
    if (!isShort) return;
    // No leaders at its end: he is no great builder.
    std::erase_if(GlobalSettingsData::Instance().generalSettings.threatLevels,
                  [](auto& threat) { return threat.IsFinalWave(); });
    // Shortens the loaded settings in place, hence the const_cast. Runs with a negative difficulty
    // stay as they are.
    for (const RunData* run : GlobalSettingsData::Instance().runDatas) {
        if (run->difficultyValue < 0) continue;
        auto& shorter = const_cast<RunData&>(*run);
        shorter.regularWaveCount = 2;
        std::erase_if(shorter.threatLevels, [](auto& threat) { return threat.IsFinalWave(); });
    }
}

// Keeps the first fault of each rule and drops the rest, so one that repeats in every frame is
// told once. All log lines share a single rule, so a second, different line isn't kept either.
void RestlessPlayer::Tell(const std::string& rule, const std::string& what) {
    if (std::ranges::count(faults, rule, &Fault::rule)) return;
    faults.push_back(
        {frames, rule, what + "\n    " + rules.Moment(), fmt::format("{}", fmt::join(presses, "\n    "))});
}

// Called before the input is told, so that a fault it causes already lists it. Beyond 20 presses
// the oldest is dropped.
void RestlessPlayer::Note(const std::string& press) {
    constexpr size_t most = 20;
    presses.push_back(fmt::format("{}: {}", frames, press));
    if (presses.size() > most) presses.pop_front();
    if (isTelling) fmt::print("{}    [{}]\n", presses.back(), rules.Moment());
}

void RestlessPlayer::Frame() {
    // Counted before the frame runs, so faults that come up within it carry its number.
    frames++;
    // About one frame in 500 lasts half a second, to show what breaks when time jumps.
    bool isStuck = chance.Value() < 0.002f;  // the machine has something else to do
    Program::Frame(isStuck ? 0.5f : pace);
    // A failed game can't be played on: the exception ends this player.
    if (const std::string& failure = Application::Failure(); !failure.empty())
        throw std::runtime_error(failure);
    rules.Look();
    // Comes last, because closing ends the program whose state the rules have just looked at.
    if (Application::IsQuitRequested()) CloseGame();
}

// Ends the program and starts it again in the same process. The folder stays, so the next start
// finds what was saved. The rules begin again between the two.
void RestlessPlayer::CloseGame() {
    Note("closes the game");
    Program::End();
    rules.BeginAgain();
    Begin();
    LoadScene(SceneEnum::Boot);
}

// -- his time -------------------------------------------------------------------------------------------

void RestlessPlayer::Play(int count) {
    // The shares add up to 1, so each is the chance of its way.
    struct {
        float share;
        Way way;
    } const ways[] = {{0.25f, &RestlessPlayer::PressNext},   {0.33f, &RestlessPlayer::PressControl},
                      {0.12f, &RestlessPlayer::PressBoard},  {0.04f, &RestlessPlayer::PressAnywhere},
                      {0.18f, &RestlessPlayer::Type},        {0.05f, &RestlessPlayer::Drag},
                      {0.02f, &RestlessPlayer::LeaveWindow}, {0.01f, &RestlessPlayer::CloseGame}};
    for (int i = 1; i <= count; i++) {
        float drawn = chance.Value();
        // Takes the shares off the drawn number until it falls below 0: 0.6 becomes 0.35, then
        // 0.02, then -0.1, which picks PressBoard. Should rounding leave none, the first way is
        // taken.
        auto way = std::ranges::find_if(ways, [&](auto& one) { return (drawn -= one.share) < 0; });
        (this->*(way == std::end(ways) ? ways[0] : *way).way)();
        Wait();
        // Chance alone could dawdle in one place for long, so every 40th turn pushes on to the
        // next wave.
        if (i % 40 == 0) LeadOn();
    }
}

// Often not at all, and never past the moment in which something begins or ends.
void RestlessPlayer::Wait() {
    constexpr std::pair<int, int> waits[] = {{0, 1}, {1, 2}, {1, 4}, {1, 9}, {3, 30}, {10, 30}, {30, 120}};
    auto [from, to] = OneOf(waits);
    // Half the time he acts as soon as the moment changes, when views have just come or gone;
    // otherwise he waits to the end.
    bool isReady = chance.Value() < 0.5f;
    for (int left = chance.Range(from, to); left > 0; left--) {
        std::string before = rules.Moment();
        Frame();
        if (rules.Moment() == before) continue;
        bool isEnd = rules.Moment().find("GameOverView") != std::string::npos;  // of a run, or of the lessons
        // Closing is tried just when the moment has changed, and more often when a run ends. The
        // rest of the wait is dropped then, as it belonged to the old program.
        if (chance.Value() < (isEnd ? 0.06f : 0.01f)) return CloseGame();
        if (isReady) return;
    }
}

// Whatever he has done, something leads to the next wave.
void RestlessPlayer::LeadOn() {
    Note("wants to go on");
    for (int i = 0, waves = rules.WavesBegun(); rules.WavesBegun() == waves; i++) {
        // A thousand tries with at least twelve frames each make 12000, or 400 seconds at the
        // usual pace. If no wave has begun by then, he counts as stuck, and that is a fault.
        if (i == 1000) return Tell("some key leads on", rules.Moment());
        PressNext();
        for (int frame = 0; frame < 12; frame++) Frame();
    }
}

// -- what he presses ------------------------------------------------------------------------------------

void RestlessPlayer::Touch(const Vector2& place, bool isDown) {
    // A finger has no buttons. For the mouse, the button must be chosen before the press and stay
    // the same until the release.
    if (hasFingers) return Input::TellTouch(0, isDown ? TouchPhase::Began : TouchPhase::Ended, place);
    Input::TellMouseButton(button, isDown);
}

void RestlessPlayer::PressAt(const Vector2& place, const std::string& name) {
    bool isTwice = chance.Value() < 0.2f;
    button = chance.Value() < 0.05f ? 1 : 0;
    Note((isTwice ? "presses twice " : "presses ") + name + (button == 1 ? " with the right button" : ""));
    // A finger doesn't hover, so it moves no pointer. The mouse gets a frame to hover half of the
    // time; otherwise move and press fall into one frame.
    if (!hasFingers) Input::TellMouse(place);
    if (!hasFingers && chance.Value() < 0.5f) Frame();
    for (int i = 0; i <= isTwice; i++) {
        Touch(place, true);
        // Mostly down and up come without a frame between them. Otherwise the press may be held
        // while the game moves on beneath it, and the release still goes to the first place.
        for (int held = chance.Value() < 0.8f ? 0 : chance.Integer(6); held > 0; held--) Frame();
        Touch(place, false);
        for (int between = isTwice ? chance.Integer(7) : 0; between > 0; between--) Frame();
    }
}

void RestlessPlayer::Press(Selectable& control) {
    PressAt(FingerPlayer::MiddleOf(control.GetObject()), control.GetObject().name);
}

// Finds the wanted controls that a press would reach: working, answering and not covered. The
// raycast stands last, so it is spared for those that fail a simpler test.
static std::vector<Selectable*> Seen(const std::function<bool(Selectable&)>& isWanted) {
    std::vector<Selectable*> seen = World::FindAll<Selectable>();
    std::erase_if(seen, [&](Selectable* one) {
        return !isWanted(*one) || !one->IsWorking() || !one->IsInteractable() ||
               !FingerPlayer::IsOnTop(one->GetObject());
    });
    return seen;
}

// What ends a run, a lesson or the game he leaves alone most of the time: he wants to get somewhere.
void RestlessPlayer::PressControl() {
    static constexpr std::string_view ends[] = {"Quit", "GiveUp", "MainMenu", "SkipLessons", "NewGame"};
    // Drawn once for the press. It allows the keys that end something but doesn't insist on them.
    bool isEnding = chance.Value() < 0.1f;
    auto seen = Seen([=](auto& one) { return isEnding || !std::ranges::count(ends, one.GetObject().name); });
    if (!seen.empty()) Press(*OneOf(seen));
}

// The key of a bubble, or what an arrow or a frame shows.
bool RestlessPlayer::PressLesson() {
    SceneObject* bubble = FingerPlayer::Find("FtueWave1StepHQView");
    auto keys = Seen([=](auto& one) {
        return bubble && one.GetObject().name == "Close" && one.GetTransform().IsChildOf(bubble->transform);
    });
    // A bubble's own key goes before whatever is pointed at.
    if (!keys.empty()) return Press(*keys.front()), true;
    auto pointed = Services::PointOfInterestService().PointedAt();
    if (pointed.empty()) return false;
    // What is pointed at may stand in the world or on the screen. The first goes through the
    // camera; the second must lie on top, or it is left alone.
    if (auto place = pointed.front()->WorldPlace()) {
        PressAt(Vector2(Camera::Main()->WorldToScreen(*place)), "the place that is shown");
    } else if (FingerPlayer::IsOnTop(pointed.front()->GetObject())) {
        PressAt(FingerPlayer::MiddleOf(pointed.front()->GetObject()), pointed.front()->id);
    } else {
        return false;
    }
    return true;
}

// In a question whose lamp is the key that stays, he wants the other one.
bool RestlessPlayer::PressLamp() {
    auto lamps = Seen([](auto& one) {
        auto* plate = one.template Get<Plate>();
        return plate && plate->Look() == "lamp";
    });
    // If the other key can't be reached, the list is empty and nothing is pressed.
    if (lamps.size() == 1 && lamps.front()->GetObject().name == "No")
        lamps = Seen([](auto& one) { return one.GetObject().name == "Yes"; });
    if (!lamps.empty()) Press(*OneOf(lamps));
    return !lamps.empty();
}

// Tries what a player would do next: the lesson, then the lamp. While a wave runs unpaused he lets
// it run; else he tries a control, the board or a key.
void RestlessPlayer::PressNext() {
    if (!rules.HasBegun()) return Type();
    // Now and then he ignores the lesson, so that it also meets a player who doesn't listen.
    bool isTryingElse = chance.Value() < 0.15f;
    if (!isTryingElse && FtueManager::IsActive() && PressLesson()) return;
    if (PressLamp() || (Round().isWaveInProgress && !Entities().IsPaused())) return;
    constexpr Way ways[] = {&RestlessPlayer::PressControl, &RestlessPlayer::PressBoard,
                            &RestlessPlayer::Type};
    (this->*OneOf(ways))();
}

static Vector2 Screen() { return Vector2(Window::Current().Size()); }

void RestlessPlayer::PressAnywhere() {
    PressAt(Vector2(chance.Value(), chance.Value()) * Screen(), "anywhere");
}

// A building, a tile to build on, or a place for new land.
void RestlessPlayer::PressBoard() {
    if (!rules.HasBegun() || !Camera::Main()) return PressAnywhere();
    std::vector<Vector3> buildings, tiles, cells;
    for (BuildingEntity* one : Entities().Buildings()) buildings.push_back(one->GetTransform().Position());
    for (const Zone* zone : Zones().GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            if (tile.IsFree()) tiles.push_back(tile.Transform().Position());
        });
    }
    Zones().GetEnableZoneBasement(
        [&](ZoneBasement& cell) { cells.push_back(cell.collider->GetTransform().Position()); });
    // The kind is drawn first and the place after it, so the few buildings aren't lost among the
    // many tiles.
    std::pair<const char*, std::vector<Vector3>&> const kinds[] = {
        {"a building", buildings}, {"a tile", tiles}, {"new land", cells}};
    auto& [name, places] = OneOf(kinds);
    if (places.empty()) return PressAnywhere();
    PressAt(Vector2(Camera::Main()->WorldToScreen(OneOf(places))), name);
}

void RestlessPlayer::Type() {
    using enum Key;
    // Keys that stand here more than once are drawn more often.
    static constexpr Key keys[] = {Escape, Escape, Escape,    Return, Return, Space, Space, R,
                                   Z,      Tab,    F,         Q,      E,      U,     X,     Digit1,
                                   Digit2, Digit3, LeftShift, Up,     Down,   Left};
    Key key = OneOf(keys);
    bool isTwice = chance.Value() < 0.2f;
    Note(fmt::format("{} {}", isTwice ? "types twice" : "types", NameOf(key)));
    // Two presses are both told before the next frame, so the game has to cope with them at once.
    for (int i = 0; i <= isTwice; i++) {
        Input::Tell(key, true);
        Input::Tell(key, false);
    }
}

void RestlessPlayer::Drag() {
    Vector2 from = Vector2(chance.Value(), chance.Value()) * Screen(),
            to = Vector2(chance.Value(), chance.Value()) * Screen();
    auto cards = Seen([](auto& one) {
        return one.GetTransform().Parent() && one.GetTransform().Parent()->object.name == "Hand";
    });
    // A card in the hand, if one can be reached, replaces the random start. The start is drawn
    // either way, which keeps the draws in step.
    if (!cards.empty()) from = FingerPlayer::MiddleOf(OneOf(cards)->GetObject());
    Note(cards.empty() ? "drags" : "drags a card");
    button = chance.Value() < 0.2f ? 2 : 0;
    if (!hasFingers) Input::TellMouse(from);
    Touch(from, true);
    // Moves a part of the way in each frame: the first of 4 steps covers a quarter, and the last
    // ends exactly at the goal, where the release follows.
    for (int step = 1, steps = chance.Range(2, 12); step <= steps; step++) {
        Vector2 at = glm::mix(from, to, static_cast<float>(step) / static_cast<float>(steps));
        hasFingers ? Input::TellTouch(0, TouchPhase::Moved, at) : Input::TellMouse(at);
        Frame();
    }
    Touch(to, false);
    if (!hasFingers && chance.Value() < 0.3f) Input::TellWheel(chance.Range(-3.0f, 3.0f));
}

// For another one, or to the task bar; or he draws at its corner.
void RestlessPlayer::LeaveWindow() {
    static constexpr glm::ivec2 sizes[] = {{1280, 720}, {1920, 1080}, {1024, 768}, {2560, 1080}};
    if (chance.Value() < 0.2f) {
        glm::ivec2 size = OneOf(sizes);
        Note(fmt::format("makes the window {} x {}", size.x, size.y));
        return Window::Current().Resize(size);
    }
    bool isMinimised = chance.Value() < 0.3f;
    Note(isMinimised ? "minimises the window" : "leaves the window");
    // Focus goes before the pause and returns after it. The frames between them still run through
    // Frame, so the rules are watched while he is away.
    Application::Focus(false);
    if (isMinimised) Application::Pause(true);
    for (int away = chance.Range(1, 90); away > 0; away--) Frame();
    if (isMinimised) Application::Pause(false);
    Application::Focus(true);
    Note("comes back");
}

}  // namespace keepfront
