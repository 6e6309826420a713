#pragma once

#include "engine/render/Renderer.h"

namespace keepfront {

enum class WindowKind {
    Visible,
    Offscreen,  // draws the same pictures, which nobody sees
    Silent,     // draws nothing, and answers as if it did
};

// The program's window and what draws in it. Chosen once, at start-up; nobody else asks whether there is a
// screen.
class Window {
public:
    virtual ~Window() = default;

    static Window& Current();

    // Raises an error that says why when no window can be had.
    static void Open(WindowKind kind, glm::ivec2 size = {1280, 720});

    virtual glm::ivec2 Size() const = 0;  // in pixels
    // Where nothing covers it: phones have notches and round corners. In pixels from the lower left corner.
    virtual Rect SafeArea() const {
        Vector2 size(Size());
        return {0, 0, size.x, size.y};
    }
    virtual void Resize(glm::ivec2 size) = 0;
    virtual bool IsFullScreen() const = 0;
    virtual void SetFullScreen(bool full) = 0;

    // Passes on what the player and the system did since the last frame.
    virtual void HandleEvents() = 0;
    // Shows the finished frame.
    virtual void Show() = 0;

    virtual Renderer& GetRenderer() = 0;
};

}  // namespace keepfront
