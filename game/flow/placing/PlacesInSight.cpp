/*
 * Answers, for the main camera as it stands, whether a building is in plain view and where the
 * pointer is on a tile. Has tests four points on each tile of the footprint with IsSeen, which
 * finds the pixel of a point and casts a ray back through it. Without a main camera Has says yes
 * and PointerOn gives the middle.
 */
#include "game/flow/placing/PlacesInSight.h"

#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/ui/EventSystem.h"
#include "game/board/ZoneManager.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

static bool IsSeen(const Vector3& place, const Camera& camera) {
    constexpr float Near = 0.5f;  // what stands on the same tile hides nothing
    Vector2 pixel(camera.WorldToScreen(place)), screen(camera.PixelSize());
    if (pixel.x < 0 || pixel.y < 0 || pixel.x >= screen.x || pixel.y >= screen.y) return false;
    // Any interface element at that pixel covers the place.
    if (!EventSystem::RaycastAll(pixel).empty()) return false;
    Ray ray = camera.ScreenToRay(pixel);
    RayHit hit = Physics::Cast(ray);
    // With the place 10 away, a hit at 9.6 still counts as seen and one at 9 hides it.
    return !hit || hit.distance > glm::distance(ray.origin, place) - Near;
}

bool PlacesInSight::Has(const BuildingEntity& building) {
    constexpr float Waist = 0.6f, Side = 0.4f;
    const Camera* camera = Camera::Main();
    if (!camera) return true;
    return std::ranges::all_of(building.GetFootprint().Tiles(), [&](const GlobalizedTilePos& pos) {
        const TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(pos);
        // A footprint that reaches off the board counts as not seen.
        if (!tile) return false;
        const Vector3 foot = tile->Transform().Position(), aside = camera->GetTransform().Right() * Side;
        return std::ranges::all_of(std::array{foot, foot - aside, foot + aside, foot + Up * Waist},
                                   [&](const Vector3& point) { return IsSeen(point, *camera); });
    });
}

Vector2 PlacesInSight::PointerOn(const TileBasement& tile) {
    const Camera* camera = Camera::Main();
    if (!camera) return {};
    const Ray ray = camera->ScreenToRay(Input::MousePosition());
    // Follows the ray to the height of the tile: from a height of 10, falling 0.5 per unit, it
    // meets height 0 at (0 - 10) / -0.5 = 20.
    const Vector3 middle = tile.Transform().Position(),
                  met = ray.At((middle.y - ray.origin.y) / ray.direction.y) - middle;
    const bool isThere = std::abs(met.x) <= 0.5f && std::abs(met.z) <= 0.5f;
    return isThere ? Vector2(met.x, met.z) : Vector2(0);
}

}  // namespace keepfront
