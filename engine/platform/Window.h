#pragma once

#include "engine/core/Enum.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"

#include <optional>
#include <vector>

namespace keepfront {

enum class WindowKind {
    Visible,
    Offscreen,  // draws the same pictures, which nobody sees
    Silent,     // draws nothing, and answers as if it did
};

ENUM(ScreenMode, ExclusiveFullScreen, FullScreenWindow, MaximizedWindow, Windowed)

// What the screen can show, the largest first.
struct Resolution {
    int width = 0, height = 0, refreshRate = 0;
    bool operator==(const Resolution&) const = default;
};

// The size of one of them, if there is such a one.
std::optional<glm::ivec2> SizeOf(const std::vector<Resolution>& all, int32_t index);

// The program's window and what draws in it. Chosen once, at start-up; nobody else asks whether there is a
// screen.
class Window {
public:
    virtual ~Window() = default;

    static Window& Current();

    // Raises an error that says why when no window can be had.
    static void Open(WindowKind kind, glm::ivec2 size = {1280, 720});
    // A silent window takes its place for a while. What was drawn so far stays on the graphics card.
    static void SetCovered(bool isCovered);

    virtual glm::ivec2 Size() const = 0;  // in pixels
    virtual void Resize(glm::ivec2 size) = 0;

    virtual std::vector<Resolution> Resolutions() const = 0;
    virtual ScreenMode Mode() const = 0;
    // The size counts where the mode leaves a choice. Without one a window is as it was before, and full
    // screen as large as the desktop.
    virtual void SetMode(ScreenMode mode, std::optional<glm::ivec2> size = {}) = 0;
    // Whether full screen may have another size than the desktop: not beside a second screen.
    virtual bool CanResizeScreen() const { return true; }

    // Whether a finished frame waits for the screen: it is never torn, and each refresh shows a new one.
    virtual bool VSync() const = 0;
    virtual void SetVSync(bool waits) = 0;
    virtual int RefreshRate() const { return 60; }  // of its screen, a second

    // Passes on what the player and the system did since the last frame.
    virtual void HandleEvents() = 0;
    // Keys are places on the keyboard: on this letter's place the player may read another one.
    virtual std::string PrintedOn(Key letter) const = 0;
    // Shows the finished frame.
    virtual void Show() = 0;

    virtual Renderer& GetRenderer() = 0;
};

}  // namespace keepfront
