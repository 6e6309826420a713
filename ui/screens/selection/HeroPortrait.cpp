/*
 * Shows one hero as a portrait with lock, tooltip and past successes, and in a group also lets the
 * player choose him. The longer Initialize adds the toggle's listener and then does the work of
 * the shorter one. Choosing repaints the plate, calls the owner's function and at last clears the
 * hero's new mark in the saved data.
 */
#include "ui/screens/selection/HeroPortrait.h"

#include "engine/core/Colors.h"
#include "game/Services.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "ui/parts/cards/EntityCard.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(HeroPortrait)

static HeroSavedData* SavedDataOf(const HeroData& hero) {
    // Null when nothing is saved for this hero; both callers check for it.
    return Services::SettingsDataService().SettingsSaveData().HeroSavedDataList.Find(hero.name);
}

void HeroPortrait::Initialize(const keepfront::HeroData& hero) {
    heroData = &hero;
    portraitImage->SetSprite(ContentPictures::FaceOf(hero));
    bool isLocked = !Services::UnlockablesService().IsHeroUnlocked(hero.name);
    ShowGrey(*portraitImage, isLocked);
    lockGO->SetActive(isLocked);
    // Without skills to tell or a lock to explain, the tooltip would hold nothing but the name, so
    // it stays off.
    tooltipTrigger->SetActive(showHeroSkills || isLocked);
    // Skills and texts are read when the tooltip is asked for, but the lock is the one found now.
    // After an unlock the portrait needs Initialize again.
    tooltipTrigger->getTooltipData = [this, isLocked] {
        TooltipData data{.title = heroData->heroNameLocString.Text()};
        if (showHeroSkills) data.skills = {heroData->startingSkills.begin(), heroData->startingSkills.end()};
        if (isLocked) data.unlockText = UnlockProgress(heroData->name, heroData->gameplayUnlockConditions);
        return data;
    };
    ShowMerits(isLocked);
}

void HeroPortrait::Initialize(const keepfront::HeroData& hero, ToggleGroup& group,
                              std::function<void(const keepfront::HeroData&)> callback) {
    onChosen = std::move(callback);
    styledToggle->SetGroup(&group);
    styledToggle->onValueChanged.Add(this, [this](bool isOn) { OnValueChanged(isOn); });
    Initialize(hero);
}

void HeroPortrait::OnValueChanged(bool isOn) {
    plate->SetRing(isOn ? *NamedColor("lamp") : Color{1, 1, 1, 0});
    if (isOn) {
        Color faction = heroData->factionType->factionColor;
        plate->SetFaceColors({faction.r * 1.3f, faction.g * 1.3f, faction.b * 1.3f, 1}, faction);
    } else {
        plate->SetFaceColors({0, 0, 0, 0}, {0, 0, 0, 0});
    }
    // Switching off only repaints; the owner hears of the portrait that is switched on.
    if (!isOn) return;
    onChosen(*heroData);
    HeroSavedData* saved = SavedDataOf(*heroData);
    // Saves just once for a hero, as later choices find the mark already cleared.
    if (!saved || !saved->IsNew) return;
    saved->IsNew = false;  // from the next time on: the first of a faction is chosen before it opens
    Services::SettingsDataService().Save();
}

// The highest difficulty that was won with him, and the challenges taken on there.
void HeroPortrait::ShowMerits(bool isLocked) {
    const HeroSavedData* saved = SavedDataOf(*heroData);
    int32_t level = saved ? saved->MaxLevelAchieved : 0, score = saved ? saved->MaxExpertScore : 0;
    // Level 4 with no score is shown, and so is level 6 with a score of 8. Level 6 with no score
    // is hidden, and level 0 always is.
    levelAchieved->SetActive(level > 0 && (score > 0 || level != EXPERT_DIFF_LEVEL));
    levelStrokes->SetCount(level, level);
    bool hasScore = level > 0 && score > 0;
    expertIconGO->SetActive(hasScore);
    expertScore->GetObject().SetActive(hasScore);
    expertScore->SetText(std::to_string(score));
    newHero->SetActive(saved && saved->IsNew && !isLocked);
}

}  // namespace keepfront
