/*
 * Keeps unexplored land invisible until a placed zone touches its cell. Placements are heard
 * through an event, and zones that already lie there are checked when the biome is set. Whether
 * the ground's renderer is enabled serves as the memory of having emerged.
 */
#include "game/board/UnchartedZone.h"

#include "game/board/Zone.h"
#include "game/board/ZoneManager.h"

namespace keepfront {

COMPONENT(UnchartedZone)

void UnchartedZone::OnWake() {
    sectionBuilder->Get<MeshRenderer>()->SetEnabled(false);
    ZoneManager::Instance()->onZonePlaced.Add(this, [this](ZoneBasement& placed) { EmergeBeside(placed); });
}

void UnchartedZone::SetBiome(Biome& biome) {
    sectionBuilder->SetBiome(&biome);
    // These zones were placed earlier and may have raised their event before anyone here listened.
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) EmergeBeside(*zone->basement);
}

void UnchartedZone::ToggleValidZone(bool hasHills) {
    if (!sectionBuilder->GetBiome()->isStrewn) return;
    sectionBuilder->GetObject().SetActive(hasHills);
    fakeFloor->SetActive(!hasHills);
}

void UnchartedZone::EmergeBeside(const ZoneBasement& placed) {
    auto* ground = sectionBuilder->Get<MeshRenderer>();
    // Also keeps props from being generated twice.
    if (ground->IsEnabled()) return;
    Vector3 here = GetTransform().Position();
    NormalizedZonePos cell =
        GlobalizedTilePos::ConvertFromWorldPos(here).ConvertToNormalizedTilePos().ZonePos.value();
    // Diagonals count: from cell (4, 5), a zone at (5, 6) is near and one at (6, 5) is not.
    bool isNear = std::abs(cell.X - placed.zonePos.X) <= 1 && std::abs(cell.Y - placed.zonePos.Y) <= 1;
    if (!isNear) return;
    ground->SetEnabled(true);
    if (sectionBuilder->GetBiome()->isStrewn) propSpawner->GenerateProps();
}

}  // namespace keepfront
