#include "engine/Program.h"

#include "engine/Application.h"
#include "engine/animation/Tween.h"
#include "engine/audio/AudioDevice.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/EventSystem.h"

#include <chrono>
#include <csignal>
#include <thread>

namespace keepfront {

struct PhysicsClock {
    double owed = 0;
};
static ProcessState<PhysicsClock> physics;

static void StepPhysics() {
    for (physics->owed += Time::Delta(); physics->owed >= Time::FixedStep; physics->owed -= Time::FixedStep) {
        Physics::Step();
        Routines::ResumePhysicsStep();
    }
}

void Program::Begin() { ProcessStateBase::ResetAll(); }

static void Play() {
    World::Start();
    StepPhysics();
    EventSystem::Update();
    World::Update();
    Tween::Update();
    Routines::ResumeFrame();
    World::LateUpdate();
    World::RemoveDestroyed();
    Canvas::ForceUpdateCanvases();
    AudioDevice::Update();
}

void Program::Frame(float seconds) {
    Time::Advance(seconds);
    Window::Current().HandleEvents();
    Input::Update();
    Play();
    while (Time::IsBehind()) {
        Routines::ResumeFrameEnd();
        Time::GoOn();
        Input::GoOn();
        Play();
    }
    if (!Application::IsPaused()) {  // nobody sees a window that is minimised
        CanvasPainter::Update();
        Camera::DrawFrame();
        Window::Current().Show();
    }
    Routines::ResumeFrameEnd();
}

static volatile std::sig_atomic_t isAskedToEnd = 0;

// Whoever closes the terminal or ends the program from outside loses nothing. What is to outlive its terminal
// does.
static void HearSignals() {
    for (int signal : {SIGHUP, SIGINT, SIGTERM}) {
        if (std::signal(signal, [](int) { isAskedToEnd = 1; }) == SIG_IGN) std::signal(signal, SIG_IGN);
    }
}

// With vertical sync the screen sets the pace. Where the window is hidden, or the driver can't wait, this
// limit does: a little above what the screen can show.
static int MostPictures() {
    const Window& window = Window::Current();
    return window.VSync() ? window.RefreshRate() + 1 : Application::TargetFrameRate();
}

void Program::Run() {
    using Clock = std::chrono::steady_clock;
    HearSignals();
    auto next = Clock::now();
    while (!Application::IsQuitRequested() && !isAskedToEnd) {
        Frame();
        next = std::max(next + std::chrono::nanoseconds(1'000'000'000 / MostPictures()), Clock::now());
        std::this_thread::sleep_until(next);
    }
}

void Program::End() {
    Application::End();
    ProcessStateBase::ResetAll();
}

}  // namespace keepfront
