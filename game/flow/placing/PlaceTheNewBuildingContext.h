#pragma once

#include "framework/messaging/MessageRelay.h"
#include "game/board/TileBasement.h"
#include "game/flow/GameContext.h"
#include "game/flow/placing/PlaceBuildingContextData.h"

namespace keepfront {

// The player puts one building on the board. A copy of it shows where it would stand: he drags it from tile
// to tile, turns it and confirms.
class PlaceTheNewBuildingContext final : public GameContext<PlaceBuildingContextData>,
                                         public std::enable_shared_from_this<PlaceTheNewBuildingContext>,
                                         public IMessageObserver {
public:
    PlaceTheNewBuildingContext(PlaceBuildingContextData data, Callback onComplete);

    bool IsPlacementPending() const { return isPlacementPending; }
    bool IsBuildingBeingDragged() const { return isBuildingBeingDragged; }

    Routine ExecuteCode() override;  // until it is cancelled, also by whoever has paid
    void CancelContext();

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    bool isBuildingBeingDragged = false, isPlacementPending = false;
    bool isPlaceChosen = false;  // by the player: where the copy first shows up, a tap doesn't build it
    Ref<TileBasement> currentBasement;  // that carries the copy
    Ref<TileBasement> pointed;          // by the player: a large building covers others, too
    std::optional<Vector2> hold;        // from there to the middle of its ground, while he drags it
    RoutineHandle dropping, leaving;

    BuildingEntity* Preview() const { return TypedDataIn ? TypedDataIn->BuildingPreview.Get() : nullptr; }
    bool IsPreviewHere() const;

    void Bind();
    void Unbind();

    void Show(TileBasement& tile);  // the copy
    void ShowWaiting(TileBasement& tile);
    TileBasement& PointAt(TileBasement& tile);  // answers where it would stand
    Routine OnTileBasementHoverOut(Ref<TileBasement> tile);
    void OnWorldRaycastHit(const Vector3& position);
    void StartDragging();
    Routine CheckForDropBuilding();

    void RotateToRight();
    bool Confirm();  // where the copy is; false when the building can't stand there
    void PlaceTheBuilding();

    // Large ones may lie in several ways over the tile that is meant. Of those that fit, the one with its
    // middle nearest to a place.
    TileBasement& FindGround(TileBasement& meant, const Vector2& middle) const;
    // The next tile to what the player looks at where he would see the building stand. If there is none, one
    // out of sight, or any free one, or nothing.
    TileBasement* FindClosestTile(const GlobalizedTilePos& from) const;
    // Where one that fires along a line meets the most foes, turned so. Nothing for all others.
    TileBasement* FindBusiestLine(const GlobalizedTilePos& from) const;
};

}  // namespace keepfront
