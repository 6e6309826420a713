/*
 * Hands clicks and hovering from clickableCollider to the board's callbacks, with the building as
 * argument. Clicks go through RelayTo, which asks CanBeReached at the moment of the click, so a
 * change of isActive or isInteractable counts at once. While a building is being placed, findMeant
 * gives the pointer the collider of the nearest covered tile instead.
 */
#include "game/entities/buildings/BuildingEntityCollider.h"

#include "game/board/ZoneManager.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/board/pointer/TileBasementCollider.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

COMPONENT(BuildingEntityCollider)

void BuildingEntityCollider::OnWake() {
    ZoneManager& board = *ZoneManager::Instance();
    board.onBuildingPlacementPhaseBegin.Add(this, [this](BuildingEntity&) { standsForTiles = true; });
    board.onBuildingPlacementPhaseEnd.Add(this, [this](BuildingEntity&) { standsForTiles = false; });
    // The preview itself does not answer for tiles, even while it is being placed.
    clickableCollider->findMeant = [this](const Vector3& place) {
        return standsForTiles && !buildingEntity->IsBuildingPreview ? FindTile(place) : nullptr;
    };
    board.onZonePlacementPhaseBegin.Add(this, [this] {
        isActive = false;
        // Tells the end of the hover now, since the pointer may still rest on the building when
        // the phase begins.
        TellPointedAt(false);
    });
    board.onZonePlacementPhaseEnd.Add(this, [this] { isActive = true; });

    RelayTo(clickableCollider->OnLeftClick, std::ref(board.onBuildingLeftClickCallback));
    RelayTo(clickableCollider->OnRightClick, std::ref(board.onBuildingRightClickCallback));
    RelayTo(clickableCollider->OnDown, std::ref(board.onBuildingDownCallback));
    clickableCollider->OnHoverIn.Add(this, [this] {
        // During a zone phase the board hears nothing of the hover, yet SetHovered and the cursor
        // still answer it.
        TellPointedAt(CanBeReached());
        buildingEntity->SetHovered(true);
        if (buildingEntity->isInteractable)
            MouseCursorManager::Instance()->SetCursor(isActive ? CursorType::Setting : CursorType::Block);
    });
    clickableCollider->OnHoverOut.Add(this, [this] {
        TellPointedAt(false);
        buildingEntity->SetHovered(false);
        MouseCursorManager::Instance()->SetCursor(CursorType::Default);
    });
}

ClickableCollider* BuildingEntityCollider::FindTile(const Vector3& place) const {
    const std::vector<TileBasement*>& tiles = buildingEntity->tileBasements;
    // Measured on the ground, without height. A building that covers no tiles gives nullptr.
    auto nearest = std::ranges::min_element(tiles, {}, [&](const TileBasement* tile) {
        Vector3 middle = tile->Transform().Position();
        return std::hypot(middle.x - place.x, middle.z - place.z);
    });
    return nearest == tiles.end() ? nullptr : (*nearest)->collider->clickableCollider.Get();
}

void BuildingEntityCollider::RelayTo(Event<>& from, std::function<void(BuildingEntity&)> to) {
    from.Add(this, [this, to = std::move(to)] {
        if (CanBeReached()) to(*buildingEntity);
    });
}

bool BuildingEntityCollider::CanBeReached() const { return isActive && buildingEntity->isInteractable; }

// Whoever hears that the pointer has come hears also that it has left.
void BuildingEntityCollider::TellPointedAt(bool isPointed) {
    // A repeated report changes nothing, so a hover already ended by a zone phase is not ended
    // twice.
    if (std::exchange(isPointedAt, isPointed) == isPointed) return;
    ZoneManager& board = *ZoneManager::Instance();
    (isPointed ? board.onBuildingHoverInCallback : board.onBuildingHoverOutCallback)(*buildingEntity);
}

}  // namespace keepfront
