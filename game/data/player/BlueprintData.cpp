/*
 * Checks a blueprint once it is read, and reaches through its tower for the variants, which needs
 * the full BuildingData that the header only declares.
 */
#include "game/data/player/BlueprintData.h"

#include "game/data/fighters/BuildingData.h"
#include "game/data/ids/FactionsType.h"

namespace keepfront {

const std::vector<ContentRef<BuildingData>>& BlueprintData::VariantOfTowerTypes() const {
    return towersType->variantOfTowerTypes;
}

void BlueprintData::Complete(const JsonReader& entry) {
    if (towersType.empty()) entry.Mistake("no towersType");
    if (cost < 0) entry.Mistake("cost: expected 0 or more");
    // AnyFaction skips the lookup; another value must be one of the keys.
    if (factionType != AnyFaction && std::ranges::count(FactionsType::Keys, factionType) == 0)
        entry.Find("factionType")->Mistake("there is no '" + factionType + "'");
}

}  // namespace keepfront
