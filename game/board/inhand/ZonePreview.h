#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// The look of a zone in the player's hand: it floats above its cell, and a frame tells whether it fits there.
class ZonePreview : public Component {
public:
    Ref<SceneObject> ground, fits, fitsNot;
    float height = 1.7f;
    FIELDS(ground, fits, fitsNot, height)

    void SetPreview(bool enabled);
    void SetPreviewColor(bool isValid);
};

}  // namespace keepfront
