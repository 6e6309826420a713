#pragma once

#include "framework/data/ManagedSubData.h"
#include "game/data/fighters/BuildingUpgradeItemData.h"
#include "game/data/fighters/WeaponSlotData.h"
#include "game/data/ids/EntityLabel.h"
#include "game/data/player/CurrencyData.h"
#include "game/data/player/UnlockableConditionData.h"

namespace keepfront {

class Texture;

// What becomes of shots that fly along a line of road tiles, where a building stands on one: they pass over
// it, hit its tile as well, or a beam ends at it for as long as it stands.
ENUM(LineOfFire, Over, Through, Wall)

// A tower, a headquarters, or what somebody left behind. All buildings of one kind share it.
class BuildingData : public ManagedSubData {
public:
    // Behind a building's id, it stands for the upgrades above the first level, which are unlocked apart.
    static constexpr std::string_view ADVANCE_UPGRADE_SUFFIX = "AdvUpg";

    LocalizedString buildingNameLocString, buildingDescriptionLocString;
    LocalizedString introductionLocString;  // the description without what `defaultUpgrade` says
    std::vector<ContentRef<BuildingData>> variantOfTowerTypes;  // what else it counts as
    std::vector<EntityLabel> labels;
    std::vector<std::string> buildingIcons;  // one for all, or one for each faction
    std::string templateAddress;             // else that of towers, neutral buildings or headquarters

    bool collideWithFoes = false;
    bool collideWithAircraft = false;  // only together with foes
    keepfront::LineOfFire lineOfFire = keepfront::LineOfFire::Over;
    int32_t hp = 0;
    float armor = 0;

    // The footprint in tiles. `tilePositions` says row by row which it covers; empty means all.
    int32_t sizeWidth = 1, sizeHeight = 1;
    Vector2 rotationPoint{};
    std::vector<bool> tilePositions;

    std::vector<RecurringTransactionData> recurringTransactions;
    std::vector<WeaponSlotData> weaponSlots;
    BuildingUpgradeData defaultUpgrade;  // what it can do from the start
    std::vector<BuildingUpgradeLevelData> upgrades;

    bool countsDamageOfUnits = false;  // what it sends out strikes in its name
    bool sellable = true;
    bool cancellable = true;               // until it stands for good
    bool isBlockedAfterPlacement = false;  // then nobody can select it

    LocalizedString unlockedMessageLocString;
    std::vector<UnlockableConditionData> gameplayUnlockConditions, advanceUpgradeUnlockConditions;

    FIELDS(buildingNameLocString, buildingDescriptionLocString, variantOfTowerTypes, labels, buildingIcons,
           templateAddress, collideWithFoes, collideWithAircraft, lineOfFire, hp, armor, sizeWidth,
           sizeHeight, rotationPoint, tilePositions, recurringTransactions, weaponSlots, defaultUpgrade,
           upgrades, countsDamageOfUnits, sellable, cancellable, isBlockedAfterPlacement,
           unlockedMessageLocString, gameplayUnlockConditions, advanceUpgradeUnlockConditions)

    static const BuildingData& ResourceLoadRegular(const std::string& id);
    static const BuildingData& ResourceLoadNeutral(const std::string& id) { return ResourceLoadRegular(id); }
    static const BuildingData& ResourceLoadHQ(const std::string& id) { return ResourceLoadRegular(id); }

    // The picture for a faction. The Training Company uses that of the first.
    std::string GetBuildingIcon(const std::string& factionType) const;

    // Which tiles it covers as one looks down on it, a pixel each, with a free one on every side.
    std::unique_ptr<Texture> GetBuildingShapeTexture() const;

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
