/*
 * Runs one cell of the board: its scene objects, the uncharted ground, the zone placed or shown
 * there, and the 25 tiles. Initialize comes first, since the other methods work on the grounds,
 * buildings and collider that it makes. A real placement destroys the uncharted ground, links and
 * rebuilds the zone, saves it if asked, tells the manager's listeners, and then makes the tiles. A
 * preview only hides the uncharted ground, so RemoveZonePreview can show it again.
 */
#include "game/board/ZoneBasement.h"

#include "engine/scene/World.h"
#include "framework/logging/LoggingExtensions.h"
#include "game/board/UnchartedZone.h"
#include "game/board/Zone.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/board/biome/Growth.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/board/places/CoordinateLabel.h"
#include "game/board/places/ZoneMatrixTools.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

void ZoneBasement::Initialize(Transform* parent) {
    // The manager initializes all cells again whenever the matrix grows, so a cell that has its
    // objects must stop here.
    if (basementLayer) return;
    name = fmt::format("ZoneBasement_{}_{}", CoordinateLabel(zonePos.X), CoordinateLabel(zonePos.Y));
    basementLayer = SceneObject::Create(name, parent);
    Transform& here = basementLayer->transform;
    here.SetPositionAndRotation({ZoneMatrixTools::ConvertMatrixCoordToWorldCoord(zonePos.X), 0,
                                 ZoneMatrixTools::ConvertMatrixCoordToWorldCoord(zonePos.Y)},
                                NoTurn);
    grounds = SceneObject::Create("Grounds", &here);
    buildings = SceneObject::Create("Buildings", &here);
    collider = ZoneFactory::Instance().InstantiateZoneCollider(here);
    collider->zoneBasement = this;
    unchartedZone = ZoneFactory::Instance().InstantiateUnchartedZone(grounds->transform);
    unchartedZone->Rebuild();
}

ZoneBasement::~ZoneBasement() { Destroy(basementLayer); }

// Sets the links between zone and cell and nothing else, so UnregisterZone can undo it. The
// uncharted ground and the tiles stay as they are.
void ZoneBasement::RegisterZone(Zone& placed) {
    zone = &placed;
    placed.basement = this;
    placed.GetTransform().SetParent(&grounds->transform, false);
}

void ZoneBasement::RegisterZone(Zone& placed, bool willSave, bool playAnimation) {
    // This is final: UnregisterZone does not bring the uncharted ground back. The null reference
    // makes the later checks skip it.
    if (unchartedZone) Destroy(&unchartedZone->GetObject());
    unchartedZone = nullptr;
    RegisterZone(placed);
    if (playAnimation) placed.RevealZone();
    placed.RebuildZone(false);
    placed.SetPreview(false);
    if (willSave) SaveZone();
    ZoneManager::Instance()->onZonePlaced(*this);
    InitializeTiles();
}

void ZoneBasement::SaveZone() const {
    if (zone->id.ToString().empty()) return LogError(*this, "Trying to save an zone with an empty ZoneId");
    ProgressSaveData& run = ProgressSaveComponent::Run();
    run.Zones.push_back({zone->id.ToString(), zone->Angle(), zonePos.ConvertToVector2()});
    // The id tells whether this is the zone that was dealt for the round. Its cell is then noted
    // as well, so that LastDealtZone can find the zone after the run is loaded.
    if (run.ZoneToPlace.ZoneId == run.Zones.back().ZoneId) {
        run.ZoneToPlace.NormalizedZonePos = zonePos.ConvertToVector2();
    }
}

// Needs a placed zone, and replaces any tiles left from before. The tiles fill the array row by
// row from the north-west: (-2, -2) has index 0, (0, 0) has 12 and (2, 2) has 24.
void ZoneBasement::InitializeTiles() {
    for (int32_t y = -2; y <= 2; y++) {
        for (int32_t x = -2; x <= 2; x++) {
            NormalizedTilePos here{x, y, zonePos};
            auto& tile = tiles[IndexOf(here)];
            int32_t height = zone->GetTileHeight(x, y);
            tile = std::make_unique<TileBasement>(here, height, buildings->transform,
                                                  zone->IsEntryPointHere(x, y));
            // Growing needs the tile's position on the whole board and its transform, so the tile
            // has to exist first.
            tile->SetProps(Grow(ZoneFactory::Instance().CurrentBiome(),
                                {tile->globalizedTilePos.X, tile->globalizedTilePos.Y}, height,
                                tile->Transform()));
        }
    }
}

// Needs a zone in the cell. The zone is not destroyed but moves below the anchor, or to no parent
// without one. Tiles that are kept can still be had from GetTileBasement, while GetAllTileBasement
// visits none until a zone is back.
void ZoneBasement::UnregisterZone(bool destroyTiles) {
    zone->basement = nullptr;
    SceneObject* anchor = ZoneManager::Instance()->anchor;
    zone->GetTransform().SetParent(anchor ? &anchor->transform : nullptr, false);
    zone = nullptr;
    if (destroyTiles) tiles = {};
}

void ZoneBasement::AddZonePreview(Zone& preview) {
    zonePreview = &preview;
    preview.basement = this;
    preview.RebuildZone(false);
    preview.SetPreview(true);
    preview.GetTransform().SetParent(&grounds->transform, false);
    // RemoveZonePreview switches the object off, and the same preview may come back here or to
    // another cell.
    preview.GetObject().SetActive(true);
    if (unchartedZone) unchartedZone->SetActive(false);
    ValidatePreviewPlacement();
}

void ZoneBasement::RemoveZonePreview() {
    // Without a zone in the cell, the preview goes back to the preview screen, hidden but alive.
    // With one, only the reference to it is dropped.
    if (zonePreview && !zone) {
        zonePreview->basement = nullptr;
        zonePreview->GetTransform().SetParent(&ZonePreviewScreen::Instance()->GetTransform(), false);
        zonePreview->GetObject().SetActive(false);
        if (unchartedZone) unchartedZone->SetActive(true);
    }
    zonePreview = nullptr;
}

bool ZoneBasement::isPreviewPlacementValid(bool& isDangerousForPathsFinding) const {
    // Set here because IsPlacementValid is not called when there is no preview, and callers may
    // pass a variable without a value.
    isDangerousForPathsFinding = false;
    return zonePreview && zonePreview->IsPlacementValid(isDangerousForPathsFinding);
}

void ZoneBasement::ValidatePreviewPlacement() const {
    bool isDangerous;
    if (zonePreview) zonePreview->SetPreviewColor(isPreviewPlacementValid(isDangerous));
}

void ZoneBasement::GetAllTileBasement(const std::function<void(TileBasement&)>& visit) const {
    if (!zone) return;
    for (const auto& tile : tiles) {
        // After a registration on trial the cell has a zone but perhaps no tiles yet, so entries
        // can be null.
        if (tile) visit(*tile);
    }
}

void ZoneBasement::EnableCollider(bool isValid) {
    collider->SetActive(true, isValid);
    // The uncharted ground gets false whether or not the zone in hand fits; DisableCollider gives
    // it true again.
    if (unchartedZone) unchartedZone->ToggleValidZone(false);
}

void ZoneBasement::DisableCollider() {
    collider->SetActive(false, false);
    if (unchartedZone) unchartedZone->ToggleValidZone(true);
}

void ZoneBasement::OnLeftClick() {
    ZoneManager::Instance()->onZoneBasementLeftClickCallback(*this);
    OnLeftClickCallback();
}

void ZoneBasement::OnRightClick() { ZoneManager::Instance()->onZoneBasementRightClickCallback(*this); }

}  // namespace keepfront
