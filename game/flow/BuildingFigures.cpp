/*
 * Takes down a building's data pointer, kind and damage of the wave, so that the figures can be
 * read without asking the entity again.
 */
#include "game/flow/BuildingFigures.h"

#include "game/entities/buildings/NeutralTowerEntity.h"
#include "game/flow/RunParts.h"

namespace keepfront {

BuildingFigures::BuildingFigures(BuildingEntity& entity)
    : building(entity.data),
      isNeutral(entity.Kind() == BuildingType::Neutral),
      isActive(false),
      damage(entity.GetDamageDoneThisWave()) {
    if (auto* neutral = dynamic_cast<NeutralTowerEntity*>(&entity)) isActive = neutral->isActive;
}

std::vector<BuildingFigures> BuildingFigures::OfAll() {
    std::vector<BuildingFigures> all;
    BuildingEntity* hq = Round().hq;
    // A headquarters that has left the buildings comes first; one still among them is left to the
    // loop, so it isn't listed twice.
    if (hq && !Entities().Buildings().Contains(hq)) all.emplace_back(*hq);
    for (BuildingEntity* building : Entities().Buildings()) all.emplace_back(*building);
    return all;
}

}  // namespace keepfront
