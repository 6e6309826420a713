/*
 * Turns the foldout image and shows or hides the group from one flag, which a click flips and
 * OnStart applies as it was stored.
 */
#include "ui/screens/books/CodexFoldoutUI.h"

#include "ui/parts/tooltips/TooltipView.h"

namespace keepfront {

COMPONENT(CodexFoldoutUI)

void CodexFoldoutUI::OnStart() {
    ShowState();
    button->onClick.Add(this, [this] { Interact(); });
}

void CodexFoldoutUI::Interact() {
    isOpened = !isOpened;
    ShowState();
    TooltipView::OnHideTooltip()();
}

void CodexFoldoutUI::ShowState() {
    foldoutImage->transform.SetLocalRotation(Euler(0, 0, isOpened ? -90 : 0));
    objectToActivate->SetActive(isOpened);
}

}  // namespace keepfront
