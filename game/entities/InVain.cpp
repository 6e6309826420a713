#include "game/entities/InVain.h"

#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/GameEntity.h"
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
static bool Includes(const GameEffectData& held, const GameEffectData& effect, GameEntity* owner) {
    if (held.gameEffectType != effect.gameEffectType ||
        held.gameEffectTarget != GameEffectTarget::AllBuildings || held.IsScaleEffect())
        return false;
    if (held.includeFilters.empty()) return true;
    if (effect.gameEffectTarget == held.gameEffectTarget)
        return MeanTheSame(held.includeFilters, effect.includeFilters);
    return owner && effect.gameEffectTarget == GameEffectTarget::Self &&
           std::ranges::any_of(held.includeFilters, [&](auto& one) { return owner->IsMatchFilter(one); });
}

static bool IsOnFor(const GameEffectData& effect, GameEntity* owner) {
    return std::ranges::any_of(Services::GameEffectsService().AllEffects(),
                               [&](auto& live) { return Includes(*live->data, effect, owner); });
}

static bool WouldBeFelt(const GameEffectData& effect, GameEntity* owner) {
    GameEffect tried(nullptr, nullptr, {std::shared_ptr<void>(), &effect});
    if (owner && effect.gameEffectTarget == GameEffectTarget::Self) tried.SelfId = owner->selfId;
    return Services::GameEffectsService().WouldBeFelt(tried);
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

bool IsInVain(const GameEffectData& effect, GameEntity* owner) {
    if (effect.gameEffectType == GameEffectType::ExternalGameEffect)
        return AreInVain(effect.externalGameEffects);
    if (IsForLaterWaves(effect) && IsLastWave()) return true;
    return IsSwitch(effect.gameEffectType) ? IsOnFor(effect, owner) : !WouldBeFelt(effect, owner);
}

bool AreInVain(const GameEffectList& effects, GameEntity* owner) {
    return !effects.empty() && std::ranges::all_of(effects, [&](auto& one) { return IsInVain(*one, owner); });
}

bool AreInVainBeside(const GameEffectList& effects, const GameEffectList& others) {
    return !effects.empty() && std::ranges::all_of(effects, [&](auto& one) {
        return IsSwitch(one->gameEffectType) &&
               std::ranges::any_of(others, [&](auto& other) { return Includes(*other, *one, nullptr); });
    });
}

}  // namespace keepfront
