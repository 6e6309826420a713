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
    // The size counts where the mode leaves a choice; without one it is as it was before.
    virtual void SetMode(ScreenMode mode, std::optional<glm::ivec2> size = {}) = 0;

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
