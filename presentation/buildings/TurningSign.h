#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// Turns the sign on top of the headquarters to the player, from wherever he looks.
class TurningSign : public Component {
protected:
    void OnLateUpdate() override;
};

}  // namespace keepfront
