#include "game/board/UnchartedZone.h"

#include "game/board/Zone.h"
#include "game/board/ZoneManager.h"

namespace keepfront {

COMPONENT(UnchartedZone)

void UnchartedZone::OnWake() {
    sectionBuilder->Get<MeshRenderer>()->SetEnabled(false);
    ZoneManager& board = *ZoneManager::Instance();
    for (const Zone* zone : board.GetAllZones()) EmergeBeside(*zone->basement);
    board.onZonePlaced.Add(this, [this](ZoneBasement& placed) { EmergeBeside(placed); });
}

void UnchartedZone::EmergeBeside(const ZoneBasement& placed) {
    Vector3 here = GetTransform().Position();
    NormalizedZonePos cell =
        GlobalizedTilePos::ConvertFromWorldPos(here).ConvertToNormalizedTilePos().ZonePos.value();
    bool isNear = std::abs(cell.X - placed.zonePos.X) <= 1 && std::abs(cell.Y - placed.zonePos.Y) <= 1;
    if (isNear) sectionBuilder->Get<MeshRenderer>()->SetEnabled(true);
}

}  // namespace keepfront
