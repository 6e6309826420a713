/*
 * Sets the parts of a card that depend on progress, number and availability. Parts that a card
 * lacks are skipped. ShowState stores the state that UnlockText reads, so it has to be called
 * first.
 */
#include "ui/toolkit/cards/EntityCard.h"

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
    // A single one needs no number: 1 is written but hidden, 2 is shown.
    Show(countGO ? countGO.Get() : &countLabel->GetObject(), count > 1);
}

void EntityCard::SetGrey(bool isGrey) {
    if (!icon) return;
    auto* tone = icon->Get<HueSaturationBrightnessAsUV2>();
    // The effect is added only when a card first turns grey; later calls reuse it and set it back
    // to 0.
    if (!tone && isGrey) tone = icon->GetObject().Add<HueSaturationBrightnessAsUV2>();
    if (tone) tone->SetSaturation(isGrey ? -1 : 0);
    float light = isGrey ? 0.5f : 1;
    icon->SetColor({light, light, light, 1});
}

std::string EntityCard::UnlockText(const std::vector<UnlockableConditionData>& conditions) const {
    bool isLocked = progressionState == ProgressionState::Locked && !conditions.empty();
    // Of several conditions only the first is told.
    return isLocked ? conditions.front().conditionDescriptionLocString.Text() : "";
}

}  // namespace keepfront
