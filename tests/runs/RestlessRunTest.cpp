#include "engine/Program.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Plate.h"
#include "engine/ui/Selectable.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// Somebody who presses whatever he sees, drags at everything and tries the keys. Only what closes the game
// he leaves alone.
struct RestlessRun : testing::Test {
    Stage stage;
    Random chance{1};
    std::string log;

    template <class List>
    auto& OneOf(List& list) {
        return list[static_cast<size_t>(chance.Integer(static_cast<int32_t>(std::size(list))))];
    }
    Vector2 Anywhere() { return Vector2(chance.Value(), chance.Value()) * Vector2(Window::Current().Size()); }
    static bool IsLast(const SceneObject& pressed) {
        for (const Transform* one = &pressed.transform; one; one = one->Parent()) {
            if (one->object.name == "Quit" || one->object.name == "QuitConfirmView") return true;
        }
        return false;
    }

    void Type() {
        using enum Key;
        static constexpr Key keys[] = {Escape, Space,  R,      Z,         Tab, F,   Q,
                                       E,      Digit1, Digit2, LeftShift, Up,  Left};
        Key key = OneOf(keys);
        log += fmt::format("key {}, ", NameOf(key));
        Player::Type(static_cast<int>(key));
    }
    void Drag() {
        Vector2 from = Anywhere(), to = Anywhere();
        log += fmt::format("{:.0f} {:.0f} to {:.0f} {:.0f}, ", from.x, from.y, to.x, to.y);
        for (int frame = 0; frame <= 8; frame++) {
            Input::TellMouse(glm::mix(from, to, static_cast<float>(frame) / 8));
            Program::Frame(Stage::FrameTime);
            if (frame == 0) Input::TellMouseButton(0, true);
        }
        Input::TellMouseButton(0, false);
    }
    void PressAnywhere() {
        Vector2 place = Anywhere();
        auto hits = EventSystem::RaycastAll(place);
        if (!hits.empty() && IsLast(*hits[0].object)) return;
        log += fmt::format("{:.0f} {:.0f}, ", place.x, place.y);
        Player::PressScreen(place);
    }
    void PressControl() {
        std::vector<Selectable*> seen = World::FindAll<Selectable>();
        bool isLamp = chance.Value() < 0.3f;  // which leads on
        std::erase_if(seen, [=](Selectable* one) {
            const auto* plate = one->Get<Plate>();
            return (isLamp && (!plate || plate->Look() != "lamp")) || !one->IsWorking() ||
                   !one->IsInteractable() || IsLast(one->GetObject()) || !Player::IsOnTop(one->GetObject());
        });
        if (seen.empty()) return;
        SceneObject& target = OneOf(seen)->GetObject();
        log += target.name + ", ";
        Player::Press(target);
    }
};

TEST_F(RestlessRun, BreaksNothing) {
    for (int start = 0; start < 6; start++) {
        StartAfterLessons();
        Player::WaitFor("TitleView");
        for (int i = 0; i < 150; i++) {
            void (RestlessRun::*const ways[])() = {&RestlessRun::Type,          &RestlessRun::Drag,
                                                   &RestlessRun::PressAnywhere, &RestlessRun::PressControl,
                                                   &RestlessRun::PressControl,  &RestlessRun::PressControl};
            (this->*OneOf(ways))();
            Player::Wait(chance.Value() < 0.1f ? 3 : 0.2f);
            std::erase(stage.errors, "Invalid tile placement !");
            ASSERT_TRUE(stage.errors.empty()) << stage.errors.front() << " after " << log;
        }
        stage.Restart();
    }
}

}  // namespace
}  // namespace keepfront
