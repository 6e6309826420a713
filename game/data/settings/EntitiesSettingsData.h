#pragma once

#include "engine/core/Fields.h"
#include "game/data/ContentRef.h"
#include "game/data/ids/CurrencyType.h"

#include <cstdint>
#include <vector>

namespace keepfront {

class CharacterData;

// What a killed foe pays from one wave on, for each unit of its supply value.
struct SupplyPerHpKillData {
    int32_t waveId = 0;  // from 1
    float ratio = 0;
    FIELDS(waveId, ratio)
};

// Who comes from the headquarters to help: as many as the player has of a currency.
struct HQAllyData {
    ContentRef<CharacterData> characterType;
    CurrencyType currency = CurrencyType::Supply;
    bool isUnique = false;  // the next one comes when this one is gone
    FIELDS(characterType, currency, isUnique)
};

// How hard everybody hits, in percent.
struct EntitiesSettingsData {
    std::vector<SupplyPerHpKillData> globalSupplyPerHPKill;
    float airModifier = -50;     // against aircraft: everybody,
    float antiAirModifier = 25;  // and anti-air
    float antiShieldModifier = 200;
    float armorModifier = -20;      // against armour: everybody,
    float armorBreakModifier = 20;  // and what breaks armour
    float pinnedSpeedModifier = -50;
    float pinnedTimeLength = 1.5f;        // seconds
    float strongestBlow = 250;            // of one foe at the headquarters, before its armour
    float strongestBlowOfOldOnes = 1500;  // who come last
    float strongestArmor = 90;            // of buildings, however much they gain
    float leastLeft = 10;  // of a speed, a rate of fire or a reload time, however many effects cut it
    float towersDamageModifier = 0, towersRateOfFireModifier = 0, towersReloadTimeModifier = 0;
    std::vector<float> firstGamesTowersModifiers;  // a help for beginners: one for each of their first games
    float alliesDamageModifier = 0, alliesRateOfFireModifier = 0, alliesReloadTimeModifier = 0;
    float alliesHPModifier = 0;
    std::vector<HQAllyData> hqAllies;  // in the order of their leaving
    FIELDS(globalSupplyPerHPKill, airModifier, antiAirModifier, antiShieldModifier, armorModifier,
           armorBreakModifier, pinnedSpeedModifier, pinnedTimeLength, strongestBlow, strongestBlowOfOldOnes,
           strongestArmor, leastLeft, towersDamageModifier, towersRateOfFireModifier,
           towersReloadTimeModifier, firstGamesTowersModifiers, alliesDamageModifier,
           alliesRateOfFireModifier, alliesReloadTimeModifier, alliesHPModifier, hqAllies)

    // That of the current run, when it has one.
    const std::vector<SupplyPerHpKillData>& GlobalSupplyPerHPKill() const;
    float GetSupplyPerKill(float supplyValue) const;

    // Of buildings: something always gets through. And by how many percent less they lose with more of it.
    float ArmorThatCounts(float armor) const { return armor < strongestArmor ? armor : strongestArmor; }
    float LossSavedBy(float more, float armor) const;

    // As factors.
    float TowersDamageModifier() const;
    float TowersRateOfFireModifier() const;
    float TowersReloadTimeModifier() const;
    float AlliesDamageModifier() const { return ModifierToFloat(alliesDamageModifier); }
    float AlliesRateOfFireModifier() const { return ModifierToFloat(alliesRateOfFireModifier); }
    float AlliesReloadTimeModifier() const { return ModifierToFloat(alliesReloadTimeModifier); }
    float AlliesHPModifier() const { return ModifierToFloat(alliesHPModifier); }

    static float ModifierToFloat(float percent) { return (percent + 100) / 100; }
    float GetCurrentGameTowerModifiers() const;  // the help of this game
};

}  // namespace keepfront
