#pragma once

namespace keepfront {

// What the renderer keeps of a mesh, a texture or a shader on the graphics card. It goes with its owner.
struct OnCard {
    virtual ~OnCard() = default;
};

}  // namespace keepfront
