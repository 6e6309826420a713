/*
 * Follows the entity's preview state: tints the model, sets the pointer, hides the props on the
 * tiles beneath and shows the placing ground. What it changed outside the building is undone in
 * OnDestroy.
 */
#include "presentation/buildings/BuildingPreview.h"

#include "engine/render/MeshRenderer.h"
#include "game/board/ZoneManager.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(BuildingPreview)

void BuildingPreview::OnWake() {
    buildingEntity->OnUpdateVisualsState.Add(this, [this](bool isPreview, bool isValid) {
        for (MeshRenderer* one : GetObject().GetAllInChildren<MeshRenderer>(true))
            one->tint = !isPreview ? Color() : isValid ? previewColorValid : previewColorInvalid;
        if (!isPreview) return;
        // Remembers that the pointer was left on Block, so that OnDestroy resets it only then.
        isRefused = !isValid;
        MouseCursorManager::Instance()->SetCursor(isValid ? CursorType::Default : CursorType::Block);
        if (buildingEntity->rootTileBasement) Cover();
        ShowGround();
    });
}

// Unless it hangs on the pointer beside the board.
void BuildingPreview::ShowGround() {
    const TileBasement* tile = buildingEntity->rootTileBasement;
    // Only when the root tile names this very building as its preview.
    if (tile && tile->entityPreview == buildingEntity) {
        if (!ground) ground = &PlacingGround::Make();
        ground->ShowUnder(*buildingEntity);
    } else if (ground) {
        ground->Hide();
    }
}

void BuildingPreview::OnDestroy() {
    ShowProps(true);
    if (ground) Destroy(&ground->GetObject());
    if (!isRefused || MouseCursorManager::IsInstanceNull()) return;
    if (auto* pointer = MouseCursorManager::Instance()) pointer->SetCursor(CursorType::Default);
}

void BuildingPreview::Cover() {
    // The props of the last position come back before the list is replaced; afterwards nobody
    // would know which tiles to restore.
    ShowProps(true);
    covered.clear();
    ZoneManager& board = *ZoneManager::Instance();
    for (const GlobalizedTilePos& pos : buildingEntity->GetFootprint().Tiles()) {
        // A footprint may reach over the edge of the board, where there is no tile to fetch.
        if (board.IsInsideMatrix(pos)) covered.emplace_back(board.GetTileBasementByGlobalizedTilePos(pos));
    }
    ShowProps(false);
}

void BuildingPreview::ShowProps(bool shown) {
    for (const Ref<TileBasement>& tile : covered) {
        if (tile) tile->ShowProps(shown);
    }
}

}  // namespace keepfront
