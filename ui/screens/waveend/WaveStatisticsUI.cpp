/*
 * Turns the summary of a wave into cards and counts them on the way. Neutral buildings go into two
 * lists, active and inactive, while the others are grouped by type and ranked by damage, the best
 * of them on the podium. The counts stay in public fields, which hold their final values once
 * Initialize is through.
 */
#include "ui/screens/waveend/WaveStatisticsUI.h"

#include "game/data/fighters/BuildingData.h"
#include "ui/screens/waveend/BreakthroughUI.h"

namespace keepfront {

COMPONENT(WaveStatisticsUI)

template <class Card>
Card& WaveStatisticsUI::Add(const Template& prefab, RectTransform& container) {
    Card& card = *prefab.Instantiate(&container.GetTransform())->template Get<Card>();
    if (toggleGroup && card.styledToggle) card.styledToggle->SetGroup(toggleGroup);
    return card;
}

void WaveStatisticsUI::Initialize(const WaveEndSummaryViewData& data) {
    // Cards are added to their containers, and buildings and foes to their counters, without
    // clearing them first, so this is meant to run once for each object.
    ShowDoctrines(data.Doctrines);
    ShowBuildings(data.Buildings);
    ShowBreakthroughs(data.Breakthroughs);
}

void WaveStatisticsUI::ShowDoctrines(const std::vector<std::shared_ptr<Skill>>& doctrines) {
    doctrinesOwned = static_cast<int32_t>(doctrines.size());
    const DoctrineList list(doctrines);
    // Two rounds over the split list, so that the doctrines of towers stand first.
    for (const auto& part : {list.ofTowers, list.others}) {
        for (const SkillData* one : part)
            Add<DoctrineUI>(*doctrineUIPrefab, *doctrineContainer).Initialize(*one);
    }
}

void WaveStatisticsUI::ShowBuildings(const std::vector<BuildingFigures>& buildings) {
    struct DamageDone {
        const BuildingData* buildingData;
        float dmg = 0;
        int32_t count = 0;
    };
    std::vector<DamageDone> groups;
    std::vector<const BuildingData*> active, inactive;
    for (const BuildingFigures& one : buildings) {
        if (one.isNeutral) {
            (one.isActive ? active : inactive).push_back(one.building);
            continue;
        }
        // Types are told apart by the address of their data. Two towers of one type with 30 and 50
        // damage become one group of 2 with 80.
        auto group = std::ranges::find(groups, one.building, &DamageDone::buildingData);
        // Inserting may move the vector's storage, so its returned iterator replaces the old one.
        if (group == groups.end()) group = groups.insert(group, {one.building});
        group->dmg += one.damage;
        group->count++;
        buildingsOwned++;
    }
    // Most damage first; groups with equal damage keep the order in which they came up.
    std::ranges::stable_sort(groups, std::greater(), &DamageDone::dmg);
    // Runs to the longer of the two. With 3 places and 5 groups the last two get new cards; with 1
    // group two places are hidden.
    for (size_t i = 0; i < std::max(groups.size(), buildingPodium.size()); i++) {
        bool isOnPodium = i < buildingPodium.size();
        if (isOnPodium) buildingPodium[i]->GetTransform().Parent()->object.SetActive(i < groups.size());
        if (i >= groups.size()) continue;
        BuildingUI& card =
            isOnPodium ? *buildingPodium[i] : Add<BuildingUI>(*buildingUIPrefab, *buildingContainer);
        // Podium cards exist already and do not pass through Add, so they join the toggle group
        // here.
        if (isOnPodium && toggleGroup && card.styledToggle) card.styledToggle->SetGroup(toggleGroup);
        card.Initialize(*groups[i].buildingData, groups[i].count, groups[i].dmg, ProgressionState::Known);
    }
    activeNeutralOwned = static_cast<int32_t>(active.size());
    inactiveNeutralOwned = static_cast<int32_t>(inactive.size());
    for (const BuildingData* data : active) ShowNeutral(*data, true);
    for (const BuildingData* data : inactive) ShowNeutral(*data, false);
}

void WaveStatisticsUI::ShowNeutral(const BuildingData& data, bool isActive) {
    RectTransform& container = isActive ? *activeNeutralBuildingContainer : *inactiveNeutralBuildingContainer;
    BuildingUI& card = Add<BuildingUI>(*neutralBuildingUIPrefab, container);
    card.Initialize(data, 1, -1, ProgressionState::Known);
    card.SetActive(isActive);
}

void WaveStatisticsUI::ShowBreakthroughs(const std::vector<Breakthrough>& breakthroughs) {
    for (const Breakthrough& one : breakthroughs) {
        auto* made = breakthroughUIPrefab->Instantiate(&breakthroughContainer->GetTransform());
        made->Get<BreakthroughUI>()->Initialize(one);
        // One card may stand for several foes: entries of 3 and 2 make two cards and a count of 5.
        foesArrived += one.count;
    }
}

}  // namespace keepfront
