#pragma once

#include "engine/physics/Collider.h"
#include "framework/messaging/GameEvent.h"
#include "game/board/ZoneBasement.h"
#include "game/board/pointer/ClickableCollider.h"

namespace keepfront {

class Zone;

// Passes the player's pointer on to a cell, and shows whether the zone in hand fits there.
class ZoneBasementCollider : public Component {
public:
    Ref<ClickableCollider> clickableCollider;
    Ref<BoxCollider> collider;
    Ref<SceneObject> validGO, invalidGO;               // the looks of the cell
    Ref<GameEvent> onZoneInPlaceOn, onZoneInPlaceOff;  // the zone in hand lies here, or was taken away
    std::string audioEvent = "UI_ZoneClickSound2";     // when it is touched
    FIELDS(clickableCollider, collider, validGO, invalidGO, onZoneInPlaceOn, onZoneInPlaceOff, audioEvent)

    Ref<ZoneBasement> zoneBasement;

    bool IsActive() const { return isActive; }
    bool IsOpen() const { return isActive && collider->IsEnabled(); }  // the zone in hand could lie here
    void SetActive(bool active, bool isValid);

    // Told by whoever shows the zone in hand: under it the cell needs no look of its own.
    void OnHoverIn();
    void OnHoverOut();

protected:
    void OnStart() override;

private:
    bool isActive = false;
    Ref<SceneObject> clickableVisual;  // one of the two looks

    void CoverZone(const Zone* zone);
};

}  // namespace keepfront
