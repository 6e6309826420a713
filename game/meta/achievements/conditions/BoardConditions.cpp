// Conditions that look at the buildings on the board. The headquarters is one of them, and so is what others
// have delivered: OnBuildingPlace tells of it, OnBuildingPlaced only of what the player builds and takes
// back.

#include "game/board/TileBasement.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/Weapon.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/meta/achievements/conditions/GameCondition.h"

namespace keepfront {

using BuildingId = ContentRef<BuildingData>;

// The manager's own set, not a copy, so it shows the board as it is at the moment of the call.
static const OrderedSet<BuildingEntity*>& Buildings() { return EntityManager::Instance()->Buildings(); }

template <class Counts>
static int32_t CountBuildings(Counts counts) {
    return static_cast<int32_t>(std::ranges::count_if(Buildings(), counts));
}

// A building on several tiles is judged by its first one. Without tiles the height is 0.
static int32_t HeightOf(const BuildingEntity& building) {
    return building.tileBasements.empty() ? 0 : building.tileBasements[0]->TileHeight();
}

struct ActivateNeutralBuilding : GameCondition {
    int32_t target = 0;
    FIELDS(target)

    ActivateNeutralBuilding()
        : GameCondition({GameplayUnlockEvent::OnBuildingActivated, GameplayEvent::GameBegin}) {}
    int32_t Target() override { return target; }
    // Takes the number from the entity manager instead of going through CountBuildings.
    int32_t Count() override { return EntityManager::Instance()->GetCountOfActivatedNeutralBuildings(); }
};
CONTEXT_TRIGGER(ActivateNeutralBuilding)

// No building that can be sold stands higher. The headquarters stands at 0, the ground at 1.
struct AllBuildingsAtHeight : GameCondition {
    int32_t targetHeight = 0;
    FIELDS(targetHeight)

    AllBuildingsAtHeight()
        : GameCondition({GameplayEvent::WaveEnd, GameplayEvent::OnBuildingPlace, GameplayEvent::GameBegin}) {}
    int32_t Target() override { return 0; }
    // The count is of offenders, so fewer is better and only 0 fulfils it. An empty board does so,
    // too.
    bool IsFulfilled() override { return currentValue == 0; }
    int32_t Count() override {
        // With a targetHeight of 2, sellable buildings at heights 1, 2 and 3 give a count of 1,
        // for the last.
        return CountBuildings([&](auto* one) { return one->IsSellable() && HeightOf(*one) > targetHeight; });
    }
};
CONTEXT_TRIGGER(AllBuildingsAtHeight)

// How often some building stands beside one of this kind.
struct AnyBuildingAdjacencyCount : GameCondition {
    BuildingId targetBuilding;
    int32_t targetCount = 0;
    bool equalOrBigger = true;  // else at most so often
    FIELDS(targetBuilding, targetCount, equalOrBigger)

    AnyBuildingAdjacencyCount()
        : GameCondition({GameplayEvent::WaveEnd, GameplayEvent::GameBegin, GameplayEvent::OnBuildingPlace,
                         GameplayUnlockEvent::OnBuildingPlaced}) {}
    bool IsFulfilled() override {
        // A count equal to targetCount fulfils it either way. With a target of 3, a count of 4
        // does so only if equalOrBigger is set.
        return equalOrBigger ? currentValue >= targetCount : currentValue <= targetCount;
    }
    int32_t Neighbours(BuildingEntity& building) const {
        // Counts every adjacent building of the kind, so the result may be above 1 for a single
        // building.
        return static_cast<int32_t>(std::ranges::count(building.GetAdjacentBuildings(), targetBuilding,
                                                       &BuildingEntity::buildingType));
    }
    int32_t Count() override {
        int32_t count = 0;
        // Adds up over the whole board, so one target building can count several times: if it is
        // the only neighbour of two others, each of them adds 1, which makes 2. Two target
        // buildings that list each other also make 2.
        for (BuildingEntity* building : Buildings()) count += Neighbours(*building);
        return count;
    }
};
CONTEXT_TRIGGER(AnyBuildingAdjacencyCount)

// How many buildings of one kind, or of any, stand beside one of another.
struct BuildingAdjacencyCount : AnyBuildingAdjacencyCount {
    BuildingId sourceBuilding;
    FIELDS_OF(AnyBuildingAdjacencyCount, sourceBuilding)

    int32_t Count() override {
        // Counts the source building once, however many targets stand beside it: one with two such
        // neighbours adds 1 here, but 2 in the base class. An empty sourceBuilding lets any
        // building be the source. The comparison with targetCount is inherited.
        return CountBuildings([&](auto* one) {
            return (sourceBuilding.empty() || one->IsDataType(sourceBuilding)) && Neighbours(*one) > 0;
        });
    }
};
CONTEXT_TRIGGER(BuildingAdjacencyCount)

// The best that any run has seen since the game was started.
struct BuildingWithRateOfFire : GameCondition {
    BuildingId sourceBuilding;
    float targetRateOfFire = 0;
    FIELDS(sourceBuilding, targetRateOfFire)

    BuildingWithRateOfFire()
        : GameCondition(
              {GameplayEvent::GameBegin, GameplayEvent::WaveEnd, GameplayUnlockEvent::OnExpeditionEnd}) {}
    // Compared as float, so that a fractional target isn't cut off: 2.5 isn't reached by 2, but is
    // by 3.
    bool IsFulfilled() override { return targetRateOfFire <= static_cast<float>(currentValue); }
    int32_t Count() override {
        // Starts from the value reached so far, so the result can't fall when the building is sold
        // or a new run begins.
        int32_t best = currentValue;
        for (BuildingEntity* building : Buildings()) {
            if (building->Kind() != BuildingType::Regular || !building->IsDataType(sourceBuilding)) continue;
            // Each weapon slot counts by itself: the fastest single weapon decides, not the sum of
            // a building's weapons.
            for (auto& slot : building->weaponSlots)
                best = std::max(best, slot->weapon->rateOfFire.IntValue());
        }
        return best;
    }
};
CONTEXT_TRIGGER(BuildingWithRateOfFire)

struct ForbidSpecificBuildings : GameCondition {
    std::vector<BuildingId> buildingData;
    FIELDS(buildingData)

    ForbidSpecificBuildings()
        : GameCondition({GameplayEvent::GameBegin, GameplayEvent::OnBuildingPlace,
                         GameplayUnlockEvent::OnExpeditionEnd, GameplayUnlockEvent::OnBuildingPlaced}) {}
    int32_t Target() override { return 0; }
    bool IsFulfilled() override { return currentValue == 0; }
    // The one point in which the derived condition differs; the count, the target and the events
    // are shared. The headquarters is never a breach here, even if it is listed.
    virtual bool IsBreach(const BuildingEntity& building) const {
        return building.Kind() != BuildingType::HQ && IsListed(building);
    }
    bool IsListed(const BuildingEntity& building) const {
        return std::ranges::count(buildingData, building.buildingType) > 0;
    }
    int32_t Count() override {
        // Yields 1 or 0, not the number of forbidden buildings: three of them still give 1.
        return std::ranges::any_of(Buildings(), [&](auto* one) { return IsBreach(*one); });
    }
};
CONTEXT_TRIGGER(ForbidSpecificBuildings)

// What others left behind doesn't count.
struct OnlyHaveSpecificBuildings : ForbidSpecificBuildings {
    bool IsBreach(const BuildingEntity& building) const override {
        // Turns the list round into the buildings that are allowed. With an empty list every
        // regular building is a breach, whereas in the base class none would be.
        return building.Kind() == BuildingType::Regular && !IsListed(building);
    }
};
CONTEXT_TRIGGER(OnlyHaveSpecificBuildings)

struct NumberOfBuildingsOfTier : GameCondition {
    int32_t desiredTier = 0, targetCount = 0;
    FIELDS(desiredTier, targetCount)

    NumberOfBuildingsOfTier()
        : GameCondition({GameplayEvent::WaveEnd, GameplayEvent::OnBuildingPlace, GameplayEvent::GameBegin}) {}
    int32_t Target() override { return targetCount; }
    int32_t Count() override {
        return CountBuildings([&](auto* one) {
            // The tier is that of the blueprint. A building for which none is found counts for no
            // tier.
            auto* blueprint = Database::Find<BlueprintData>(one->AssociatedBlueprintType);
            // Only the exact tier counts: for a desiredTier of 2, a building of tier 3 adds
            // nothing.
            return blueprint && blueprint->rarityIndex == desiredTier;
        });
    }
};
CONTEXT_TRIGGER(NumberOfBuildingsOfTier)

struct PlaceBuildings : GameCondition {
    BuildingId buildingData;
    int32_t target = 0;
    FIELDS(buildingData, target)

    PlaceBuildings()
        : GameCondition({GameplayEvent::GameBegin, GameplayEvent::OnBuildingPlace,
                         GameplayUnlockEvent::OnBuildingPlaced}) {}
    int32_t Target() override { return target; }
    int32_t Count() override {
        return CountBuildings([&](auto* one) { return one->IsDataType(buildingData); });
    }
};
CONTEXT_TRIGGER(PlaceBuildings)

struct PlaceBuildingsAtHeight : GameCondition {
    BuildingId buildingData;
    int32_t targetHeight = 0, targetCount = 0;  // above this height
    FIELDS(buildingData, targetHeight, targetCount)

    PlaceBuildingsAtHeight() : GameCondition({GameplayEvent::OnBuildingPlace, GameplayEvent::GameBegin}) {}
    int32_t Target() override { return targetCount; }
    int32_t Count() override {
        return CountBuildings([&](auto* one) {
            // The headquarters passes whatever its height, but still has to be of the wanted kind.
            // For the others the height itself isn't enough: with a targetHeight of 2, one at 2
            // fails and one at 3 passes.
            bool isHigh = one->Kind() == BuildingType::HQ || HeightOf(*one) > targetHeight;
            return one->IsDataType(buildingData) && isHigh;
        });
    }
};
CONTEXT_TRIGGER(PlaceBuildingsAtHeight)

// In one column or row of the board.
struct PlaceBuildingsInLane : GameCondition {
    BuildingId buildingData;
    int32_t target = 0;
    FIELDS(buildingData, target)

    PlaceBuildingsInLane()
        : GameCondition({GameplayEvent::GameBegin, GameplayEvent::OnBuildingPlace,
                         GameplayUnlockEvent::OnBuildingPlaced}) {}
    int32_t Count() override {
        std::map<int32_t, int32_t> columns, rows;
        int32_t longest = 0;
        for (BuildingEntity* building : Buildings()) {
            if (!building->IsDataType(buildingData)) continue;
            // Only the root tile counts, so a building that covers several columns still belongs
            // to one column and one row.
            GlobalizedTilePos root = building->GetRootStartTilePos();
            // A column or row met for the first time begins at 0, and the increment gives the new
            // count. Roots at (3,1), (3,4) and (5,4) bring column 3 and row 4 to 2 each, so
            // longest ends at 2.
            longest = std::max({longest, ++columns[root.X], ++rows[root.Y]});
        }
        // The result is 1 or 0, not the length of the lane: a longest of 2 with a target of 3
        // gives 0.
        return longest >= target;
    }
};
CONTEXT_TRIGGER(PlaceBuildingsInLane)

// The first option of the headquarters' last upgrade brings another one.
struct TankCount : GameCondition {
    int32_t targetCount = 0;
    FIELDS(targetCount)

    TankCount() : GameCondition({GameplayEvent::WaveEnd, GameplayEvent::GameBegin}) {}
    int32_t Target() override { return targetCount; }
    int32_t Count() override {
        const HQEntity* hq = EntityManager::Instance()->GetHQEntity();
        // Null as long as there is no headquarters, and then nothing is added below.
        const auto* option = hq ? hq->Option(2, 0) : nullptr;
        // The purchased option adds 1: two such buildings on the board and the option bought make
        // 3.
        return CountBuildings([](auto* one) { return one->IsDataType("F201"); }) +
               (option && option->IsPurchased());
    }
};
CONTEXT_TRIGGER(TankCount)

// Has once done more damage in a run than every other building.
struct TowerMostDamage : StateCondition {
    BuildingId buildingData;
    FIELDS(buildingData)

    TowerMostDamage() : StateCondition({GameplayUnlockEvent::OnWaveEnd}) {}
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        // Without buildings max_element would return the end of the set, which mustn't be
        // dereferenced.
        if (!Hears(message) || Buildings().empty()) return;
        auto damage = [](auto* one) { return one->liveStats->DamageDone.valueThisGame; };
        // Once true it stays true, even if another building leads at the end of a later wave. If
        // several have done equally much, the first in the set's order is taken.
        isHolding |= (*std::ranges::max_element(Buildings(), {}, damage))->IsDataType(buildingData);
    }
};
CONTEXT_TRIGGER(TowerMostDamage)

struct ExcludedUpgrade {
    int32_t Index = 0, AOrBAsInt = 0;  // the level, and 0 for option A, 1 for B
    FIELDS(Index, AOrBAsInt)
};

// The headquarters has none of these upgrades.
struct ExclusiveHQUpgradeTrack : StateCondition {
    std::vector<ExcludedUpgrade> excludedUpgrades;
    FIELDS(excludedUpgrades)

    ExclusiveHQUpgradeTrack()
        : StateCondition(
              {GameplayEvent::GameBegin, GameplayEvent::WaveEnd, GameplayUnlockEvent::OnExpeditionWin}) {
        // Holds from the start, since a purchase can only break it.
        isHolding = true;
    }
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        if (!Hears(message)) return;
        // A new run restores the condition. This must come before the loop, so that an excluded
        // upgrade already bought as the run begins breaks it again at once.
        isHolding |= message == GameplayEvent::GameBegin;
        const HQEntity* hq = EntityManager::Instance()->GetHQEntity();
        for (const ExcludedUpgrade& excluded : excludedUpgrades) {
            const auto* option = hq ? hq->Option(excluded.Index, excluded.AOrBAsInt) : nullptr;
            // A single excluded upgrade is enough. Nothing here sets it back to true before the
            // next GameBegin. A missing headquarters or option breaks nothing.
            if (option && option->IsPurchased()) isHolding = false;
        }
    }
};
CONTEXT_TRIGGER(ExclusiveHQUpgradeTrack)

}  // namespace keepfront
