/*
 * Passes clicks on a cell to its ZoneBasement and hovers to the board, and shows by one of two
 * looks whether the zone in hand fits. SetActive chooses the look and switches the box that the
 * pointer can hit. OnHoverIn and OnHoverOut then hide or show that look, and fit the box to the
 * zone in hand or back to the bare cell.
 */
#include "game/board/pointer/ZoneBasementCollider.h"

#include "framework/audio/AudioManager.h"
#include "game/board/ZoneManager.h"
#include "game/board/inhand/ZonePreview.h"
#include "game/board/places/GroundPlan.h"

namespace keepfront {

COMPONENT(ZoneBasementCollider)

void ZoneBasementCollider::OnStart() {
    clickableCollider->OnLeftClick.RemoveAll();
    clickableCollider->OnLeftClick.Add(this, [this] {
        if (!isActive || !zoneBasement) return;
        PlaySound(audioEvent);
        zoneBasement->OnLeftClick();
    });
    clickableCollider->OnRightClick.RemoveAll();
    clickableCollider->OnRightClick.Add(this, [this] {
        if (isActive && zoneBasement) zoneBasement->OnRightClick();
    });
    ZoneManager& board = *ZoneManager::Instance();
    // Hovers are passed on even while the cell is inactive; clicks are not.
    clickableCollider->OnHoverIn.Add(this, [&] {
        if (zoneBasement) board.onZoneBasementHoverInCallback(*zoneBasement);
    });
    clickableCollider->OnHoverOut.Add(this, [&] {
        if (zoneBasement) board.onZoneBasementHoverOutCallback(*zoneBasement);
    });
}

void ZoneBasementCollider::SetActive(bool active, bool isValid) {
    isActive = active;
    clickableVisual = isValid ? validGO : invalidGO;
    validGO->SetActive(isValid);
    invalidGO->SetActive(!isValid);
    clickableCollider->GetObject().SetActive(active);
    // An active cell where the zone does not fit keeps its look but has no box, so IsOpen is
    // false.
    collider->SetEnabled(isValid);
}

// The zone in hand is picked where it is seen: it floats above its cell.
void ZoneBasementCollider::CoverZone(const Zone* zone) {
    int32_t highest = -1;
    for (int32_t tile = 0; zone && tile < 25; tile++)
        highest = std::max(highest, zone->GetTileHeight(tile % 5 - 2, tile / 5 - 2));
    float floating = zone && zone->zonePreview ? zone->zonePreview->height : 0;
    // Without a zone, Surface(-1) is 0, which leaves a box 0.2 thick round height 0. A highest
    // tile of 3 gives thickness 1: floating at 0.5, the box is centred at 1 and is 1.2 high.
    float thickness = GroundPlan::Surface(highest);
    collider->center.y = floating + thickness / 2;
    collider->size.y = thickness + 0.2f;
}

void ZoneBasementCollider::OnHoverIn() {
    CoverZone(zoneBasement->zonePreview);
    if (onZoneInPlaceOn) onZoneInPlaceOn->Raise();
    if (clickableVisual) clickableVisual->SetActive(false);
}

void ZoneBasementCollider::OnHoverOut() {
    CoverZone(nullptr);
    if (onZoneInPlaceOff) onZoneInPlaceOff->Raise();
    if (clickableVisual) clickableVisual->SetActive(true);
}

}  // namespace keepfront
