#pragma once

#include "framework/data/ManagedSubData.h"
#include "game/data/effects/GameEffectData.h"
#include "game/data/effects/IGameEffectParent.h"
#include "game/data/player/UnlockableConditionData.h"

namespace keepfront {

class FactionData;

ENUM(SkillType, Regular, Negative, Help, Cheat, Ftue)
ENUM(BundleRestrictionType, ByTowersTypePlaced, ByFactionType, ByOwnedSkillType)
ENUM(BuildingDoctrineType, A, B, C)

// What must hold before a doctrine is offered.
struct BundleRestrictionData {
    BundleRestrictionType restrictionType = BundleRestrictionType::ByTowersTypePlaced;
    bool reverseCondition = false;
    ContentRef<SkillData> skillType;
    ContentRef<FactionData> factionType;
    ContentRef<BuildingData> towerType;
    FIELDS(restrictionType, reverseCondition, skillType, factionType, towerType)

    bool IsMatching() const;
};

// The tower to which a doctrine belongs.
struct BuildingDoctrineData {
    ContentRef<BuildingData> towersType;
    int32_t level = 0;
    BuildingDoctrineType type = BuildingDoctrineType::A;
    FIELDS(towersType, level, type)

    std::string GetName() const { return towersType + std::string(NameOf(type)); }
};

// A doctrine, or any other bundle of effects that a run may own.
class SkillData : public ManagedSubData, public IGameEffectParent {
public:
    SkillType skillType = SkillType::Regular;
    int32_t copyAllowed = 1;  // in one run
    GameEffectList effects;
    int32_t rarityIndex = 0;  // from 1
    bool availableInBundles = true;
    int32_t expertCost = 0;  // points as a challenge
    std::vector<BundleRestrictionData> bundleRestrictionsAnd, bundleRestrictionsOr;
    LocalizedString skillTitleLocString, skillDescriptionLocString;
    std::vector<BuildingDoctrineData> buildingDoctrineDatas;  // the first counts
    bool useCode = false;
    bool displayIconInBuildingView = true;
    std::string sprite, spriteMask;
    Gradient color;
    LocalizedString unlockedMessageLocString;
    std::vector<UnlockableConditionData> gameplayUnlockConditions;
    FIELDS(skillType, copyAllowed, effects, rarityIndex, availableInBundles, expertCost,
           bundleRestrictionsAnd, bundleRestrictionsOr, skillTitleLocString, skillDescriptionLocString,
           buildingDoctrineDatas, useCode, displayIconInBuildingView, sprite, spriteMask, color,
           unlockedMessageLocString, gameplayUnlockConditions)

    static const SkillData& ResourceLoad(const std::string& id) { return Database::Get<SkillData>(id); }

    bool IsBuildingDoctrine() const { return !buildingDoctrineDatas.empty(); }

    // Whether it may be offered now.
    bool IsAvailable() const { return IsAvailableOr() && IsAvailableAnd(); }
    bool IsAvailableOr() const;
    bool IsAvailableAnd() const;

    // A short name by which players can speak of a doctrine: D1_05 is R15.
    std::string Code() const;

    std::string GetGameEffectParentTitle() const override { return skillTitleLocString.Text(); }
    std::string GetGameEffectParentDescription() const override { return skillDescriptionLocString.Text(); }
    std::string GetGameEffectParentIcon() const override { return sprite; }
    std::string GetGameEffectParentCode() const override { return Code(); }
    Gradient GetGameEffectParentGradient() const override { return color; }

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
