/*
 * Holds the player's hand of blueprints and picks new ones from those on offer. Cards come from
 * the faction's starting set, a saved run, orders or game effects, and go through AddBlueprint,
 * which keeps one card with a count for each blueprint. Effects can in turn scale with the number
 * owned. The offer depends on the unlock check in RunningGame, which must be set before a
 * blueprint is drawn.
 */
#include "game/rewards/BlueprintsService.h"

#include "engine/core/Log.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/services/ServiceHub.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/FactionData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/GameEntity.h"
#include "game/rewards/RarityDraw.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

Routine BlueprintsService::Initialize(const Dependencies&) {
    RunningGame& game = RunningGame::Get();
    game.ownedBlueprints = [this](const GameEffect& effect) {
        return GetGameEffectScaleByBlueprintOwned(effect);
    };
    gameEffectHandler = std::make_unique<GameEffectHandler>(*this);
    gameEffectHandler->RegisterModifier(true);
    co_await NextFrame{};
}

void BlueprintsService::Dispose() {
    // Emptying the hand this way, and not just dropping the map, tells listeners of each removed
    // card.
    Clear();
    gameEffectHandler.reset();
}

void RunOrders::AddBlueprint(const std::string& blueprint) {
    if (auto* hand = ServiceHub::FindService<BlueprintsService>()) hand->AddBlueprint(blueprint);
}

void RunOrders::ShowBlueprints(bool areShown) {
    if (auto* hand = ServiceHub::FindService<BlueprintsService>()) hand->SetVisibility(areShown);
}

// -- the hand ------------------------------------------------------------------------------------

void BlueprintsService::InitializeStartingBlueprints() {
    for (const auto& one : FactionData::ResourceLoad(RunningGame::Get().faction())->startingBlueprints)
        AddBlueprint(*one);
}

void BlueprintsService::LoadSavedBluePrints(const OrderedMap<std::string, float>& saved) {
    for (auto& [id, count] : saved) {
        const BlueprintData* data = BlueprintData::ResourceLoad(id);
        if (!data) LogError(*this, "Blueprint " + id + " not found");
        // A count of 2 adds the card at i = 0 and i = 1. For an unknown id the test on data ends
        // the loop before it starts.
        for (int32_t i = 0; data && static_cast<float>(i) < count; i++) AddBlueprint(*data);
    }
}

void BlueprintsService::AddBlueprint(const BlueprintData& data) {
    // The address of the data is the key, so a second copy raises the count instead of making
    // another card.
    if (auto* card = blueprints.Find(&data)) {
        (*card)->count++;
        return (*card)->OnUpdate();
    }
    auto card = std::make_unique<BlueprintCard>(data);
    // Taken before the move, which empties the pointer; the card itself stays where it is and only
    // its owner changes.
    BlueprintCard& added = *card;
    blueprints.Add(&data, std::move(card));
    OnBlueprintAdded(added);
}

// After false the card is destroyed and the reference must not be used again. Listeners hear of
// the removal while it still exists.
bool BlueprintsService::UseBlueprint(BlueprintCard& card) {
    if (--card.count > 0) {
        card.OnUpdate();
        return true;
    }
    OnBlueprintRemoved(card);
    blueprints.Remove(&card.data);
    return false;
}

void BlueprintsService::Clear() {
    while (!blueprints.empty()) {
        auto last = std::prev(blueprints.end());
        OnBlueprintRemoved(*last->second);
        blueprints.erase(last);
    }
}

int32_t BlueprintsService::GetOwnedBlueprintCount(const std::vector<std::string>& ids) const {
    int32_t count = 0;
    for (auto& [data, card] : blueprints) {
        // Counts copies, not kinds: three of one and two of another give 5. An id listed twice
        // doesn't double them.
        if (std::ranges::count(ids, data->name)) count += card->Count();
    }
    return count;
}

int32_t BlueprintsService::GetGameEffectScaleByBlueprintOwned(const GameEffect& effect) const {
    // Needs an effect with scale data, since the result is dereferenced without a test.
    const ScaleEffectData& scale = *effect.data->ScaleEffect();
    return scale.GetValidScaleValue(GetOwnedBlueprintCount(scale.GetBlueprintTypesOwned()));
}

// -- all blueprints --------------------------------------------------------------------------------

static bool IsAgainstAircraft(const BuildingData& building) {
    // One anti-aircraft weapon slot is enough.
    return std::ranges::any_of(building.weaponSlots, [](const WeaponSlotData& slot) {
        return slot.weaponData->GetBulletData().IsAntiAircraft();
    });
}

// Nothing flies in the lessons.
static bool IsOffered(const BlueprintData& data) {
    const RunningGame& game = RunningGame::Get();
    return data.availableInBundles && game.isBuildingUnlocked(data.towersType) &&
           !(GlobalSettingsData::Instance().IsFTUE() && IsAgainstAircraft(data.GetBuildingData())) &&
           (data.factionType == BlueprintData::AnyFaction || data.factionType == game.faction());
}

static RarityDraw BlueprintRarities() {
    return {GlobalSettingsData::Instance().blueprintSettings, "BlueprintBonusWeightTier"};
}

bool BlueprintsService::CanFavour(int32_t rarityIndex) {
    // The settings may allow a rarity for which nothing is on offer just now, so both are asked.
    return BlueprintRarities().CanFavour(rarityIndex) &&
           std::ranges::any_of(Database::All<BlueprintData>(), [=](const BlueprintData* data) {
               return data->rarityIndex == rarityIndex && IsOffered(*data);
           });
}

const BlueprintData* BlueprintsService::GetRandomBlueprintData(
    const std::function<bool(const BlueprintData&)>& isMeant) {
    RarityDraw draw = BlueprintRarities();
    for (const BlueprintData* data : Database::All<BlueprintData>()) {
        // Only blueprints on offer that the caller also accepts enter the draw, each with its
        // rarity. The drawn name is then turned back into data.
        if (IsOffered(*data) && isMeant(*data)) draw.Add(data->name, data->rarityIndex);
    }
    return BlueprintData::ResourceLoad(draw.Draw());
}

std::vector<const BlueprintData*> BlueprintsService::GetBlueprintDataByTowerType(
    const std::string& towerType) {
    // Starts from all blueprints, also those not on offer. A type without blueprints gives an
    // error in the log and an empty list.
    std::vector<const BlueprintData*> found = Database::All<BlueprintData>();
    std::erase_if(found, [&](auto* data) { return data->towersType != towerType; });
    if (found.empty()) Log::Error("TowerType {} not found", towerType);
    return found;
}

// -- effects -----------------------------------------------------------------------------------------

bool BlueprintsService::IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) {
    GameEffectTarget target = effect.data->gameEffectTarget;
    return (target == GameEffectTarget::Self || target == GameEffectTarget::Player ||
            target == GameEffectTarget::HQ) &&
           GameEntity::IsGameEffectGameplayEventFiltered(effect, involvedEntity);
}

// The hand of a saved run holds what it once gained.
void BlueprintsService::OnGameEffectApply(GameEffect& effect, GameEntity*) {
    // LoadSavedBluePrints brings these cards back, so adding them here as well would count them
    // twice.
    if (RunningGame::Get().isLoading()) return;
    for (auto& gained : effect.data->blueprintEffects) AddBlueprint(*gained.blueprintType);
}

// Cards that were gained stay in the hand when their effect ends.
void BlueprintsService::OnGameEffectRevert(GameEffect&, int32_t) {
    LogNormal(*this, "GainBlueprint effect cannot be reverted");
}

int32_t BlueprintsService::GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) {
    return GameEntity::GetGameEffectScaleValueForOthers(effect, run);
}

}  // namespace keepfront
