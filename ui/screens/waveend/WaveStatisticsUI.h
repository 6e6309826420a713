#pragma once

#include "engine/scene/Template.h"
#include "game/flow/rewards/WaveEndContext.h"
#include "ui/parts/cards/BuildingUI.h"
#include "ui/parts/cards/DoctrineUI.h"

namespace keepfront {

class ToggleGroup;

// What the player has at the end of a wave, as cards: his doctrines, his buildings by the damage that they
// have done in it, what he has found on the board, and who got through.
class WaveStatisticsUI : public UiBehaviour {
public:
    std::vector<Ref<BuildingUI>> buildingPodium;  // the best, each on a place of its own
    Ref<Template> buildingUIPrefab, neutralBuildingUIPrefab, doctrineUIPrefab, breakthroughUIPrefab;
    Ref<RectTransform> buildingContainer, activeNeutralBuildingContainer, inactiveNeutralBuildingContainer,
        doctrineContainer, breakthroughContainer;
    Ref<ToggleGroup> toggleGroup;  // or none
    FIELDS(buildingPodium, buildingUIPrefab, neutralBuildingUIPrefab, doctrineUIPrefab, breakthroughUIPrefab,
           buildingContainer, activeNeutralBuildingContainer, inactiveNeutralBuildingContainer,
           doctrineContainer, breakthroughContainer, toggleGroup)

    int32_t doctrinesOwned = 0, buildingsOwned = 0, activeNeutralOwned = 0, inactiveNeutralOwned = 0,
            foesArrived = 0;
    int32_t NeutralsOwned() const { return activeNeutralOwned + inactiveNeutralOwned; }

    void Initialize(const WaveEndSummaryViewData& data);

private:
    void ShowDoctrines(const std::vector<std::shared_ptr<Skill>>& doctrines);
    void ShowBuildings(const std::vector<BuildingFigures>& buildings);
    void ShowBreakthroughs(const std::vector<Breakthrough>& breakthroughs);
    void ShowNeutral(const BuildingData& data, bool isActive);
    template <class Card>
    Card& Add(const Template& prefab, RectTransform& container);
};

}  // namespace keepfront
