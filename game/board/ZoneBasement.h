#pragma once

#include "engine/core/Event.h"
#include "game/board/TileBasement.h"
#include "game/board/places/NormalizedTilePos.h"

#include <array>

namespace keepfront {

class UnchartedZone;
class Zone;
class ZoneBasementCollider;

// A cell of the board: land that nobody has explored, or a zone with its tiles. Meanwhile it may show the
// zone that the player has in hand.
class ZoneBasement final : public Object {
public:
    explicit ZoneBasement(const NormalizedZonePos& zonePos) : zonePos(zonePos) {}
    ~ZoneBasement() override;

    const NormalizedZonePos zonePos;
    Ref<Zone> zone, zonePreview;
    Ref<ZoneBasementCollider> collider;
    Event<> OnLeftClickCallback;

    // Makes its objects, once. The cell is unexplored from then on.
    void Initialize(Transform* parent);

    void RegisterZone(Zone& placed, bool willSave, bool playAnimation);
    // On trial: neither shown nor told.
    void RegisterZone(Zone& placed);
    void UnregisterZone(bool destroyTiles);

    void AddZonePreview(Zone& preview);
    void RemoveZonePreview();
    // `isDangerousForPathsFinding`: every way of one of the headquarters' gates would go on in this zone.
    bool isPreviewPlacementValid(bool& isDangerousForPathsFinding) const;
    void ValidatePreviewPlacement() const;

    // Nothing before a zone is placed.
    TileBasement* GetTileBasement(const NormalizedTilePos& tile) const { return tiles[IndexOf(tile)].get(); }
    void GetAllTileBasement(const std::function<void(TileBasement&)>& visit) const;

    // Whether the player may choose the cell, and whether the zone in hand fits there.
    void EnableCollider(bool isValid);
    void DisableCollider();

    void OnLeftClick();
    void OnRightClick();

private:
    std::array<std::unique_ptr<TileBasement>, 25> tiles;
    Ref<UnchartedZone> unchartedZone;
    Ref<SceneObject> basementLayer, grounds, buildings;

    static size_t IndexOf(const NormalizedTilePos& tile) { return (tile.X + 2) + 5 * (tile.Y + 2); }
    void SaveZone() const;
    void InitializeTiles();
};

}  // namespace keepfront
