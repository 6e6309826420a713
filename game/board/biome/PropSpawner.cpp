/*
 * Fills a zone with props drawn at random, on a grid from corner to corner around the object's
 * position, each shifted a little and turned at random. `props` must not be empty.
 */
#include "game/board/biome/PropSpawner.h"

#include "engine/core/Random.h"
#include "engine/scene/ComponentType.h"

namespace keepfront {

COMPONENT(PropSpawner)

void PropSpawner::GenerateProps() {
    Random& random = Random::Cosmetic();
    auto jitter = [&] { return random.Range(-DENSITY_DELTA, DENSITY_DELTA); };
    // zoneSize is half a side: 2.5 with a density of 10 gives steps of 0.5, and since both edges
    // count, 11 rows of 11 props.
    Vector2 step = 2.0f * zoneSize / density;
    Vector3 corner = GetTransform().Position() + Vector3(-zoneSize.x, floorHeight, -zoneSize.y);
    auto last = static_cast<int>(density);
    for (int row = 0; row <= last; row++) {
        for (int column = 0; column <= last; column++) {
            float x = step.x * static_cast<float>(column) + jitter(),
                  z = step.y * static_cast<float>(row) + jitter();
            const Ref<Template>& drawn = props[random.Integer(static_cast<int32_t>(props.size()))];
            Transform& prop = drawn->Instantiate(&GetTransform())->transform;
            prop.SetPositionAndRotation(corner + Vector3(x, 0, z),
                                        Yaw(static_cast<float>(random.Integer(360))));
        }
    }
}

}  // namespace keepfront
