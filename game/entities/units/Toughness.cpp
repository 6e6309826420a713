/*
 * Reckons a character's health and shield by making one as a specimen and reading its limits,
 * while BasicHealth takes the plain figure from the data and applies the general modifier to
 * allies only.
 */
#include "game/entities/units/Toughness.h"

#include "game/data/fighters/CharacterData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/Specimen.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

float Toughness::BasicHealth(const CharacterData& one) {
    auto health = static_cast<float>(one.health);
    return one.isEnemy ? health : health * GlobalSettingsData::Instance().entitiesSettings.AlliesHPModifier();
}

Toughness Toughness::Of(const CharacterData& kind) {
    Specimen specimen;
    const CharacterEntity& one = specimen.Make(kind);
    return {one.MaxHp(), one.maxShield};
}

}  // namespace keepfront
