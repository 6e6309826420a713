/*
 * Keeps focus, pause and quitting as flags in one state for the whole process. Focus and Pause
 * pass a change on to the world, and a pause also flushes. Quit only leaves a request that the
 * main loop reads between frames; End then does the closing.
 */
#include "engine/Application.h"

#include "engine/core/Preferences.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"

namespace keepfront {

struct ApplicationState {
    bool focused = true, paused = false, quitRequested = false, quitting = false;
    int focusChanges = 0, frameRate = 30;
    std::string failure;
    Event<> onFlush, onQuitting;
};
static ProcessState<ApplicationState> state;

static void Flush() {
    Preferences::Save();
    state->onFlush();
}

void Application::Focus(bool focused) {
    // exchange stores the new value and returns the old, so a repeated report ends here and isn't
    // counted.
    if (std::exchange(state->focused, focused) == focused) return;
    state->focusChanges++;
    if (!focused) Input::ReleaseAll();
    World::NotifyFocus(focused);
}

void Application::Pause(bool paused) {
    if (std::exchange(state->paused, paused) == paused) return;
    if (paused) Input::ReleaseAll();
    World::NotifyPause(paused);
    // After the world has heard of it, so that what it changes in response is still saved.
    if (paused) Flush();
}

void Application::End() {
    World::NotifyQuit();
    Flush();
    // Set before the listeners are called and the world is cleared, so that both can see that this
    // is the end.
    state->quitting = true;
    state->onQuitting();
    World::Clear();
}

bool Application::IsFocused() { return state->focused; }
int Application::FocusChanges() { return state->focusChanges; }
bool Application::IsPaused() { return state->paused; }
void Application::Quit() {
    state->quitRequested = true;
    Time::PictureFirst();
}
void Application::Fail(std::string reason) {
    // The first reason stands; later failures don't replace it.
    if (state->failure.empty()) state->failure = std::move(reason);
    Quit();
}
const std::string& Application::Failure() { return state->failure; }
bool Application::IsQuitRequested() { return state->quitRequested; }
Event<>& Application::OnFlush() { return state->onFlush; }
Event<>& Application::OnQuitting() { return state->onQuitting; }
bool Application::IsQuitting() { return state->quitting; }
int Application::TargetFrameRate() { return state->frameRate; }
// At least 1, because the main loop divides by it.
void Application::SetTargetFrameRate(int framesPerSecond) { state->frameRate = std::max(framesPerSecond, 1); }
const char* Application::Version() { return "1.0.0"; }

}  // namespace keepfront
