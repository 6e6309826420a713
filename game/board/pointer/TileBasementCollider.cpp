#include "game/board/pointer/TileBasementCollider.h"

#include "game/board/ZoneManager.h"

namespace keepfront {

COMPONENT(TileBasementCollider)

void TileBasementCollider::OnStart() {
    ZoneManager& board = *ZoneManager::Instance();
    RelayTo(clickableCollider->OnLeftClick, board.onTileBasementLeftClickCallback);
    RelayTo(clickableCollider->OnRightClick, board.onTileBasementRightClickCallback);
    RelayTo(clickableCollider->OnHoverIn, board.onTileBasementHoverInCallback);
    RelayTo(clickableCollider->OnHoverOut, board.onTileBasementHoverOutCallback);
    clickableCollider->OnLeftClick.Add(this, [this] {
        if (isActive) ZoneManager::Instance()->onClickEmptiness();
    });
}

void TileBasementCollider::RelayTo(Event<>& from, Event<TileBasement&>& to) {
    from.RemoveAll();
    from.Add(this, [this, &to] {
        if (isActive && tileBasement) to(*tileBasement);
    });
}

}  // namespace keepfront
