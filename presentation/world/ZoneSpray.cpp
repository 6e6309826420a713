/*
 * When a zone's animation reveals it, sends the effect at up to twenty places around it, five on
 * each of four sides, leaving out those where another zone already stands.
 */
#include "presentation/world/ZoneSpray.h"

#include "game/board/ZoneManager.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(ZoneSpray)

static bool IsOpenFog(const Vector3& place) {
    ZoneManager& board = *ZoneManager::Instance();
    GlobalizedTilePos tile = GlobalizedTilePos::ConvertFromWorldPos(place);
    // Outside of the matrix counts as fog, and is tested first so that IsZoneHere is asked only
    // about tiles inside it.
    return !board.IsInsideMatrix(tile) || !board.IsZoneHere(tile);
}

void ZoneSpray::OnWake() {
    zoneAnimation->OnReveal.Add(this, [this] {
        for (int side = 0; side < 4; side++) {
            Quaternion turn = Yaw(90.0f * static_cast<float>(side));
            for (int tile = -2; tile <= 2; tile++) {
                Vector3 place = GetTransform().Position() + turn * Vector3(tile, 0.1f, 2.9f);
                if (IsOpenFog(place))
                    VisualEffectPool::SendEvent(*effect, place, turn * LookRotation({0, 1, 0.5f}));
            }
        }
    });
}

}  // namespace keepfront
