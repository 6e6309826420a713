#pragma once

#include "engine/core/Texts.h"
#include "framework/data/ManagedSubData.h"
#include "game/data/effects/GameEffectData.h"
#include "game/data/effects/IGameEffectParent.h"
#include "game/data/fighters/WeaponSlotData.h"

namespace keepfront {

// What a character does to itself or to others as long as it lives.
class CharacterUpgradeData : public IGameEffectParent {
public:
    GameEffectList effects;
    std::string iconSprite;
    LocalizedString title, description;
    FIELDS(effects, iconSprite, title, description)

    std::string GetGameEffectParentTitle() const override { return title.Text(); }
    std::string GetGameEffectParentDescription() const override { return description.Text(); }
    std::string GetGameEffectParentIcon() const override { return iconSprite; }
};

// A foe or an ally.
class CharacterData : public ManagedSubData {
public:
    std::string characterIcon;
    LocalizedString characterNameLocString, characterDescriptionLocString;
    LocalizedString characterHintLocString;  // what to do about it
    std::vector<EntityLabel> labels;
    float minimumDelayBetweenSameType = 0;  // seconds between two of them

    int32_t health = 0;
    int32_t shield = 0;
    float speed = 0;          // tiles a second
    float strongestBlow = 0;  // at the headquarters; 0: as the settings say

    bool isEnemy = false;
    bool isArmor = false;
    bool isDividing = false;  // into what `characterEffects` says
    bool isTunneler = false;  // only shown
    bool isAirCraft = false;
    bool isDirectToHQ = false;  // not tile by tile
    bool isAntiPinned = false;
    bool isCamouflage = false;

    // Takes a path of its own instead of its swarm's next one.
    bool isCustomSpawnPath = false;
    CharacterSpawnPositionType characterSpawnPositionType = CharacterSpawnPositionType::SamePosition;

    // Starts on the way: skips this share of its path, but not the last tiles before the HQ.
    bool skipsTiles = false;
    float unskippablePathMinimum = 6;
    float pathSkipPercentageLowerBound = 0, pathSkipPercentageUpperBound = 0;

    std::string deathSoundId;  // foes have one by their tier

    CharacterUpgradeData defaultUpgrade;
    std::vector<WeaponSlotData> weaponSlots;
    std::vector<CharacterEffectData> characterEffects;

    FIELDS(characterIcon, characterNameLocString, characterDescriptionLocString, characterHintLocString,
           labels, minimumDelayBetweenSameType, health, shield, speed, strongestBlow, isEnemy, isArmor,
           isDividing, isTunneler, isAirCraft, isDirectToHQ, isAntiPinned, isCamouflage, isCustomSpawnPath,
           characterSpawnPositionType, skipsTiles, unskippablePathMinimum, pathSkipPercentageLowerBound,
           pathSkipPercentageUpperBound, deathSoundId, defaultUpgrade, weaponSlots, characterEffects)

    static const CharacterData& ResourceLoadEnemy(const std::string& id);
    static const CharacterData& ResourceLoadAlly(const std::string& id) { return ResourceLoadEnemy(id); }

    static void DataValidation(const CharacterData& data);  // logs what lacks
    // One that is only shown.
    static std::unique_ptr<CharacterData> NewCharacterDataForUI(std::string icon, LocalizedString name,
                                                                LocalizedString description,
                                                                std::vector<WeaponSlotData> weaponSlots);

    // Whether it grows with the number of battlefronts.
    bool HasPackTactics() const;

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
