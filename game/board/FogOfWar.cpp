/*
 * Keeps a list of placed zones and sends it to the shaders, which clear the fog there. Each
 * placement takes the next slot, and a tween raises that slot's w from 0 to 1, sending the list
 * again at every step.
 */
#include "game/board/FogOfWar.h"

#include "engine/render/Properties.h"
#include "game/board/Zone.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/board/places/ZoneMatrixTools.h"

namespace keepfront {

COMPONENT(FogOfWar)

void FogOfWar::OnEnable() {
    subscription =
        ZoneManager::Instance()->onZonePlaced.Add(this, [this](ZoneBasement& cell) { ZonePlaced(cell); });
    UpdateBaseProperties();
    UpdateFogOfWar();
}

void FogOfWar::OnDisable() {
    // The manager may already be gone when the scene closes.
    if (ZoneManager* board = ZoneManager::Instance()) board->onZonePlaced.Remove(subscription);
}

void FogOfWar::ResetFogOfWar() {
    // The tween writes into a slot, so it has to stop before the slots are wiped.
    reveal.Kill();
    placed = 0;
    positions.assign(MaxZones, Vector4(0));
    UpdateFogOfWar();
}

void FogOfWar::ZonePlaced(const ZoneBasement& cell) {
    // Brings the previous zone to its full w before its tween is replaced, or it could stay half
    // revealed.
    reveal.Complete();
    if (placed == 0) UpdateBaseProperties();
    if (placed == MaxZones) return;
    // The tween keeps this reference, which holds because the vector never changes its size.
    Vector4& zone = positions[placed++];
    zone = {ZoneMatrixTools::ConvertMatrixCoordToWorldCoord(cell.zonePos.X), 0,
            ZoneMatrixTools::ConvertMatrixCoordToWorldCoord(cell.zonePos.Y), 0};
    reveal = Tween::Value(this, 0, 1, revealDuration,
                          [this, &zone](float part) {
                              zone.w = part;
                              UpdateFogOfWar();
                          })
                 .Ease(Easing::Linear)
                 .InRealTime()
                 .Play();
    UpdateFogOfWar();
}

// The sea has the color that the biome wants.
void FogOfWar::UpdateBaseProperties() const {
    const Biome& biome = ZoneFactory::Instance().CurrentBiome();
    look.Show(biome.fogNear, biome.fogFar);
}

void FogOfWar::UpdateFogOfWar() const {
    Globals().SetVectors("_ZonePositions", positions);
    Globals().SetInt("_ZonePositionsCount", static_cast<int32_t>(placed));
}

}  // namespace keepfront
