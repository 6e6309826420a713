/*
 * Fills one card for one unlocked thing. Initialize sets the label of the type, switches the
 * tooltip off and lets the type choose the Show method, which fills the fields from the data found
 * under the key. A Show method with more to tell switches the tooltip on again through Explain.
 * TextKey and ReasonOf are static and build texts without a card.
 */
#include "ui/screens/runend/UnlockCardUI.h"

#include "engine/core/Colors.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"
#include "ui/parts/tooltips/BuildingTooltip.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

COMPONENT(UnlockCardUI)

// Of a building, or of its advanced upgrades.
static const BuildingData& BuildingOf(const std::string& key) {
    // A key without the suffix stays whole: find gives npos, and substr then takes everything.
    // With the suffix, only the building's own key in front of it is left.
    return BuildingData::ResourceLoadRegular(key.substr(0, key.find(BuildingData::ADVANCE_UPGRADE_SUFFIX)));
}

std::string UnlockCardUI::TextKey(std::string_view kind, UnlockType type) {
    // Only the advanced upgrade has its name written here: kind "Type" gives
    // UI.FeatureUnlock_Type_AdvancedUpgrade.
    std::string_view name = type == UnlockType::BuildingAdvanceUpgrade ? "AdvancedUpgrade" : NameOf(type);
    return fmt::format("UI.FeatureUnlock_{}_{}", kind, name);
}

// Points into the loaded data, so the caller owns nothing. Null stands for types without
// conditions, such as a difficulty, and ReasonOf turns it into an empty text.
static const std::vector<UnlockableConditionData>* ConditionsOf(const FeatureUnlockViewData& feature) {
    switch (feature.type) {
        case UnlockType::Hero:
            return &HeroData::ResourceLoad(feature.key).gameplayUnlockConditions;
        case UnlockType::Doctrine:
            return &SkillData::ResourceLoad(feature.key).gameplayUnlockConditions;
        case UnlockType::Building:
        case UnlockType::NeutralBuilding:
            return &BuildingOf(feature.key).gameplayUnlockConditions;
        case UnlockType::BuildingAdvanceUpgrade:
            return &BuildingOf(feature.key).advanceUpgradeUnlockConditions;
        default:
            return nullptr;
    }
}

std::string UnlockCardUI::ReasonOf(const FeatureUnlockViewData& feature) {
    std::string reasons;
    if (const auto* conditions = ConditionsOf(feature)) {
        for (const UnlockableConditionData& one : *conditions)
            reasons += (reasons.empty() ? "" : " ") + one.conditionDescriptionLocString.Text();
    }
    return reasons;
}

void UnlockCardUI::Initialize(UnlockType type, const std::string& key) {
    typeLabel->SetKey(TextKey("Type", type));
    // Off first, so that a card whose type never calls Explain, such as endless mode, is left
    // without a tooltip.
    tooltipTrigger->SetActive(false);
    switch (type) {
        case UnlockType::Hero:
            return ShowHero(HeroData::ResourceLoad(key));
        case UnlockType::Doctrine:
            return ShowDoctrine(SkillData::ResourceLoad(key));
        case UnlockType::Difficulty:
            // The key of a difficulty is its value in digits; std::stoi throws if it finds no
            // number.
            return ShowDifficulty(std::stoi(key));
        case UnlockType::EndlessMode:
            return;
        case UnlockType::Building:
        case UnlockType::NeutralBuilding:
            return ShowBuilding(BuildingOf(key));
        case UnlockType::BuildingAdvanceUpgrade:
            // This has to come first: ShowUpgrades then puts the names of the upgrades in place of
            // the building's text.
            ShowBuilding(BuildingOf(key));
            return ShowUpgrades(BuildingOf(key));
    }
}

void UnlockCardUI::Explain(std::function<TooltipData()> tell) {
    tooltipTrigger->SetActive(true);
    tooltipTrigger->getTooltipData = std::move(tell);
}

void UnlockCardUI::ShowHero(const HeroData& hero) {
    const FactionData& faction = *hero.factionType;
    ground->SetFaceColors(faction.factionColor, *NamedColor("night"));
    mainField->SetKey(hero.heroNameLocString.key);
    mainImage->SetSprite(ContentPictures::Of(hero));
    secondaryField->SetKey(faction.factionNameLocString.key);
    secondaryImage->SetSprite(ContentPictures::Of(faction));
    std::string skills;
    for (const std::string& id : hero.startingSkills)
        skills += (skills.empty() ? "" : "\n") + SkillData::ResourceLoad(id).skillDescriptionLocString.Text();
    text->SetText(skills);
    // Holds a reference and runs later, so the hero's data must outlive the trigger.
    Explain([&hero] {
        return TooltipData{.skills = {hero.startingSkills.begin(), hero.startingSkills.end()}};
    });
}

// Designers may have something special to say.
static std::string MessageOf(const LocalizedString& unlockedMessage, const std::string& description) {
    return unlockedMessage.IsEmpty() ? description : unlockedMessage.Text();
}

void UnlockCardUI::ShowDoctrine(const SkillData& skill) {
    const std::string& description = skill.skillDescriptionLocString.Text();
    // Rarities count from 1 and the table from 0: a rarity of 2 asks for entry 1.
    const BlueprintRarityData& rarity =
        GlobalSettingsData::Instance().doctrineSettings.GetRarityData(skill.rarityIndex - 1);
    ground->SetLook(rarity.backgroundSprite);
    mainField->SetKey(skill.skillTitleLocString.key);
    text->SetText(MessageOf(skill.unlockedMessageLocString, description));
    const ContentPictures::Medal& look = ContentPictures::Of(skill);
    mainImage->SetSprite(look.Icon());
    medal->SetColors(look.light, look.color);
    strokes->SetSprite(rarity.raritySprite);
    strokes->SetCount(skill.rarityIndex, 3);
    codeField->GetObject().SetActive(skill.useCode);
    codeField->SetText(skill.Code());
    // Judged by the description even where a special message stands on the card. The function
    // takes its own copy of the text, as it runs after this method has returned.
    if (PropertyTexts::HasKeyword(description)) {
        Explain([description] {
            return TooltipData{.properties = PropertyTexts::GetKeywordDefinitions(description)};
        });
    }
}

void UnlockCardUI::ShowBuilding(const BuildingData& building) {
    mainField->SetKey(building.buildingNameLocString.key);
    mainImage->SetSprite(ContentPictures::Of(building));
    text->SetText(MessageOf(building.unlockedMessageLocString, TodaysTexts::Of(building)));
    footprint->Initialize(building);
    Explain([&building] {
        // Put together anew at each request. The title is emptied, since the card has the
        // building's name in its main field.
        TooltipData data = TooltipOf(building);
        data.title.clear();
        return data;
    });
}

// Those above the first level.
void UnlockCardUI::ShowUpgrades(const BuildingData& building) {
    std::string names;
    // Each level has two places for an upgrade, and either may be empty. With three levels, 1 and
    // 2 are read, which gives four names at most; with one level or none the text ends up empty.
    for (size_t level = 1; level < building.upgrades.size(); level++) {
        for (const auto* one : {&building.upgrades[level].upgradeA, &building.upgrades[level].upgradeB}) {
            if (*one) names += (names.empty() ? "" : ", ") + (*one)->GetGameEffectParentTitle();
        }
    }
    text->SetText(names);
}

void UnlockCardUI::ShowDifficulty(int32_t value) {
    // If no run has this value, the main field and the text keep what they had, but the level
    // below is still set.
    for (const auto& run : GlobalSettingsData::Instance().runDatas) {
        if (run->difficultyValue != value) continue;
        mainField->SetKey(run->titleLocString.key);
        // The path type's number serves as the number of paths: 1 takes the text for one path, 2
        // the text for several.
        auto paths = static_cast<int32_t>(run->zonePathType);
        text->SetText(
            Formatted(Texts::Find("UI.RunWaves"), {std::to_string(run->regularWaveCount)}) + "\n" +
            Formatted(Texts::Find(paths < 2 ? "UI.RunOnePath" : "UI.RunPaths"), {std::to_string(paths)}));
    }
    // Values count from 0 and levels from 1, so value 0 is shown as level 1 with one stroke.
    int32_t level = value + 1;
    secondaryField->SetKey("UI.FeatureUnlock_Type_DifficultyLevel", {std::to_string(level)});
    strokes->SetCount(level, level);
}

}  // namespace keepfront
