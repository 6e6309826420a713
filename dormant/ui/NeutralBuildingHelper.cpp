/*
 * Listens to the board's hover events for as long as the box is enabled. Both handlers are empty,
 * so hovering changes nothing here.
 */
#include "dormant/ui/NeutralBuildingHelper.h"

#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/board/ZoneManager.h"

namespace keepfront {

COMPONENT(NeutralBuildingHelper)

void NeutralBuildingHelper::OnEnable() {
    ZoneManager& board = *ZoneManager::Instance();
    board.onBuildingHoverInCallback.Add(this, [this](BuildingEntity& one) { OnBuildingHoverIn(one); });
    board.onBuildingHoverOutCallback.Add(this, [this](BuildingEntity& one) { OnBuildingHoverOut(one); });
}

void NeutralBuildingHelper::OnDisable() {
    ZoneManager* board = ZoneManager::Instance();
    // The board may be gone before this box, and then there is nothing to unsubscribe from.
    if (!board) return;
    board->onBuildingHoverInCallback.RemoveAll(this);
    board->onBuildingHoverOutCallback.RemoveAll(this);
}

}  // namespace keepfront
