/*
 * Writes a group's title with its known and total counts, and folds the group's container away or
 * open.
 */
#include "ui/parts/cards/GroupUI.h"

#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(GroupUI)

float GroupUI::InitializeHeader(int32_t knownCount, int32_t count) {
    titleLabel->SetText(fmt::format("{} <size=70%><color=#ACB5BB>[{}/{}]</color></size>",
                                    titleLocString.Text(), knownCount, count));
    // The float factor comes first to avoid integer division: 1 of 3 gives 33.3, not 0. An empty
    // group counts as 0 percent.
    float percentage = count > 0 ? 100.0f * knownCount / count : 0;
    if (progressLabel) progressLabel->SetKey("Effects.percent", {fmt::format("{:.0f}", percentage)});
    if (useFoldoutBehaviour) Fold(false);
    return percentage;
}

void GroupUI::Fold(bool isOpen) {
    shown = isOpen;
    container->GetObject().SetActive(isOpen);
    if (foldoutImage) foldoutImage->transform.SetLocalRotation(Euler(0, 0, isOpen ? -90 : 0));
}

}  // namespace keepfront
