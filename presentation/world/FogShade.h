#pragma once

#include "engine/scene/Component.h"

namespace keepfront {

// The soft shade on the fog of a zone that floats above it. There is one zone in hand at a time.
class FogShade : public Component {
protected:
    void OnLateUpdate() override;
    void OnDisable() override;
};

}  // namespace keepfront
