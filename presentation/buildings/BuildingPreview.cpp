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
            one->tint = isPreview && !isValid ? previewColorInvalid : Color();
        if (!isPreview) return;
        isRefused = !isValid;
        MouseCursorManager::Instance()->SetCursor(isValid ? CursorType::Default : CursorType::Block);
        if (buildingEntity->rootTileBasement) Cover();
    });
}

void BuildingPreview::OnDestroy() {
    ShowProps(true);
    if (isRefused && !MouseCursorManager::IsInstanceNull())
        MouseCursorManager::Instance()->SetCursor(CursorType::Default);
}

void BuildingPreview::Cover() {
    ShowProps(true);
    covered.clear();
    ZoneManager& board = *ZoneManager::Instance();
    for (const GlobalizedTilePos& pos : buildingEntity->GetFootprint().Tiles()) {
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
