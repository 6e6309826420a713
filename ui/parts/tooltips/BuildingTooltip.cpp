/*
 * Makes the tooltip of a building from its data alone, and finds the building that a skill is
 * about. The finished description decides which keywords are explained; a specimen built from the
 * same data lends the weapon that those explanations speak of.
 */
#include "ui/parts/tooltips/BuildingTooltip.h"

#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/entities/Specimen.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/TodaysTexts.h"

namespace keepfront {

TooltipData TooltipOf(const BuildingData& building) {
    std::string description = TodaysTexts::Of(building);
    Specimen specimen;
    // Only the weapon in the first slot counts. A building without slots passes none.
    const auto& slots = specimen.Make(building).weaponSlots;
    return {.title = building.buildingNameLocString.Text(),
            .description = description,
            .weaponSlotDatas = building.weaponSlots,
            .carrier = &building,
            .properties = PropertyTexts::GetKeywordDefinitions(
                description, slots.empty() ? nullptr : slots.front()->weapon.Get())};
}

const BuildingData* BuildingOf(const SkillData& skill) {
    if (skill.effects.empty()) return nullptr;
    const GameEffectData& first = *skill.effects.front();
    // Only the first effect is looked at. If it has blueprint effects, its filters aren't asked,
    // even when the blueprint is empty.
    if (!first.blueprintEffects.empty()) {
        const auto& blueprint = first.blueprintEffects.front().blueprintType;
        return blueprint.empty() ? nullptr : &blueprint->GetBuildingData();
    }
    return first.includeFilters.empty() ? nullptr
                                        : Database::Find<BuildingData>(first.includeFilters[0].towersType);
}

}  // namespace keepfront
