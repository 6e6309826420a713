#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// Points into an empty cell from wherever a road ends at it.
class RoadArrows : public Component {
public:
    Ref<SceneObject> north, south, east, west;
    FIELDS(north, south, east, west)

protected:
    void OnEnable() override;
};

}  // namespace keepfront
