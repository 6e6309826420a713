#pragma once

#include "engine/core/Event.h"

namespace keepfront {

// What the system around the program tells it, and what the program asks of it.
class Application {
public:
    // The window lost or won the focus; the window was minimised or restored.
    static void Focus(bool focused);
    static void Pause(bool paused);
    static bool IsFocused();
    static int FocusChanges();  // since the program began
    static bool IsPaused();

    // Ends the program after this frame.
    static void Quit();
    static bool IsQuitRequested();

    // The same, because it cannot go on. The player is told why.
    static void Fail(std::string reason);
    static const std::string& Failure();  // empty as long as all is well

    // Time to write what isn't written yet: the program pauses or ends.
    static Event<>& OnFlush();

    // Everything is told and written; what follows is destruction.
    static Event<>& OnQuitting();
    static bool IsQuitting();

    static int TargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);

    static const char* Version();

private:
    friend class Program;
    static void End();
};

}  // namespace keepfront
