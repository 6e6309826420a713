/*
 * Holds what the cards share: banners for the state of progress, the count, the grey look and the
 * texts about unlocking. ShowState stores the state that UnlockText later reads, so a card must
 * call it before its tooltip can tell what is missing.
 */
#include "ui/parts/cards/EntityCard.h"

#include "game/Services.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "ui/toolkit/effects/HueSaturationBrightnessAsUV2.h"

namespace keepfront {

static void Show(SceneObject* one, bool isSeen) {
    if (one) one->SetActive(isSeen);
}

void EntityCard::ShowState(ProgressionState state) {
    progressionState = state;
    Show(notSeenBanner, state == ProgressionState::Unknown);
    Show(lockedIcon, state == ProgressionState::Locked);
}

void EntityCard::ShowCount(int32_t count) {
    if (!countLabel) return;
    countLabel->SetText(std::to_string(count));
    // Hides the whole backing if the template has one, else just the label; counts of 0 and 1 stay
    // unseen.
    Show(countGO ? countGO.Get() : &countLabel->GetObject(), count > 1);
}

// The tone component is added at the first greying and then kept. A picture that has none and
// needs no grey is left alone, so a tint set elsewhere survives.
void ShowGrey(Picture& picture, bool isGrey, float light) {
    auto* tone = picture.Get<HueSaturationBrightnessAsUV2>();
    if (!tone && !isGrey) return;  // it never was
    if (!tone) tone = picture.GetObject().Add<HueSaturationBrightnessAsUV2>();
    tone->SetSaturation(isGrey ? -1 : 0);
    if (!isGrey) light = 1;
    picture.SetColor({light, light, light, 1});
}

std::string UnlockProgress(const std::string& id, const std::vector<UnlockableConditionData>& conditions) {
    std::string text;
    for (const UnlockableConditionData& condition : conditions) {
        if (!text.empty()) text += '\n';
        text += condition.conditionDescriptionLocString.Text();
        // Only lifetime conditions get figures, and difficulty levels get none; the description
        // alone must do for the rest.
        if (condition.checkCycle != UnlockableCheckCycle::LifeTime ||
            condition.unlockCondition == GameplayUnlockCondition::DifficultyLevel)
            continue;
        float value = 0;
        Services::UnlockablesService().GetConditionCurrentSavedValue(id, condition, value);
        // A single condition has its figures on a line below, as "(3/10)"; with several, they
        // follow on the same line, so that each condition keeps to one.
        text += fmt::format("{}<b>({:.0f}/{})</b>", conditions.size() > 1 ? ' ' : '\n', value,
                            condition.targetValue);
    }
    return text;
}

std::string EntityCard::UnlockText(const std::vector<UnlockableConditionData>& conditions) const {
    bool isLocked = progressionState == ProgressionState::Locked && !conditions.empty();
    return isLocked ? conditions.front().conditionDescriptionLocString.Text() : "";
}

}  // namespace keepfront
