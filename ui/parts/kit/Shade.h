#pragma once

#include "engine/ui/Graphic.h"

namespace keepfront {

// A ground that fades from its own colour on the left, or on top, to another one on the other side.
class Shade : public Graphic {
public:
    Color to{0, 0, 0, 0};
    bool isUpright = false;
    FIELDS_OF(Graphic, to, isUpright)

    Shade() { raycastTarget = false; }
    void Fill(UiMesh& mesh) const override;
};

// Light round a lamp: bright in the middle, gone at the rim of its oval.
class Glow : public Graphic {
public:
    FIELDS_OF(Graphic)

    Glow() { raycastTarget = false; }
    void Fill(UiMesh& mesh) const override;
};

// Turns all the time, also while the game is paused.
class Turning : public UiBehaviour {
public:
    float speed = -140;  // degrees a second
    FIELDS(speed)

protected:
    void OnUpdate() override;
};

}  // namespace keepfront
