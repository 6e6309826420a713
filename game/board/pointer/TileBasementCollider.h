/*
 * Joins a tile's collider to the board's tile events, for as long as it is active and has a tile.
 */
#pragma once

#include "game/board/TileBasement.h"
#include "game/board/pointer/ClickableCollider.h"

namespace keepfront {

// Passes the player's pointer on to a tile.
class TileBasementCollider : public Component {
public:
    Ref<ClickableCollider> clickableCollider;
    FIELDS(clickableCollider)

    Ref<TileBasement> tileBasement;
    void SetActive(bool active) { isActive = active; }

protected:
    void OnStart() override;

private:
    // While false, clicks and hovers are dropped, but the collider still answers who is meant.
    bool isActive = true;

    // Null where the ground itself is meant.
    ClickableCollider* FindBuilding(const Vector3& place) const;
    void RelayTo(Event<>& from, Event<TileBasement&>& to);
};

}  // namespace keepfront
