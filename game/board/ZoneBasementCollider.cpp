/*
 * Hands clicks on a cell to its ZoneBasement while the cell is open to choice, and marks whether
 * the zone in hand fits there. The mark gives way while the pointer is over the cell.
 */
#include "game/board/ZoneBasementCollider.h"

#include "game/board/ZoneManager.h"

namespace keepfront {

COMPONENT(ZoneBasementCollider)

void ZoneBasementCollider::OnStart() {
    // Clearing first keeps a click from being handled twice if other listeners were there or
    // OnStart runs again.
    clickableCollider->OnLeftClick.RemoveAll();
    clickableCollider->OnLeftClick.Add(this, [this] {
        if (isActive && zoneBasement) zoneBasement->OnLeftClick();
    });
    clickableCollider->OnRightClick.RemoveAll();
    clickableCollider->OnRightClick.Add(this, [this] {
        if (isActive && zoneBasement) zoneBasement->OnRightClick();
    });
}

void ZoneBasementCollider::SetActive(bool active, bool isValid) {
    isActive = active;
    // Remembered so that hovering hides and restores the mark that applies now, not the other one.
    clickableVisual = isValid ? validGO : invalidGO;
    validGO->SetActive(isValid);
    invalidGO->SetActive(!isValid);
    clickableCollider->GetObject().SetActive(active);
    collider->SetEnabled(isValid);
}

void ZoneBasementCollider::OnHoverIn() {
    if (onZoneInPlaceOn) onZoneInPlaceOn->Raise();
    if (clickableVisual) clickableVisual->SetActive(false);
}

void ZoneBasementCollider::OnHoverOut() {
    if (onZoneInPlaceOff) onZoneInPlaceOff->Raise();
    if (clickableVisual) clickableVisual->SetActive(true);
}

}  // namespace keepfront
