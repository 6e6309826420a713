#include "game/entities/InVain.h"

#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/PlayerEntity.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

static bool IsSwitch(GameEffectType type) {
    using enum GameEffectType;
    return type == Detection || type == AntiAir || type == ArmorBreak || type == PinnedTrigger;
}

static bool MeanTheSame(const std::vector<GameEffectFilters>& one,
                        const std::vector<GameEffectFilters>& other) {
    return std::ranges::equal(one, other, [](const GameEffectFilters& a, const GameEffectFilters& b) {
        return a.filterType == b.filterType && a.towersType == b.towersType && a.elevation == b.elevation;
    });
}

// Those on single buildings don't count: they go with them.
static bool Includes(const GameEffectData& held, const GameEffectData& effect) {
    return held.gameEffectType == effect.gameEffectType &&
           held.gameEffectTarget == GameEffectTarget::AllBuildings && !held.IsScaleEffect() &&
           (held.includeFilters.empty() || (effect.gameEffectTarget == held.gameEffectTarget &&
                                            MeanTheSame(held.includeFilters, effect.includeFilters)));
}

static bool IsOnFor(const GameEffectData& effect) {
    return std::ranges::any_of(Services::GameEffectsService().AllEffects(),
                               [&](auto& live) { return Includes(*live->data, effect); });
}

static bool IsCheapestReroll(const GameEffectData& effect) {
    return effect.MathEffect()->value < 0 &&
           PlayerEntity::GetInstance().ZoneRerollCost().quantity <= PlayerEntity::MINIMUM_ZONE_REROLL_COST;
}

// Until a run ends, or goes on endlessly.
static bool IsLastWave() {
    const RunData* run = GlobalSettingsData::Instance().runData;
    const RunningGame& game = RunningGame::Get();
    return run && !game.isEndless() && game.roundIndex() + 1 >= run->regularWaveCount;
}

// What only helps behind a wave: with its crates, against new threats, or when it is over.
static bool IsForLaterWaves(const GameEffectData& effect) {
    using enum GameEffectType;
    static const GameEffectTypes later{
        EveryBundleCardCountBonus,        ReinforcementCardCountBonus,   ReinforcementItemPerCardModifier,
        ReinforcementBlueprintItemBonus,  ReinforcementItemRarityWeight, BundleSupplyGainModifier,
        BundleReconnaissanceGainModifier, BlueprintWeightGainTier1,      BlueprintWeightGainTier2,
        BlueprintWeightGainTier3,         DoctrineWeightGainTier1,       DoctrineWeightGainTier2,
        DoctrineWeightGainTier3,          TbDoctrineWeightMultiplier,    RoundsBeforeNewThreatWarning};
    return later.Contains(effect.gameEffectType) || effect.gameplayEventTarget == GameplayEvent::WaveEnd ||
           effect.gameplayEventTarget == GameplayEvent::RoundEnd;
}

bool IsInVain(const GameEffectData& effect) {
    if (effect.gameEffectType == GameEffectType::ExternalGameEffect)
        return AreInVain(effect.externalGameEffects);
    if (IsForLaterWaves(effect) && IsLastWave()) return true;
    if (effect.gameEffectType == GameEffectType::ZoneRerollCost) return IsCheapestReroll(effect);
    return IsSwitch(effect.gameEffectType) && IsOnFor(effect);
}

bool AreInVain(const GameEffectList& effects) {
    return !effects.empty() && std::ranges::all_of(effects, [](auto& one) { return IsInVain(*one); });
}

bool AreInVainBeside(const GameEffectList& effects, const GameEffectList& others) {
    return !effects.empty() && std::ranges::all_of(effects, [&](auto& one) {
        return IsSwitch(one->gameEffectType) &&
               std::ranges::any_of(others, [&](auto& other) { return Includes(*other, *one); });
    });
}

}  // namespace keepfront
