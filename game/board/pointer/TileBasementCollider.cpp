/*
 * Connects a tile's collider to the board: clicks and hovers go to the board's events together
 * with the tile, as long as the component is active and has one. It also decides whether a pointer
 * on the ground means the building there.
 */
#include "game/board/pointer/TileBasementCollider.h"

#include "game/board/ZoneManager.h"
#include "game/entities/GameEntity.h"

namespace keepfront {

COMPONENT(TileBasementCollider)

void TileBasementCollider::OnStart() {
    ZoneManager& board = *ZoneManager::Instance();
    RelayTo(clickableCollider->OnLeftClick, board.onTileBasementLeftClickCallback);
    RelayTo(clickableCollider->OnRightClick, board.onTileBasementRightClickCallback);
    RelayTo(clickableCollider->OnHoverIn, board.onTileBasementHoverInCallback);
    RelayTo(clickableCollider->OnHoverOut, board.onTileBasementHoverOutCallback);
    // Comes after the relays because RelayTo clears the event's listeners first. It needs no tile,
    // only the active flag.
    clickableCollider->OnLeftClick.Add(this, [this] {
        if (isActive) ZoneManager::Instance()->onClickEmptiness();
    });
    clickableCollider->findMeant = [this](const Vector3& place) { return FindBuilding(place); };
}

// The ground at the foot of a building belongs to it, unless the building itself leaves the pointer to the
// ground.
ClickableCollider* TileBasementCollider::FindBuilding(const Vector3& place) const {
    if (!tileBasement) return nullptr;
    const GameEntity* entity = tileBasement->entity ? tileBasement->entity : tileBasement->entityPreview;
    auto* building = entity ? entity->GetObject().GetInChildren<ClickableCollider>() : nullptr;
    // The building's own collider is asked too: if it names somebody else for this place, the
    // ground keeps the pointer.
    return building && &building->Meant(place) == building ? building : nullptr;
}

void TileBasementCollider::RelayTo(Event<>& from, Event<TileBasement&>& to) {
    from.RemoveAll();
    from.Add(this, [this, &to] {
        // Checked when the event comes, so the tile may be set or changed after OnStart.
        if (isActive && tileBasement) to(*tileBasement);
    });
}

}  // namespace keepfront
