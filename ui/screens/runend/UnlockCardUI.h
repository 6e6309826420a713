#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "game/meta/unlockables/FeatureUnlockViewData.h"
#include "ui/parts/cards/BuildingUI.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

class HeroData;
class SkillData;

// One thing that has unlocked, as a card. Its template has the parts that there are for things of its kind.
class UnlockCardUI : public UiBehaviour {
public:
    Ref<Plate> ground;
    Ref<Medal> medal;
    Ref<Label> typeLabel, mainField, secondaryField, codeField;
    Ref<Label> text;  // what it does
    Ref<Picture> mainImage, secondaryImage;
    Ref<Strokes> strokes;  // rarity or difficulty
    Ref<BuildingFootprintIcon> footprint;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(ground, medal, typeLabel, mainField, secondaryField, codeField, text, mainImage, secondaryImage,
           strokes, footprint, tooltipTrigger)

    void Initialize(UnlockType type, const std::string& key);

    // The key of a text that there is for each type: "Title" or "Type".
    static std::string TextKey(std::string_view kind, UnlockType type);
    // What the player has done for it; empty where nothing is said.
    static std::string ReasonOf(const FeatureUnlockViewData& feature);

private:
    void ShowHero(const HeroData& hero);
    void ShowDoctrine(const SkillData& skill);
    void ShowBuilding(const BuildingData& building);
    void ShowUpgrades(const BuildingData& building);
    void ShowDifficulty(int32_t value);
    void Explain(std::function<TooltipData()> tell);
};

}  // namespace keepfront
