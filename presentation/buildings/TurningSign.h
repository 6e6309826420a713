#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// Turns the sign on top of the headquarters to the player, from wherever he looks.
class TurningSign : public Component {
public:
    // The sign of the model that stands there, with the lamp in its middle.
    static Transform* Find(const Transform& parent);

protected:
    void OnLateUpdate() override;
};

}  // namespace keepfront
