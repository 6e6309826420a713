/*
 * Fills parts of the building panel from effect data. ActiveMods clears its container and makes
 * one ModUI for each applied source that wants to be shown; the ModUI takes its picture and
 * tooltip from that source. BasePowerUI works apart from them: it tells of the building's default
 * upgrade, or hides itself when that lacks effects, a title or a description.
 */
#include "ui/hud/panel/ActiveMods.h"

#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/player/SkillData.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(ModUI)
COMPONENT(ActiveMods)
COMPONENT(BasePowerUI)

void ModUI::Initialize(const IGameEffectParent& source) {
    const auto* skill = dynamic_cast<const SkillData*>(&source);
    const auto* upgrade = dynamic_cast<const BuildingUpgradeData*>(&source);
    // A source that is neither skill nor upgrade gets the medal of an empty effect list.
    const auto& medal = ContentPictures::Of(skill     ? skill->effects
                                            : upgrade ? upgrade->effects
                                                      : GameEffectList());
    iconImage->SetSprite(medal.Icon());
    plate->SetFaceColors(medal.light, medal.color);
    std::string code = source.GetGameEffectParentCode();
    codeField->GetObject().SetActive(!code.empty());
    codeField->SetText(code);
    // The neighbour from whom it comes may be gone when it is read.
    tooltipTrigger->getTooltipData =
        [told = TooltipData{.title = (code.empty() ? "" : code + " - ") + source.GetGameEffectParentTitle(),
                            .description = source.GetGameEffectParentDescription()}] { return told; };
}

static bool IsTold(const IGameEffectParent& source) {
    if (auto* skill = dynamic_cast<const SkillData*>(&source)) return skill->displayIconInBuildingView;
    auto* upgrade = dynamic_cast<const BuildingUpgradeData*>(&source);
    // Only skills and upgrades are asked for the flag; a source of another kind is always told.
    return !upgrade || upgrade->displayIconInBuildingView;
}

size_t ActiveMods::Fill(BuildingEntity& building) {
    // Children go at once and from the back; a delayed destruction would leave the count unchanged
    // and this loop without end.
    Transform& all = modContainer->GetTransform();
    while (all.ChildCount()) DestroyNow(&all.Children().back()->object);
    if (building.Kind() == BuildingType::Neutral) return 0;
    auto sources = building.GetCompleteListOfAppliedGameEffectSources();
    for (const IGameEffectParent* source : sources) {
        if (IsTold(*source)) item->Instantiate(&all)->Get<ModUI>()->Initialize(*source);
    }
    return sources.size();
}

// Most are called like the building, which the player has read already.
void BasePowerUI::Initialize(BuildingEntity& building) {
    const BuildingData& data = *building.data;
    const BuildingUpgradeData& power = data.defaultUpgrade;
    bool isTold =
        !power.effects.empty() && !power.titleLocString.IsEmpty() && !power.descriptionLocString.IsEmpty();
    GetObject().SetActive(isTold);
    if (!isTold) return;
    line->SetActive(!data.introductionLocString.Text().empty());
    iconImage->SetSprite(ContentPictures::Of(power.effects).Icon());
    titleText->SetKey(power.titleLocString.key);
    // The label's resolved text is compared, so its key must be set first.
    titleText->GetObject().SetActive(titleText->Text() != data.buildingNameLocString.Text());
    // Effects that can be put into words get a text made for this building as it stands; the
    // others fall back to the written description.
    if (EffectTexts::CanTell(power.effects)) {
        descriptionText->SetText(TodaysTexts::Power(building));
    } else {
        descriptionText->SetKey(power.descriptionLocString.key);
    }
}

}  // namespace keepfront
