/*
 * Puts placed buildings into text, for a wave or for the whole game. Add files a building in both
 * lists. The wave's list holds entries with the cost, height and damage taken at placing and is
 * emptied when read, while the game's list holds references and makes fresh entries at each
 * reading.
 */
#include "device/analytics/TowerReport.h"

#include "engine/core/Log.h"
#include "game/board/TileBasement.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/saved/BuildingSavedData.h"

namespace keepfront {

TowerReport::Entry::Entry(BuildingEntity& building)
    : buildingEntity(&building), towerType(building.buildingType) {
    // Type "CB08" looks for the blueprint "BPCB08". Without one the base cost stays 0, and only
    // upgrades add to it.
    if (auto* blueprint = Database::Find<BlueprintData>("BP" + towerType))
        cost = static_cast<int32_t>(blueprint->cost);
    if (!building.tileBasements.empty()) height = building.tileBasements[0]->TileHeight() - 1;
    AddUpgrades();
}

// Makes the list of upgrades anew but adds their prices on top of cost, so a second call on the
// same entry counts them again.
void TowerReport::Entry::AddUpgrades() {
    upgrades.clear();
    const BuildingSavedData* record = buildingEntity ? buildingEntity->Record() : nullptr;
    if (!record) return;
    for (size_t i = 0; i < record->PurchasedUpgrades.size(); i++) {
        const PurchasedUpgrade& purchased = record->PurchasedUpgrades[i];
        // An upgrade without a level takes its place in the list: the second, at i = 1, is told as
        // "2A" if its Index is 0.
        int32_t level = purchased.Level.value_or(static_cast<int32_t>(i));
        if (auto* option = buildingEntity->Option(level, purchased.Index)) {
            upgrades.push_back(fmt::format("{}{}", level + 1, purchased.Index == 0 ? 'A' : 'B'));
            cost += static_cast<int32_t>(option->Cost());
        } else {
            Log::Error("Upgrade problem in this BuildingEntity {}", towerType);
        }
    }
}

std::string TowerReport::Entry::Text() const {
    std::string text = towerType + ", ";
    for (const std::string& upgrade : upgrades) text += "UP" + upgrade + ", ";
    return text + fmt::format("{}, {}, {}; ", cost, height, damageValue);
}

void TowerReport::Add(BuildingEntity& building) {
    Entry& entry = towersPlacedThisWave.emplace_back(building);
    entry.damageValue = static_cast<int32_t>(building.liveStats->DamageDone.valueThisWave);
    std::erase_if(activeTowers, [](auto& one) { return !one; });
    activeTowers.emplace_back(&building);
}

std::string TowerReport::OfThisWave() {
    std::string text;
    for (Entry& entry : towersPlacedThisWave) {
        // The upgrades are read as they stand now. AddUpgrades raises the cost as well, so that is
        // put back to its value at placing.
        const int32_t costAsPlaced = entry.cost;
        entry.AddUpgrades();
        entry.cost = costAsPlaced;
        text += entry.Text();
    }
    towersPlacedThisWave.clear();
    return text;
}

std::string TowerReport::OfThisGame() const {
    std::string text;
    for (BuildingEntity* building : activeTowers) {
        if (!building) continue;
        Entry entry(*building);
        entry.damageValue = static_cast<int32_t>(building->liveStats->DamageDone.valueThisGame);
        text += entry.Text();
    }
    return text;
}

}  // namespace keepfront
