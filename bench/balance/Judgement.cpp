/*
 * Puts a rough price in supply on a reward, by rules of thumb applied to the board and round as
 * they are now. A card is the sum of its items, and a doctrine or upgrade the sum of its effects.
 * An effect on fighting is worth its gain times how often it applies times the price of the
 * buildings it reaches; other effects are priced by what the player gets over the rounds left.
 * Effects that contain other effects or a blueprint lead back into the public methods. Nothing is
 * stored between calls, so the same card can be worth something else a round later.
 */
#include "bench/balance/Judgement.h"

#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/RunData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GameRoundService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/BundleCard.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

static const GameRoundService& Run() { return Services::GameRoundService(); }
static float RoundsLeft() {
    // Stays at 0 once the regular waves are over, so that later rounds don't turn worths negative.
    return static_cast<float>(std::max(Run().RunData().regularWaveCount - Run().roundIndex, 0));
}

static float PriceOf(const BuildingEntity& building) {
    // The same figure stands in Reached for effects aimed at the headquarters; the two belong
    // together.
    constexpr float headquarters = 200;
    return building.Kind() == BuildingType::HQ ? headquarters : building.GetSellPrice();
}

// -- whom it reaches --------------------------------------------------------------------

static float PriceOfAll(const std::function<bool(BuildingEntity&)>& counts) {
    float price = 0;
    for (BuildingEntity* building : EntityManager::Instance()->Buildings()) {
        // The slots are tested before the predicate runs, because HitsAnArea reads the first slot
        // without a check.
        if (!building->weaponSlots.empty() && counts(*building)) price += PriceOf(*building);
    }
    return price;
}

static bool HitsAnArea(const BuildingEntity& building) {
    return building.weaponSlots[0]->weapon->weaponData->GetBulletData().areaOfEffectData.size > 0;
}

// In supply that lies in it. What weakens some of the foes helps the whole board a little.
static float Reached(const GameEffectData& effect, BuildingEntity* self) {
    bool isForAreas = effect.gameEffectType == GameEffectType::AreaOfEffectSize ||
                      effect.gameEffectType == GameEffectType::AreaOfEffectMaxTarget;
    auto isMeant = [&](BuildingEntity& building) {
        if (isForAreas && !HitsAnArea(building)) return false;
        auto matches = [&](auto& filter) { return building.IsMatchFilter(filter); };
        const auto& filters = effect.includeFilters;
        // An effect without filters is meant for all armed buildings; otherwise one matching
        // filter is enough.
        return filters.empty() || std::ranges::any_of(filters, matches);
    };
    auto isAny = [](BuildingEntity&) { return true; };
    switch (effect.gameEffectTarget) {
        case GameEffectTarget::Self:
            // Without a building, as for a doctrine, such an effect counts nothing.
            return self ? PriceOf(*self) : 0;
        case GameEffectTarget::HQ:
            return 200;
        case GameEffectTarget::AllCharacters: {
            bool isForFoes = std::ranges::count(effect.gameEffectTargetByLabels, EntityLabel::Foes);
            bool isForTroops = std::ranges::count(effect.gameEffectTargetByLabels, EntityLabel::Troop);
            // The sign turns round for foes, since what strengthens them harms the player. Foes
            // 10% slower give a part of -0.1; on a board priced 1000 that is -0.1 * -1000 = 100.
            // The label for foes wins if both are there.
            return PriceOfAll(isAny) * (isForFoes ? -1.0f : isForTroops ? 0.1f : -0.2f);
        }
        default:
            return PriceOfAll(isMeant);
    }
}

// How often it will apply, on the average of the rounds to come.
static float Times(const GameEffectData& effect) {
    const ScaleEffectData* scale = effect.ScaleEffect();
    if (!scale) return 1;
    // Tested before the type of scale, which then makes no difference.
    if (scale->invalidScaleRangeType == InvalidScaleRangeType::Zero) return 0.3f;  // only alone
    switch (scale->scaleType) {
        case ScaleType::ByWave:
            // The mean of the round number over the rest of the run: in round 10 with 20 left it
            // is 20.
            return static_cast<float>(Run().roundIndex) + RoundsLeft() / 2;
        case ScaleType::ByDistinctPathFromHQ:
            // The first path gives nothing, so with a single path the effect is worth 0.
            return static_cast<float>(PathsManager::Instance()->DistinctPathCountFromHQ() - 1);
        case ScaleType::ByExitPoint:
            return static_cast<float>(PathsManager::Instance()->GetExits(true).size());
        case ScaleType::ByIntensity:
            return 3;
        default:
            return 0.8f;
    }
}

// -- what it does ------------------------------------------------------------------------

// The part by which a weapon or a foe gets better with one percent, or with one more.
struct Gain {
    // How much better one unit makes it, as a part of 1: percent is applied to value / 100, raw to
    // the plain value.
    float percent = 0, raw = 0;
};
static std::optional<Gain> GainOf(GameEffectType type) {
    switch (type) {
        case GameEffectType::Damage:
            return Gain{1, 0.15f};
        case GameEffectType::RateOfFire:
            return Gain{0.8f, 0.3f};
        case GameEffectType::ReloadTime:
            // Negative because a shorter reload is better: -20% becomes -0.5 * -0.2 = +0.1.
            return Gain{-0.5f, -0.1f};
        case GameEffectType::MagazineSize:
            return Gain{0.3f, 0.02f};
        case GameEffectType::MaxDistanceRange:
            return Gain{0.8f, 0.25f};
        case GameEffectType::AreaOfEffectSize:
            return Gain{0.3f, 0.25f};
        case GameEffectType::AreaOfEffectMaxTarget:
            return Gain{0.3f, 0.1f};
        case GameEffectType::AirModifier:
            return Gain{0.2f, 0.002f};
        case GameEffectType::AntiAirModifier:
        case GameEffectType::ShieldModifier:
        case GameEffectType::AntiShieldModifier:
            return Gain{0.1f, 0.001f};
        case GameEffectType::HpBonus:
        case GameEffectType::CharacterSpeed:
            return Gain{1, 0.005f};
        case GameEffectType::HpRepair:
        case GameEffectType::HpNonLethalDamage:
            return Gain{2, 0.005f};
        case GameEffectType::AntiAir:
        case GameEffectType::ArmorBreak:
        case GameEffectType::Detection:
        case GameEffectType::PinnedTrigger:
            // An empty Gain still marks an effect on fighting, and Worth prices it by its reach if
            // it has no number. The empty optional below sends the effect to WorthToPlayer
            // instead.
            return Gain{};
        default:
            return {};
    }
}

// What the player himself gets, each time.
static float WorthToPlayer(const GameEffectData& effect, float value) {
    float often = effect.gameplayEventTarget == GameplayEvent::RoundBegin ? RoundsLeft() : 1;
    // Assumes 30 kills a round, or a single one if filters narrow them down.
    if (effect.gameplayEventTarget == GameplayEvent::OnCharacterKilled)
        often = (effect.gameplayEventFilters.empty() ? 30.0f : 1.0f) * RoundsLeft();
    // An effect on each tenth kill with 20 rounds left applies 30 * 20 / 10 = 60 times, so a gain
    // of 5 supply is worth 300. The lower bound covers a trigger count of 0.
    often /= static_cast<float>(std::max(effect.eventCountTrigger, 1));
    switch (effect.gameEffectType) {
        case GameEffectType::SupplyGain:
            return value * often;
        case GameEffectType::ReconnaissanceGain:
            return 5 * value * often;
        case GameEffectType::TechGain:
            return 40 * value * often;
        // Production comes each round, so the event counted above plays no part.
        case GameEffectType::SupplyProduction:
            return value * RoundsLeft();
        case GameEffectType::ReconnaissanceProduction:
            return 5 * value * RoundsLeft();
        // Costs have a negative factor because a reduction is the gain: -10 with 20 rounds left is
        // worth 160.
        case GameEffectType::BlueprintCost:
            return -0.8f * value * RoundsLeft();
        case GameEffectType::UpgradeCost:
            return -0.4f * value * RoundsLeft();
        case GameEffectType::ReinforcementCardCountBonus:
            return 12 * value * RoundsLeft();
        case GameEffectType::ReinforcementItemPerCardModifier:
        case GameEffectType::ReinforcementBlueprintItemBonus:
            return 30 * value * RoundsLeft();
        case GameEffectType::GrenadierProduction:
            return 50 * value;
        // A flat guess for effects not listed here, whatever their value.
        default:
            return 15;
    }
}

static float Worth(const GameEffectData& effect, BuildingEntity* self) {
    const MathEffectData* math = effect.IsMathEffect() ? effect.MathEffect() : nullptr;
    float value = math ? math->value : 0;
    // The special kinds come first, as their worth doesn't rest on a value of their own.
    if (effect.gameEffectType == GameEffectType::ReplaceWeapon) return 0.6f * Reached(effect, self);
    if (effect.gameEffectType == GameEffectType::ExternalGameEffect)
        return 1.5f * Judgement::Worth(effect.externalGameEffects, self);
    // Counts the first blueprint of the list and prices it like one on a card.
    if (effect.gameEffectType == GameEffectType::GainBlueprint && !effect.blueprintEffects.empty())
        return Judgement::Worth(*effect.blueprintEffects[0].blueprintType);
    auto gain = GainOf(effect.gameEffectType);
    if (!gain) return Times(effect) * WorthToPlayer(effect, value);
    // Effects without a number, such as a new ability, count a tenth of what they reach.
    if (!math) return 0.1f * Reached(effect, self);
    bool isPercent = math->modificationType == ModificationType::percentage;
    // 20% more rate of fire gives 0.8 * 0.2 = 0.16, which on towers priced 500 makes 80 supply.
    // One more tile of range gives 0.25.
    float part = isPercent ? gain->percent * value / 100 : gain->raw * value;
    return part * Times(effect) * Reached(effect, self);
}

float Judgement::Worth(const GameEffectList& effects, BuildingEntity* self) {
    float worth = 0;
    // The namespace has to be named, since a plain Worth finds only the overloads of the class
    // here. Effects are added up as if they didn't strengthen each other.
    for (auto& effect : effects) worth += keepfront::Worth(*effect, self);
    return worth;
}

// -- what lies on a card -------------------------------------------------------------------

// Who has a full hand and no money needs no further card.
float Judgement::Worth(const BlueprintData& blueprint) {
    // What it would cost to build the whole hand.
    float waiting = 0;
    for (auto& [_, card] : Services::BlueprintsService().Blueprints())
        waiting += static_cast<float>(card->Cost() * card->Count());
    // The 150 stands for income to come, so an empty purse doesn't make each card worthless.
    float money = Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply) + 150;
    // With 100 supply, cards for 400 in hand and a new one for 100, it is 250 / 500 = 0.5. The
    // card is then worth 50, or 30 if its building has no weapon.
    float isUseful = std::clamp(money / (waiting + static_cast<float>(blueprint.cost)), 0.2f, 1.0f);
    bool isFighting = !blueprint.GetBuildingData().weaponSlots.empty();
    return static_cast<float>(blueprint.cost) * isUseful * (isFighting ? 1.0f : 0.6f);
}

float Judgement::Worth(const BundleCard& card) {
    float worth = 0;
    for (const BundleCardItem& item : card.items) {
        if (item.blueprintData) worth += Worth(*item.blueprintData);
        // No building is passed, so effects aimed at Self add nothing.
        if (item.skillData) worth += Worth(item.skillData->effects);
        if (item.rewardType == BundleRewardType::Supply) worth += static_cast<float>(item.quantity);
        // The same rate of 5 supply as in WorthToPlayer; change both together.
        if (item.rewardType == BundleRewardType::Reconnaissance)
            worth += 5 * static_cast<float>(item.quantity);
    }
    return worth;
}

}  // namespace keepfront
