/*
 * Turns the settings' percents into what a kill pays, what more armour saves and how towers act.
 * The current run's supply list goes before the general one, and the player's completed games
 * decide the beginners' help.
 */
#include "game/data/settings/EntitiesSettingsData.h"

#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

const std::vector<SupplyPerHpKillData>& EntitiesSettingsData::GlobalSupplyPerHPKill() const {
    const RunData* run = GlobalSettingsData::Instance().runData;
    return run && !run->globalSupplyPerHPKill.empty() ? run->globalSupplyPerHPKill : globalSupplyPerHPKill;
}

// The entry with the highest waveId not past this wave counts, in whatever order they stand. With
// 0.5 from wave 1 and 0.3 from wave 10, a value of 20 pays 6 in round 9.
float EntitiesSettingsData::GetSupplyPerKill(float supplyValue) const {
    int32_t wave = RunningGame::Get().roundIndex() + 1;
    const SupplyPerHpKillData* latest = nullptr;
    for (const SupplyPerHpKillData& entry : GlobalSupplyPerHPKill()) {
        if (entry.waveId <= wave && (!latest || entry.waveId > latest->waveId)) latest = &entry;
    }
    return latest ? latest->ratio * supplyValue : 0;
}

// From 50 armour, 10 more lets 40 through instead of 50, so 20 percent is saved. strongestArmor
// must stay below 100, or the divisor can reach zero.
float EntitiesSettingsData::LossSavedBy(float more, float armor) const {
    return 100 * (1 - (100 - ArmorThatCounts(armor + more)) / (100 - ArmorThatCounts(armor)));
}

float EntitiesSettingsData::TowersDamageModifier() const {
    return ModifierToFloat(towersDamageModifier) + GetCurrentGameTowerModifiers();
}
float EntitiesSettingsData::TowersRateOfFireModifier() const {
    return ModifierToFloat(towersRateOfFireModifier) + GetCurrentGameTowerModifiers();
}
// Subtracted, since a shorter reload is the help: 50 in the list turns 1 into 0.5.
float EntitiesSettingsData::TowersReloadTimeModifier() const {
    return ModifierToFloat(towersReloadTimeModifier) - GetCurrentGameTowerModifiers();
}

float EntitiesSettingsData::GetCurrentGameTowerModifiers() const {
    auto game = static_cast<size_t>(RunningGame::Get().completedGames());
    return game < firstGamesTowersModifiers.size() ? firstGamesTowersModifiers[game] / 100 : 0;
}

}  // namespace keepfront
