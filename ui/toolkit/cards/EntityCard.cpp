#include "ui/toolkit/cards/EntityCard.h"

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
    countLabel->GetObject().SetActive(count > 1);
}

void EntityCard::SetGrey(bool isGrey) {
    float light = isGrey ? 0.45f : 1;
    if (icon) icon->SetColor({light, light, light, 1});
}

std::string EntityCard::UnlockText(const std::vector<UnlockableConditionData>& conditions) const {
    bool isLocked = progressionState == ProgressionState::Locked && !conditions.empty();
    return isLocked ? conditions.front().conditionDescriptionLocString.Text() : "";
}

}  // namespace keepfront
