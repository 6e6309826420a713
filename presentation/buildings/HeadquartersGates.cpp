/*
 * Once the headquarters is placed, finds the zone of its root tile and switches the model's gates
 * by the paths of that zone. It has to wait for the placing, since the position decides the zone.
 */
#include "presentation/buildings/HeadquartersGates.h"

#include "game/board/Zone.h"
#include "game/board/ZoneManager.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(HeadquartersGates)

void HeadquartersGates::OnWake() {
    buildingEntity->OnBuildingPlaced.Add(this, [this](BuildingEntity&) { ApplyPathConfiguration(); });
}

void HeadquartersGates::ApplyPathConfiguration() {
    const Zone* zone =
        ZoneManager::Instance()->GetZoneByGlobalizedTilePos(buildingEntity->GetRootGlobalizedTilePos());
    if (!zone) return;
    const std::map<std::string_view, bool> gates{{"north gate", zone->IsPathToNorth()},
                                                 {"south gate", zone->IsPathToSouth()},
                                                 {"west gate", zone->IsPathToWest()},
                                                 {"east gate", zone->IsPathToEast()}};
    GetObject().Walk([&](SceneObject& part) {
        // Matched by exact name; parts called anything else stay as they are.
        if (auto gate = gates.find(part.name); gate != gates.end()) part.SetActive(gate->second);
    });
}

}  // namespace keepfront
