#pragma once

#include "engine/core/Event.h"
#include "engine/physics/Collider.h"
#include "game/board/places/GlobalizedTilePos.h"

namespace keepfront {

// The ground round the board, on the object of its collider. What is dragged over it is told where it is.
class WorldCollider : public Component {
public:
    static WorldCollider* Instance();  // nothing before the board is there

    // The middle of the tile under the pointer, in each frame in which it is held.
    Event<Vector3> OnRaycastHit;

    static bool IsLand(const Vector2& screen);  // or something that stands on it
    // What the player looks at.
    static GlobalizedTilePos GetCameraMiddlePosition();

protected:
    void OnWake() override;
    void OnUpdate() override;
};

}  // namespace keepfront
