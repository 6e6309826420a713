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
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"

#include <unistd.h>

namespace keepfront {

// In memory where there is such a place: he closes the game often.
std::filesystem::path RestlessPlayer::FolderOf(int process) {
    bool hasMemory = access("/dev/shm", W_OK) == 0;
    return (hasMemory ? "/dev/shm" : std::filesystem::temp_directory_path()) /
           fmt::format("keepfront-restless-{}", process);
}

RestlessPlayer::RestlessPlayer(int32_t number)
    : folder(FolderOf(getpid())),
      chance(number),
      rules([this](auto& rule, auto& what) { Tell(rule, what); }),
      isShort(number % 3 != 0) {
    Begin();
    if (number % 3 == 1) {
        LoadScene(SceneEnum::Boot);  // a newcomer
        return;
    }
    StartAfterLessons();
    auto* unlocks = SaveSystem::GetComponent<UnlockablesSaveComponent>();
    unlocks->SaveData().endlessMode = isShort;
    unlocks->SaveData().maxDifficultyUnlocked = isShort ? 5 : 0;
    unlocks->SetDirty();
}

RestlessPlayer::~RestlessPlayer() {
    Program::End();
    std::filesystem::remove_all(folder);
}

void RestlessPlayer::Begin() {
    Program::Begin();
    Time::Hold(DateTime::Of(2026, 1, 1, 12) + TimeSpan::FromSeconds(frames / 30.0));
    Random::Cosmetic() = Random(frames + 1);
    Folders::SetData(folder);
    Log::ShowFrom(static_cast<LogKind>(3));
    Log::OnLine() += [this](LogKind kind, const std::string& line, const Object*) {
        if (kind != LogKind::Info && line != "Invalid tile placement !")
            Tell("nothing is logged as wrong: " + line, "");
    };
    if (!isShort) return;
    for (const RunData* run : GlobalSettingsData::Instance().runDatas) {
        if (run->difficultyValue >= 0) const_cast<RunData*>(run)->regularWaveCount = 3;
    }
}

void RestlessPlayer::Tell(const std::string& rule, const std::string& what) {
    if (std::ranges::count(faults, rule, &Fault::rule)) return;
    faults.push_back({frames, rule, what, fmt::format("{}", fmt::join(presses, "\n    "))});
}

void RestlessPlayer::Note(const std::string& press) {
    constexpr size_t most = 20;
    presses.push_back(fmt::format("{}: {}", frames, press));
    if (presses.size() > most) presses.pop_front();
    if (isTelling) fmt::print("{}    [{}]\n", presses.back(), rules.Moment());
}

void RestlessPlayer::Frame() {
    frames++;
    Program::Frame(1.0f / 30);
    if (const std::string& failure = Application::Failure(); !failure.empty())
        throw std::runtime_error(failure);
    rules.Look();
    if (Application::IsQuitRequested()) CloseGame();
}

void RestlessPlayer::CloseGame() {
    Note("closes the game");
    Program::End();
    rules.BeginAgain();
    Begin();
    LoadScene(SceneEnum::Boot);
}

// -- his time -------------------------------------------------------------------------------------------

void RestlessPlayer::Play(int count) {
    struct {
        float share;
        Way way;
    } const ways[] = {{0.25f, &RestlessPlayer::PressNext},   {0.33f, &RestlessPlayer::PressControl},
                      {0.12f, &RestlessPlayer::PressBoard},  {0.04f, &RestlessPlayer::PressAnywhere},
                      {0.18f, &RestlessPlayer::Type},        {0.05f, &RestlessPlayer::Drag},
                      {0.02f, &RestlessPlayer::LeaveWindow}, {0.01f, &RestlessPlayer::CloseGame}};
    for (int i = 1; i <= count; i++) {
        float drawn = chance.Value();
        auto way = std::ranges::find_if(ways, [&](auto& one) { return (drawn -= one.share) < 0; });
        (this->*(way == std::end(ways) ? ways[0] : *way).way)();
        Wait();
        if (i % 100 == 0) LeadOn();
    }
}

// Often not at all, and never past the moment in which something begins or ends.
void RestlessPlayer::Wait() {
    constexpr std::pair<int, int> waits[] = {{0, 1}, {1, 2}, {1, 4}, {1, 9}, {3, 30}, {10, 30}, {30, 120}};
    auto [from, to] = OneOf(waits);
    bool isReady = chance.Value() < 0.5f;
    for (int left = chance.Range(from, to); left > 0; left--) {
        std::string before = rules.Moment();
        Frame();
        if (isReady && rules.Moment() != before) return;
    }
}

// Whatever he has done, something leads to the next wave.
void RestlessPlayer::LeadOn() {
    Note("wants to go on");
    for (int i = 0, waves = rules.WavesBegun(); rules.WavesBegun() == waves; i++) {
        if (i == 1000) return Tell("some key leads on", rules.Moment());
        PressNext();
        for (int frame = 0; frame < 12; frame++) Frame();
    }
}

// -- what he presses ------------------------------------------------------------------------------------

void RestlessPlayer::PressAt(const Vector2& place, const std::string& name) {
    bool isTwice = chance.Value() < 0.2f;
    Note((isTwice ? "presses twice " : "presses ") + name);
    Input::TellMouse(place);
    if (chance.Value() < 0.5f) Frame();
    for (int i = 0; i <= isTwice; i++) {
        Input::TellMouseButton(0, true);
        for (int held = chance.Value() < 0.8f ? 0 : chance.Integer(6); held > 0; held--) Frame();
        Input::TellMouseButton(0, false);
        if (isTwice)
            for (int between = chance.Integer(7); between > 0; between--) Frame();
    }
}

void RestlessPlayer::Press(Selectable& control) {
    PressAt(FingerPlayer::MiddleOf(control.GetObject()), control.GetObject().name);
}

static std::vector<Selectable*> Seen(const std::function<bool(Selectable&)>& isWanted) {
    std::vector<Selectable*> seen = World::FindAll<Selectable>();
    std::erase_if(seen, [&](Selectable* one) {
        return !isWanted(*one) || !one->IsWorking() || !one->IsInteractable() ||
               !FingerPlayer::IsOnTop(one->GetObject());
    });
    return seen;
}

// What closes the game he leaves alone most of the time.
void RestlessPlayer::PressControl() {
    bool isQuitting = chance.Value() < 0.05f;
    auto seen = Seen([=](auto& one) { return isQuitting || one.GetObject().name != "Quit"; });
    if (!seen.empty()) Press(*OneOf(seen));
}

// The key of a bubble, or what an arrow or a frame shows.
bool RestlessPlayer::PressLesson() {
    auto keys = Seen([](auto& one) {
        return one.GetObject().name == "Close" &&
               one.GetTransform().IsChildOf(FingerPlayer::Find("FtueWave1StepHQView")->transform);
    });
    if (!keys.empty()) return Press(*keys.front()), true;
    auto pointed = Services::PointOfInterestService().PointedAt();
    if (pointed.empty()) return false;
    if (auto place = pointed.front()->WorldPlace()) {
        PressAt(Vector2(Camera::Main()->WorldToScreen(*place)), "the place that is shown");
    } else if (FingerPlayer::IsOnTop(pointed.front()->GetObject())) {
        PressAt(FingerPlayer::MiddleOf(pointed.front()->GetObject()), pointed.front()->id);
    } else {
        return false;
    }
    return true;
}

bool RestlessPlayer::PressLamp() {
    auto lamps = Seen([](auto& one) {
        auto* plate = one.template Get<Plate>();
        return plate && plate->Look() == "lamp";
    });
    if (!lamps.empty()) Press(*OneOf(lamps));
    return !lamps.empty();
}

void RestlessPlayer::PressNext() {
    if (!rules.HasBegun()) return Type();
    if (FingerPlayer::Find("FtueWave1StepHQView") && PressLesson()) return;
    if (PressLamp() || Round().isWaveInProgress) return;
    constexpr Way ways[] = {&RestlessPlayer::PressControl, &RestlessPlayer::PressBoard,
                            &RestlessPlayer::Type};
    (this->*OneOf(ways))();
}

static Vector2 Screen() { return Vector2(Window::Current().Size()); }

void RestlessPlayer::PressAnywhere() {
    PressAt(Vector2(chance.Value(), chance.Value()) * Screen(), "anywhere");
}

// A building or a piece of land.
void RestlessPlayer::PressBoard() {
    std::vector<std::pair<Vector3, std::string>> places;
    if (!rules.HasBegun() || !Camera::Main()) return PressAnywhere();
    for (BuildingEntity* one : Entities().Buildings())
        places.emplace_back(one->GetTransform().Position(), one->buildingType);
    for (const Zone* zone : Board().GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            if (tile.IsFree()) places.emplace_back(tile.Transform().Position(), "a tile");
        });
    }
    Board().GetEnableZoneBasement([&](ZoneBasement& cell) {
        places.emplace_back(cell.collider->GetTransform().Position(), "new land");
    });
    if (places.empty()) return PressAnywhere();
    auto& [place, name] = OneOf(places);
    PressAt(Vector2(Camera::Main()->WorldToScreen(place)), name);
}

void RestlessPlayer::Type() {
    using enum Key;
    static constexpr Key keys[] = {Escape, Escape, Escape,    Return, Return, Space, Space, R,
                                   Z,      Tab,    F,         Q,      E,      U,     X,     Digit1,
                                   Digit2, Digit3, LeftShift, Up,     Down,   Left};
    Key key = OneOf(keys);
    bool isTwice = chance.Value() < 0.2f;
    Note(fmt::format("{} {}", isTwice ? "types twice" : "types", NameOf(key)));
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
    if (!cards.empty()) from = FingerPlayer::MiddleOf(OneOf(cards)->GetObject());
    Note(cards.empty() ? "drags" : "drags a card");
    int steps = chance.Range(2, 12);
    for (int step = 0; step <= steps; step++) {
        Input::TellMouse(glm::mix(from, to, static_cast<float>(step) / static_cast<float>(steps)));
        if (step == 0) Input::TellMouseButton(0, true);
        Frame();
    }
    Input::TellMouseButton(0, false);
}

// For another one, or to the task bar.
void RestlessPlayer::LeaveWindow() {
    bool isMinimised = chance.Value() < 0.3f;
    Note(isMinimised ? "minimises the window" : "leaves the window");
    Input::ReleaseAll();
    Application::Focus(false);
    if (isMinimised) Application::Pause(true);
    for (int away = chance.Range(1, 90); away > 0; away--) Frame();
    if (isMinimised) Application::Pause(false);
    Application::Focus(true);
    Note("comes back");
}

}  // namespace keepfront
