#pragma once

#include "engine/core/Math.h"

#include <span>
#include <string>

namespace keepfront {

class FramePass;
class RenderTexture;
struct UiSheet;

enum class Clear { Color, Depth, Nothing };

// One camera's look at the world in this frame.
struct View {
    Matrix view{1}, projection{1};
    RenderTexture* target = nullptr;  // or the window
    Clear clear = Clear::Color;
    Color background{0, 0, 0, 1};
    uint32_t layers = ~0u;
    float reach = 1e9f;  // how far it sees
    // A camera on top of another one draws over its picture. Only the lowest gets the lens: soft edges and
    // glow.
    bool isOverlay = false;
    // Its list is its own, lit by the sun apart from the rest of the frame: for portraits.
    bool isAlone = false;
    std::span<FramePass* const> passes;
    const UiSheet* sheet = nullptr;  // the interface, on top of everything
};

}  // namespace keepfront
