/*
 * Tells where the held pointer meets the ground round the board, and answers what lies at a place
 * on the screen. Both work by a ray from the main camera. While the pointer is held, the point
 * that was hit becomes a tile, and the tile's place goes to OnRaycastHit.
 */
#include "game/board/pointer/WorldCollider.h"

#include "engine/core/ProcessState.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/ComponentType.h"
#include "game/board/ZoneManager.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

COMPONENT(WorldCollider)

static ProcessState<Ref<WorldCollider>> instance;
WorldCollider* WorldCollider::Instance() { return *instance; }
void WorldCollider::OnWake() { *instance = this; }

static RayHit CastFrom(const Vector2& screen) {
    const Camera* camera = Camera::Main();
    // Without a camera the hit is empty, which the callers read as nothing met.
    return camera ? Physics::Cast(camera->ScreenToRay(screen)) : RayHit();
}

bool WorldCollider::IsLand(const Vector2& screen) {
    const RayHit hit = CastFrom(screen);
    return hit && !hit.collider->Get<WorldCollider>();
}

void WorldCollider::OnUpdate() {
    std::span<const Touch> touches = Input::Touches();
    // The ray is cast only if somebody listens, the pointer is held and no UI covers it.
    if (!OnRaycastHit || (touches.empty() && !Input::MouseHeld(0)) || RunningGame::Get().isPointerOverUI())
        return;
    RayHit hit = CastFrom(touches.empty() ? Input::MousePosition() : touches[0].position);
    // Whatever stands in front of the ground takes the ray, and nobody is told.
    if (!hit || &hit.collider->GetObject() != &GetObject()) return;
    GlobalizedTilePos tile = GlobalizedTilePos::ConvertFromWorldPos(hit.point);
    bool isOnBoard = ZoneManager::Instance()->IsInsideMatrix(tile);  // which must not grow for a look
    // Off the board a tile (12, -3) is answered as (12, 0, -3), at height 0.
    OnRaycastHit(isOnBoard ? tile.ConvertToWorldPosition().Position : Vector3(tile.X, 0, tile.Y));
}

GlobalizedTilePos WorldCollider::GetCameraMiddlePosition() {
    const Camera* camera = Camera::Main();
    RayHit hit = camera ? CastFrom(Vector2(camera->PixelSize()) / 2.0f) : RayHit();
    // Looking past everything counts as looking at the headquarters.
    return hit ? GlobalizedTilePos::ConvertFromWorldPos(hit.point) : GlobalizedTilePos(0, 0);
}

}  // namespace keepfront
