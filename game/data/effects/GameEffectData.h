#pragma once

// What designers write of a game effect: what it does, to whom, when, how often and how strongly. The rules
// turn a definition into live effects, and each target answers for itself whether it is meant.

#include "engine/core/Fields.h"
#include "framework/util/Ranges.h"
#include "game/data/ContentRef.h"
#include "game/data/effects/GameEffectType.h"
#include "game/data/effects/IGameEffectParent.h"
#include "game/data/ids/BundleRewardType.h"
#include "game/data/ids/CurrencyType.h"
#include "game/data/ids/EntityLabel.h"
#include "game/data/ids/TargetingPriority.h"
#include "game/data/signals/GameplayMessages.h"

#include <limits>
#include <memory>
#include <string>
#include <vector>

namespace keepfront {

class BlueprintData;
class BuildingData;
class BulletData;
class BundleData;
class CharacterData;
class SkillData;
class WeaponData;

ENUM(GameEffectTarget, Self, Player, HQ, AllCharacters, AllBuildings, ChildOfAnotherBuilding)
ENUM(GameEffectFilterType, BulletsType, WeaponsType, CharactersType, TowersType, GameEntityName, HQ,
     Elevation, TargetingPriority, Neutral, ActiveNeutral)

// One trait by which targets are let in or kept out.
struct GameEffectFilters {
    GameEffectFilterType filterType = GameEffectFilterType::BulletsType;
    ContentRef<BulletData> bulletsType;
    ContentRef<WeaponData> weaponsType;
    ContentRef<CharacterData> charactersType;
    ContentRef<BuildingData> towersType;
    int32_t elevation = 0;
    std::vector<TargetingPriority> targetingPriorities;
    int32_t selfId = 0;  // of one entity; known only in play
    FIELDS(filterType, bulletsType, weaponsType, charactersType, towersType, elevation, targetingPriorities)
};

// Whom an event must concern to trigger an effect.
struct GameEffectEventFilterData {
    GameEffectTarget target = GameEffectTarget::Self;
    std::vector<EntityLabel> targetByLabels;
    std::vector<GameEffectFilters> includeFilters, excludeFilters;
    FIELDS(target, targetByLabels, includeFilters, excludeFilters)
};

// The event that ends an effect.
struct ExpirationEffectData {
    GameplayEvent gameplayEventTarget = GameplayEvent::OnDemand;
    bool dontRecordAsExpiredInTheSave = false;
    FIELDS(gameplayEventTarget, dontRecordAsExpiredInTheSave)
};

struct BlueprintEffectData {
    ContentRef<BlueprintData> blueprintType;
    bool areBlueprintsInHandVisible = true;
    FIELDS(blueprintType, areBlueprintsInHandVisible)
};

ENUM(ScaleType, None, ByElevation, ByBuildingEntity, ByWave, ByExitPoint, ByIntensity, ByBlueprintOwned,
     ByDistinctPathFromHQ, ByDifficultyValue)
// What a count outside the valid range becomes: below it, and above it.
ENUM(InvalidScaleRangeType, ZeroOrMax, MinOrMax, MinOrZero, Max, Min, Zero)
ENUM(DistanceType, None, TilePos, ZonePos)

// How many times an effect applies: as often as something is counted.
struct ScaleEffectData {
    ScaleType scaleType = ScaleType::None;
    int32_t offset = 0;
    CorvaneRangeInt validScaleRange{0, std::numeric_limits<int32_t>::max()};
    InvalidScaleRangeType invalidScaleRangeType = InvalidScaleRangeType::ZeroOrMax;
    DistanceType distanceType = DistanceType::None;
    RangeFloat distanceRange;
    std::vector<GameEffectFilters> includeFilters;     // what is counted
    std::vector<BlueprintEffectData> blueprintsOwned;  // for ByBlueprintOwned
    FIELDS(scaleType, offset, validScaleRange, invalidScaleRangeType, distanceType, distanceRange,
           includeFilters, blueprintsOwned)

    int32_t GetValidScaleValue(int32_t count) const;
    int32_t GetInvalidValueUnderMin() const;
    int32_t GetInvalidValueOverMax() const;
    std::vector<std::string> GetBlueprintTypesOwned() const;
};

ENUM(EquationType, FixValue, Incremental)
ENUM(ModificationType, percentage, raw)

// By how much an effect changes its value.
struct MathEffectData {
    // Incremental: it changes the health from which all other percentages are reckoned.
    EquationType equationType = EquationType::FixValue;
    ModificationType modificationType = ModificationType::percentage;
    float value = 0;
    FIELDS(equationType, modificationType, value)
};

struct WeaponEffectData {
    bool isDetection = false, isAntiAir = false, isArmorBreak = false;
    bool allWeaponSlots = true;
    int32_t weaponSlotId = 0;
    bool enable = false;
    ContentRef<WeaponData> weaponType;
    std::vector<TargetingPriority> targetingPriorities;
    FIELDS(isDetection, isAntiAir, isArmorBreak, allWeaponSlots, weaponSlotId, enable, weaponType,
           targetingPriorities)

    // Whether it does nothing but give a building one more weapon, or take one.
    bool IsWeaponAddition() const { return IsWeaponSwitch() && enable; }
    bool IsWeaponRemoval() const { return IsWeaponSwitch() && !enable; }

private:
    bool IsWeaponSwitch() const {
        return weaponType.empty() && targetingPriorities.empty() && !allWeaponSlots;
    }
};

ENUM(CharacterSpawnType, None, ByEvent)
ENUM(CharacterSpawnPositionType, SamePosition, RangeOnSamePath, RangeOnRandomPath, RangeOnLongestPath,
     RangeOnShortestPath, RangeOnShortestPathWithFoes, RangeOnLongPath)

// Characters that come into play, or how one behaves.
struct CharacterEffectData {
    bool isCamouflage = false;
    ContentRef<CharacterData> characterType;
    CharacterSpawnType characterSpawnType = CharacterSpawnType::None;  // a note of the designers
    CharacterSpawnPositionType characterSpawnPositionType = CharacterSpawnPositionType::SamePosition;
    RangeFloat positionRange;  // in percent of the path, counted back from its end
    int32_t population = 0;
    RangeFloat delayBetweenEachSpawn{0.01f, 0.1f};  // in seconds
    FIELDS(isCamouflage, characterType, characterSpawnType, characterSpawnPositionType, positionRange,
           population, delayBetweenEachSpawn)
};

struct BuildingEffectData {
    ContentRef<BuildingData> towerType;
    bool isInteractable = true, areUpgradesVisible = true, areUpgradesInteractable = true;
    FIELDS(towerType, isInteractable, areUpgradesVisible, areUpgradesInteractable)
};

struct BundleEffectData {
    BundleRewardType rewardType = BundleRewardType::Supply;
    FIELDS(rewardType)
};

struct DoctrineEffectData {
    std::vector<ContentRef<SkillData>> doctrines;
    bool isRevertable = false;
    FIELDS(doctrines, isRevertable)
};

struct GameEffectData;
using GameEffectList = std::vector<std::shared_ptr<GameEffectData>>;

// One effect as it is written. Live effects, and copies of whoever carries it, share it; nobody changes it.
struct GameEffectData {
    std::string name;      // unique among the effects of whoever carries it: saves know an effect by it
    std::string notation;  // the line in which designers wrote it, if it was one

    GameEffectType gameEffectType = GameEffectType::Armor;
    GameEffectTarget gameEffectTarget = GameEffectTarget::Self;
    std::vector<EntityLabel> gameEffectTargetByLabels;              // a target carries them all,
    std::vector<GameEffectFilters> includeFilters, excludeFilters;  // matches one of these, and none of those
    std::vector<CurrencyType> costCurrencyTypes;  // and of upgrades, those that are paid so; none: all

    GameplayEvent gameplayEventTarget = GameplayEvent::OnDemand;
    std::vector<GameEffectEventFilterData> gameplayEventFilters;  // the first counts
    int32_t eventCountTrigger = 1;                                // on every n-th event
    float customDelayInSeconds = 0;
    bool customDelayInRealTime = false;
    bool dontRevertValueWhenRemoved = false;

    // Sections. Where one suffices, the first counts.
    std::vector<ExpirationEffectData> expirations;
    std::vector<ScaleEffectData> scaleEffects;
    std::vector<MathEffectData> mathEffects;
    std::vector<WeaponEffectData> weaponEffects;
    std::vector<CharacterEffectData> characterEffects;
    std::vector<BuildingEffectData> buildingEffects;
    std::vector<BlueprintEffectData> blueprintEffects;
    GameEffectList externalGameEffects;                        // handed on to other targets
    std::vector<ContentRef<BundleData>> specialRewardEffects;  // packs of reward cards
    std::vector<BundleEffectData> reinforcementItemsRarityWeightEffects;
    std::vector<DoctrineEffectData> doctrineEffects;
    std::shared_ptr<GameEffectParent> parent;  // describes it, if somebody says so

    FIELDS(name, gameEffectType, gameEffectTarget, gameEffectTargetByLabels, includeFilters, excludeFilters,
           costCurrencyTypes, gameplayEventTarget, gameplayEventFilters, eventCountTrigger,
           customDelayInSeconds, customDelayInRealTime, dontRevertValueWhenRemoved, expirations, scaleEffects,
           mathEffects, weaponEffects, characterEffects, buildingEffects, blueprintEffects,
           externalGameEffects, specialRewardEffects, reinforcementItemsRarityWeightEffects, doctrineEffects,
           parent)

    std::string ParentTitle() const { return parent ? parent->GetGameEffectParentTitle() : ""; }
    std::string ParentDescription() const { return parent ? parent->GetGameEffectParentDescription() : ""; }

    // Whoever asks for one of these needs it: a missing one is reported.
    const MathEffectData* MathEffect() const;  // and changes nothing
    const CharacterEffectData* CharacterEffect() const;
    const BuildingEffectData* BuildingEffect() const;
    const BlueprintEffectData* BlueprintEffect() const;
    const DoctrineEffectData* DoctrineEffect() const;

    // Sets it to what is said for this weapon slot. What is said once is meant for every slot.
    void SetWeaponFlag(bool& flag, bool WeaponEffectData::*value, int32_t slotId) const;

    // These may be missing.
    const ExpirationEffectData* Expiration() const { return expirations.empty() ? nullptr : &expirations[0]; }
    const ScaleEffectData* ScaleEffect() const { return scaleEffects.empty() ? nullptr : &scaleEffects[0]; }
    bool IsScaleEffect() const { return !scaleEffects.empty(); }
    bool IsMathEffect() const { return !mathEffects.empty(); }
    bool IsCharacterEffect() const { return !characterEffects.empty(); }
};

// Designers write most effects in one line: "all: dmg+5%".
void ReadJson(const JsonReader& from, GameEffectData& effect);
void WriteJson(const GameEffectData& effect, Json& to);

// What consists of little else than effects may be written as their list.
template <class T>
concept BundleOfEffects = Described<T> && std::is_same_v<decltype(T::effects), GameEffectList>;

template <BundleOfEffects T>
void ReadJson(const JsonReader& from, T& bundle) {
    from.IsList() ? Read(from, bundle.effects) : ReadFields(from, FieldsOf<T>(), &bundle);
}
template <BundleOfEffects T>
void WriteJson(const T& bundle, Json& to) {
    WriteFields(bundle, to);
}

}  // namespace keepfront
