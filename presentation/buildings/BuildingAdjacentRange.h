#pragma once

#include "game/entities/buildings/BuildingEntity.h"
#include "presentation/buildings/AdjacentRangeProjector.h"

namespace keepfront {

// The marks by which outlines tell neighbours apart.
enum class AdjacendyRuleMode : uint32_t { Enable = 16, Disable = 32, Include = 64 };

// Some effects depend on the buildings beside one, or reach them. While the player places or selects such a
// building, or looks at such an upgrade, the board shows which tiles are meant and who stands there.
class BuildingAdjacentRange final : public Component {
public:
    Ref<BuildingEntity> buildingEntity;
    FIELDS(buildingEntity)

    const std::vector<Ref<BuildingEntity>>& HighlightedEntities() const { return highlightedEntities; }
    const std::vector<Ref<BuildingAdjacentRange>>& Sources() const { return sourceEntities; }

protected:
    void OnWake() override;
    void OnDisable() override;

private:
    Ref<AdjacentRangeProjector> adjacentRangeProjector;  // made when it is first shown
    std::vector<Ref<BuildingAdjacentRange>> sourceEntities;
    std::vector<Ref<BuildingEntity>> highlightedEntities;
    bool isBuildingPlacementPhase = false, isListening = false;

    void Listen();
    AdjacentRangeProjector& Projector();

    const GameEffectData* RequireAdjacentRange(const BuildingUpgradeData& upgrade);
    void ShowRuleOf(const BuildingUpgradeData& upgrade);
    void AddHighlights(const GameEffectData& effect);
    void ClearHighlights();
};

}  // namespace keepfront
