#pragma once

#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/GameContext.h"

namespace keepfront {

// The player looks at a building of his, and upgrades it.
class SelectBuildingContext final : public GameContext<> {
public:
    // Whether it comes back after a placement.
    static bool IsWanted();
    static void Want();

    Routine ExecuteCode() override;
    void CancelContext(bool stayWanted);

private:
    Ref<BuildingEntity> selectedBuilding;

    void OnBuildingLeftClick(BuildingEntity& building);
    void Deselect();
    void Unmark();  // and its panel stays, for the next one
};

}  // namespace keepfront
