#pragma once

#include "engine/scene/Template.h"

namespace keepfront {

// Strews things over a zone, in rows that are not quite straight.
class PropSpawner : public Component {
public:
    static constexpr float DENSITY_DELTA = 0.1f;  // how far each may lie from its place in the row

    std::vector<Ref<Template>> props;  // an empty one leaves a gap
    float density = 10;                // steps from one side of the zone to the other
    Vector2 zoneSize{2.5f, 2.5f};      // from its middle to its sides
    float floorHeight = 0;
    FIELDS(props, density, zoneSize, floorHeight)

    void GenerateProps();
};

}  // namespace keepfront
