/*
 * Judges from the state of the run whether an effect could still make a difference. IsInVain
 * unpacks external effects, then asks whether enough rounds are left, and last whether a switch is
 * already on or a value would still move. IsForNobody puts a separate question, about the foes
 * that may come, to the function behind WillCome. Lists are judged effect by effect, and a single
 * useful one saves the whole list.
 */
#include "game/entities/InVain.h"

#include "engine/core/ProcessState.h"
#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

static bool IsSwitch(GameEffectType type) {
    using enum GameEffectType;
    // These types are treated as on or off, so a second one adds nothing. They are compared with
    // the effects in force, while the others are tried out by WouldBeFelt.
    return type == Detection || type == AntiAir || type == ArmorBreak || type == PinnedTrigger;
}

static bool MeanTheSame(const std::vector<GameEffectFilters>& one,
                        const std::vector<GameEffectFilters>& other) {
    // Compares in order: the same filters in another order count as different, and the effect is
    // then not taken as included.
    return std::ranges::equal(one, other, [](const GameEffectFilters& a, const GameEffectFilters& b) {
        return a.filterType == b.filterType && a.towersType == b.towersType && a.elevation == b.elevation;
    });
}

// Those on single buildings don't count: they go with them.
static bool Includes(const GameEffectData& held, const GameEffectData& effect, GameEntity* owner) {
    // A held effect with a scale is left out because its count can change or be zero, so it
    // doesn't prove that the switch is on.
    if (held.gameEffectType != effect.gameEffectType ||
        held.gameEffectTarget != GameEffectTarget::AllBuildings || held.IsScaleEffect())
        return false;
    // Without filters it reaches all buildings, and so whatever building the new effect means.
    if (held.includeFilters.empty()) return true;
    if (effect.gameEffectTarget == held.gameEffectTarget)
        return MeanTheSame(held.includeFilters, effect.includeFilters);
    // An effect on the owner alone is covered as soon as the owner matches one of the held
    // filters. Without an owner this can't be told, and the answer is no.
    return owner && effect.gameEffectTarget == GameEffectTarget::Self &&
           std::ranges::any_of(held.includeFilters, [&](auto& one) { return owner->IsMatchFilter(one); });
}

static bool IsOnFor(const GameEffectData& effect, GameEntity* owner) {
    return std::ranges::any_of(Services::GameEffectsService().AllEffects(),
                               [&](auto& live) { return Includes(*live->data, effect, owner); });
}

static bool WouldBeFelt(const GameEffectData& effect, GameEntity* owner) {
    // The pointer refers to the caller's data without owning it, so this trial effect must not
    // outlive the call.
    GameEffect tried(nullptr, nullptr, {std::shared_ptr<void>(), &effect});
    // Ties an effect on Self to the owner, as AddEffects does for a real one.
    if (owner && effect.gameEffectTarget == GameEffectTarget::Self) tried.SelfId = owner->selfId;
    return Services::GameEffectsService().WouldBeFelt(tried);
}

// From this one on, until the run ends or goes on endlessly.
static int32_t RoundsFrom(int32_t round) {
    constexpr int32_t Many = 1000;
    const RunData* run = GlobalSettingsData::Instance().runData;
    // The present round is counted: with 20 regular waves and round index 18, two are left, 18 and
    // 19. Without run data, or in an endless run, Many stands for no end in sight.
    return run && !RunningGame::Get().isEndless() ? run->regularWaveCount - round : Many;
}

static bool IsLandToCome(int32_t rounds) {
    // Starts with the present round and looks at as many as are left. With none left, or a
    // negative number, no land comes.
    for (int32_t next = RunningGame::Get().roundIndex(); rounds > 0; rounds--, next++) {
        if (GlobalSettingsData::Instance().generalSettings.IsZonePlacementRound(next)) return true;
    }
    return false;
}

static bool IsAboutFoes(const GameEffectData& effect) {
    return std::ranges::any_of(effect.gameEffectTargetByLabels, [](EntityLabel one) {
        return one == EntityLabel::Foes || NameOf(one).starts_with("FoeTier");
    });
}

bool IsDrawback(const GameEffectData& effect) {
    using enum GameEffectType;
    static const GameEffectTypes lessIsBetter{ReloadTime,    MinDistanceRange, PinnedSpeedModifier,
                                              BlueprintCost, UpgradeCost,      ZoneRerollCost};
    if (!effect.IsMathEffect()) return effect.gameEffectType == TriggerNestZonePlacement;
    // Being about foes turns the judgement round. ReloadTime +10 on a tower is a drawback: less is
    // better, and the value is above 0. The same on foes makes isLessBetter false, so it is none.
    const bool isLessBetter = lessIsBetter.Contains(effect.gameEffectType) != IsAboutFoes(effect);
    return (effect.MathEffect()->value > 0) == isLessBetter;
}

// It would help with the crates behind the last wave, with land or a threat that doesn't come any more, or
// when the run is over.
static bool IsTooLate(const GameEffectData& effect) {
    using enum GameEffectType;
    static const GameEffectTypes ofLand{ZoneRerollCost, NeutralIncrementOdds, TriggerNestZonePlacement};
    static const GameEffectTypes ofLaterWaves{
        EveryBundleCardCountBonus,        ReinforcementCardCountBonus,   ReinforcementItemPerCardModifier,
        ReinforcementBlueprintItemBonus,  ReinforcementItemRarityWeight, BundleSupplyGainModifier,
        BundleReconnaissanceGainModifier, BlueprintWeightGainTier1,      BlueprintWeightGainTier2,
        BlueprintWeightGainTier3,         DoctrineWeightGainTier1,       DoctrineWeightGainTier2,
        DoctrineWeightGainTier3,          TbDoctrineWeightMultiplier,    RoundsBeforeNewThreatWarning};
    static const GameEffectTypes income{SupplyProduction, ReconnaissanceProduction, TechProduction};
    const int32_t rounds = RoundsFrom(RunningGame::Get().roundIndex());
    // Effects on land depend only on whether a placement round is still ahead, not on how many
    // rounds are left.
    if (ofLand.Contains(effect.gameEffectType)) return !IsLandToCome(rounds);
    if (effect.gameplayEventTarget == GameplayEvent::RoundBegin || income.Contains(effect.gameEffectType)) {
        constexpr int32_t ofADebt = 10;  // a run that ends sooner would forgive most of it
        // Counts from the next round, as the present one has already begun. With 20 waves and next
        // round 12, 8 are left: an income that needs 3 rounds is in time, but a drawback needs 10
        // and comes too late.
        return (IsDrawback(effect) ? ofADebt : effect.eventCountTrigger) >
               RoundsFrom(RunningGame::Get().nextRound());
    }
    // The end of the last round is of no more use, hence >= and not >. With 3 rounds left, a
    // trigger after 2 still helps and one after 3 doesn't.
    if (effect.gameplayEventTarget == GameplayEvent::WaveEnd ||
        effect.gameplayEventTarget == GameplayEvent::RoundEnd)
        return effect.eventCountTrigger >= rounds;
    // In the last round, or past it, whatever only pays off in later waves is too late.
    return rounds <= 1 && ofLaterWaves.Contains(effect.gameEffectType);
}

bool IsInVain(const GameEffectData& effect, GameEntity* owner) {
    // Such an effect is judged by the effects it brings along. If it brings none, it isn't in
    // vain, since AreInVain says no to an empty list.
    if (effect.gameEffectType == GameEffectType::ExternalGameEffect)
        return AreInVain(effect.externalGameEffects);
    if (IsTooLate(effect)) return true;
    return IsSwitch(effect.gameEffectType) ? IsOnFor(effect, owner) : !WouldBeFelt(effect, owner);
}

bool AreInVain(const GameEffectList& effects, GameEntity* owner) {
    // The check for an empty list is needed because all_of is true for one, which would condemn
    // things that have no effects at all.
    return !effects.empty() && std::ranges::all_of(effects, [&](auto& one) { return IsInVain(*one, owner); });
}

// -- who will come -----------------------------------------------------------------------

struct Coming {
    // Until another answer is assigned through WillCome, every kind of foe is expected, and
    // IsForNobody rejects nothing for lack of foes.
    std::function<bool(const FoeTest&)> answer = [](auto&) { return true; };
};
static ProcessState<Coming> coming;
std::function<bool(const FoeTest&)>& WillCome() { return coming->answer; }

static bool HasAll(const CharacterData& foe, const std::vector<EntityLabel>& labels) {
    // An empty list of labels fits every foe.
    return std::ranges::all_of(labels,
                               [&](EntityLabel one) { return std::ranges::count(foe.labels, one) > 0; });
}

static bool IsAbout(const GameEffectData& effect, const CharacterData& foe) {
    using enum GameEffectType;
    for (const GameEffectEventFilterData& event : effect.gameplayEventFilters) {
        // The first event filter on characters decides alone, before the type is looked at: what
        // matters is whose event sets the effect off.
        if (event.target == GameEffectTarget::AllCharacters) return HasAll(foe, event.targetByLabels);
    }
    switch (effect.gameEffectType) {
        case Detection:
            return foe.isCamouflage;
        case AntiAir:
        case AirModifier:
        case AntiAirModifier:
            return foe.isAirCraft;
        case ArmorBreak:
            return foe.isArmor;
        case ShieldModifier:
        case AntiShieldModifier:
            return foe.shield > 0;
        default:
            // An effect that isn't aimed at characters is about any foe, so it is for nobody only
            // when no foe at all will come. One aimed at characters needs a foe with all its
            // labels.
            return effect.gameEffectTarget != GameEffectTarget::AllCharacters ||
                   HasAll(foe, effect.gameEffectTargetByLabels);
    }
}

static bool IsAboutTroops(const GameEffectData& effect) {
    // Characters without a foe label are taken for the player's own, and IsForNobody doesn't ask
    // about foes for them.
    return effect.gameEffectTarget == GameEffectTarget::AllCharacters && !IsAboutFoes(effect);
}

// The headquarters has as many ways out as the run says.
static bool CountsFrontsInVain(const GameEffectData& effect) {
    const RunData* run = GlobalSettingsData::Instance().runData;
    // A random number of ways can't be known beforehand, so nothing is ruled out.
    if (!run || run->zonePathType == ZonePathType::Random) return false;
    return std::ranges::any_of(effect.scaleEffects, [&](const ScaleEffectData& scale) {
        // The value of the path type serves as the number of ways out. If the scale makes nothing
        // of that number, the effect would never count.
        return scale.scaleType == ScaleType::ByDistinctPathFromHQ &&
               scale.GetValidScaleValue(static_cast<int32_t>(run->zonePathType)) <= 0;
    });
}

bool IsForNobody(const GameEffectData& effect) {
    // A bundle is for nobody only if each of its parts is.
    if (!effect.externalGameEffects.empty())
        return std::ranges::all_of(effect.externalGameEffects, [](auto& one) { return IsForNobody(*one); });
    return CountsFrontsInVain(effect) ||
           (!IsAboutTroops(effect) &&
            !WillCome()([&](const CharacterData& foe) { return IsAbout(effect, foe); }));
}

bool AreInVainBeside(const GameEffectList& effects, const GameEffectList& others) {
    return !effects.empty() && std::ranges::all_of(effects, [&](auto& one) {
        // Only switches can be made needless by others; values may add up. With no owner given, an
        // effect on Self is covered only by one that reaches all buildings without a filter.
        return IsSwitch(one->gameEffectType) &&
               std::ranges::any_of(others, [&](auto& other) { return Includes(*other, *one, nullptr); });
    });
}

}  // namespace keepfront
