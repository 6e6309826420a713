#include "game/entities/buildings/BuildingEntityCollider.h"

#include "game/board/ZoneManager.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

COMPONENT(BuildingEntityCollider)

void BuildingEntityCollider::OnWake() {
    ZoneManager& board = *ZoneManager::Instance();
    board.onBuildingPlacementPhaseBegin.Add(this, [this](BuildingEntity&) {
        isOutOfTheWay = true;
        GetObject().SetActive(false);
    });
    board.onBuildingPlacementPhaseEnd.Add(this, [this](BuildingEntity&) {
        isOutOfTheWay = false;
        GetObject().SetActive(!buildingEntity->data->isBlockedAfterPlacement);
    });
    board.onZonePlacementPhaseBegin.Add(this, [this] { isActive = false; });
    board.onZonePlacementPhaseEnd.Add(this, [this] { isActive = true; });

    RelayTo(clickableCollider->OnLeftClick, std::ref(board.onBuildingLeftClickCallback));
    RelayTo(clickableCollider->OnRightClick, std::ref(board.onBuildingRightClickCallback));
    RelayTo(clickableCollider->OnDown, std::ref(board.onBuildingDownCallback));
    RelayTo(clickableCollider->OnHoverIn, std::ref(board.onBuildingHoverInCallback));
    RelayTo(clickableCollider->OnHoverOut, std::ref(board.onBuildingHoverOutCallback));
    clickableCollider->OnHoverIn.Add(this, [this] {
        buildingEntity->SetHovered(true);
        if (buildingEntity->isInteractable)
            MouseCursorManager::Instance()->SetCursor(isActive ? CursorType::Setting : CursorType::Block);
    });
    clickableCollider->OnHoverOut.Add(this, [this] {
        buildingEntity->SetHovered(false);
        MouseCursorManager::Instance()->SetCursor(CursorType::Default);
    });
}

// A building that has just risen becomes clickable, though the next one is being placed already.
void BuildingEntityCollider::OnEnable() {
    if (isOutOfTheWay && !buildingEntity->IsBuildingPreview) Start(StepAside());
}

Routine BuildingEntityCollider::StepAside() {
    co_await NextFrame{};
    if (isOutOfTheWay) GetObject().SetActive(false);
}

void BuildingEntityCollider::RelayTo(Event<>& from, std::function<void(BuildingEntity&)> to) {
    from.Add(this, [this, to = std::move(to)] {
        if (isActive && buildingEntity->isInteractable) to(*buildingEntity);
    });
}

}  // namespace keepfront
