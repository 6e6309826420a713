/*
 * Lets the player find a place for one building, turn it, and confirm or give up. Bind connects
 * board, pointer and messages to a preview copy, which Show moves from tile to tile, while the
 * real building waits until Confirm succeeds. A tapped card gets a proposed tile from
 * FindBusiestLine or FindClosestTile; a drag ends in CheckForDropBuilding, which decides whether
 * the copy waits, is confirmed or is given up. The searches try tiles by changing the copy's
 * rootTileBasement, so they must leave it at a meaningful tile.
 */
#include "game/flow/placing/PlaceTheNewBuildingContext.h"

#include "engine/core/PlayersTime.h"
#include "engine/input/Input.h"
#include "framework/audio/AudioManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/board/pointer/WorldCollider.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunReports.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/signals/UnlockableServiceEvents.h"
#include "game/entities/Specimen.h"
#include "game/entities/buildings/PlaceRefusal.h"
#include "game/entities/weapons/StraightLineWeapon.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/placing/PlacesInSight.h"
#include "game/flow/run/RoundPhases.h"

namespace keepfront {

using enum GameplayMobileEvent;

static GlobalizedTilePos Middle() { return WorldCollider::GetCameraMiddlePosition(); }

// Looking for a place must not make the board grow.
static TileBasement* TileAt(const GlobalizedTilePos& pos) {
    return Zones().IsInsideMatrix(pos) ? Zones().GetTileBasementByGlobalizedTilePos(pos) : nullptr;
}

// The player's first building of all opens, and he reads what upgrades are, as soon as his hands are free.
static Routine DisplayBuildingViewOnPlacingForTheFirstTime(Ref<BuildingEntity> building) {
    auto isFree = [] {
        return Views::IsOpen(ViewId::SendWaveView) &&
               !Services::GamePlayContextService().IsPlaceBuildingActive();
    };
    co_await RealSeconds(0.25f);
    while (building && !isFree()) co_await NextFrame{};
    // Asked again after the wait: the building may be gone, or a second one placed meanwhile may
    // have started its own routine and been first to show the lesson.
    if (!building || Save().OnBoardingUpgrade) co_return;
    Save().OnBoardingUpgrade = true;
    Saves().Save();
    MessageRelay::Dispatch(UnlockableServiceEvents::SaveData);
    Zones().onBuildingLeftClickCallback(*building);
    co_await RealSeconds(0.1f);
    Views::Open(ViewId::OnBoardingView, OnBoardingViewData{.type = OnBoardingMessagetype::Upgrades});
}

PlaceTheNewBuildingContext::PlaceTheNewBuildingContext(PlaceBuildingContextData data, Callback onComplete)
    : GameContext(std::move(data), std::move(onComplete)) {
    Preview()->IsBuildingPreview = true;
    Preview()->MakeCollidersBigger();
}

// currentBasement keeps its value when the copy is lifted off the tile, so the tile itself is
// asked whether it still holds it.
bool PlaceTheNewBuildingContext::IsPreviewHere() const {
    return Preview() && currentBasement && currentBasement->entityPreview == Preview();
}

// -- its course ------------------------------------------------------------------------------------

void PlaceTheNewBuildingContext::Bind() {
    Zones().onBuildingPlacementPhaseBegin(*Preview());
    Zones().EnableAllAvailableTileBasement(0);
    Zones().onBuildingDownCallback.Add(this, [this](auto& building) {
        if (&building == Preview()) StartDragging();
    });
    Zones().onTileBasementLeftClickCallback.Add(this, [this](TileBasement& tile) {
        if (isBuildingBeingDragged) return;
        // Only a sound: the click still counts, because PointAt may find valid ground that covers
        // this tile from another root.
        if (tile.entity) PlaySound("UI_Refused");
        hold.reset();
        ShowWaiting(PointAt(tile));
        // The player has picked this place himself, so a tap on the copy may now confirm it.
        isPlaceChosen = true;
    });
    Zones().onTileBasementHoverInCallback.Add(this, [this](TileBasement& tile) {
        // Coming to another tile calls off the pending removal that leaving the last one started.
        leaving.Stop();
        if (isBuildingBeingDragged && !RunningGame::Get().isPointerOverUI()) Show(PointAt(tile));
    });
    Zones().onTileBasementHoverOutCallback.Add(this, [this](TileBasement& tile) {
        leaving.Stop();
        leaving = Routines::Start(OnTileBasementHoverOut(&tile));
    });
    if (auto* ground = WorldCollider::Instance())
        ground->OnRaycastHit.Add(this, [this](const Vector3& position) { OnWorldRaycastHit(position); });
    MessageRelay::Register<GameplayMobileEvent>(this);
}

void PlaceTheNewBuildingContext::Unbind() {
    dropping.Stop();
    leaving.Stop();
    Zones().onBuildingDownCallback.RemoveAll(this);
    Zones().onTileBasementLeftClickCallback.RemoveAll(this);
    Zones().onTileBasementHoverInCallback.RemoveAll(this);
    Zones().onTileBasementHoverOutCallback.RemoveAll(this);
    if (auto* ground = WorldCollider::Instance()) ground->OnRaycastHit.RemoveAll(this);
    MessageRelay::UnregisterFromAll(this);
}

Routine PlaceTheNewBuildingContext::ExecuteCode() {
    Bind();
    FtueManager::DispatchFtueEvent(FtueEvent::OnBuildingSelected);
    Signal<StartBuildingPlacement>::Send(TypedDataIn->Dragging);
    if (TypedDataIn->Dragging) {
        StartDragging();
    } else {
        co_await FrameEnd{};
        // Only a building with a straight-line weapon can get a tile from the first search;
        // FindClosestTile serves the others, and those whose lines meet no foe. It finds nothing
        // only if every tile it looks at is taken, and then the placement is cancelled.
        TileBasement* tile = FindBusiestLine(Middle());
        if (!tile) tile = FindClosestTile(Middle());
        if (tile) {
            if (!PlacesInSight::Has(*Preview()))
                Signal<OnZonePreviewShown>::Send(tile->Transform().Position(), true);
            // The proposal doesn't set isPlaceChosen, so the first tap on the copy accepts the
            // place and a later one confirms it.
            ShowWaiting(*tile);
        } else {
            PlaySound("UI_Refused");
            MessageRelay::Dispatch(CancelBuildingPlacement);
        }
    }
    // This loop has no end of its own; the routine runs until the context is ended from outside.
    while (true) {
        co_await FrameEnd{};
        if (Input::MousePressed(1) && !RunningGame::Get().isPointerOverUI()) RotateToRight();
    }
}

void PlaceTheNewBuildingContext::CancelContext() {
    Unbind();
    if (!TypedDataIn) return;
    // Emptied before any signal goes out, so a second cancel finds nothing to destroy. After a
    // successful placement BuildingPlaced has already cleared both, which is why stopping the
    // context then leaves the new building standing.
    auto [preview, building, dragging] = std::exchange(*TypedDataIn, {});
    if (currentBasement) currentBasement->RemoveEntityPreview();
    if (isBuildingBeingDragged) Signal<OnBuildingPlacementCameraLock>::Send(false);
    // It takes the building by reference, so it must come before the building is destroyed.
    if (building) Zones().onBuildingPlacementPhaseEnd(*building);
    if (building) Destroy(&building->GetObject());
    if (preview) Destroy(&preview->GetObject());
}

void PlaceTheNewBuildingContext::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    // CancelBuildingPlacement isn't handled here: BlueprintHand hears it and has
    // GamePlayContextService stop the placement.
    if (message == OnZoneRotate) RotateToRight();
    if (message == OnBuildingConfirm) Confirm();
}

// -- the copy in the player's hand --------------------------------------------------------------------

void PlaceTheNewBuildingContext::Show(TileBasement& tile) {
    if (currentBasement) currentBasement->RemoveEntityPreview();
    BuildingEntity* preview = Preview();
    if (!preview) return;
    // OnWorldRaycastHit may have left the copy at a free position, so that offset is cleared
    // before the tile takes it.
    preview->GetTransform().SetLocalPosition(Vector3(0));
    tile.AddEntityPreview(*preview);
    // Whoever wants it to be grabbed again must switch this back on afterwards, as ShowWaiting
    // does.
    preview->SetClickable(false);
    Specimen::ShowReach(*preview);
    currentBasement = &tile;
    Signal<OnZoneCanBePlacedChange>::Send(preview->ValidatePlacement(), &tile);
    Signal<OnBuildingDragPlacementChange>::Send(&tile);
}

// There it can be taken by the hand again.
void PlaceTheNewBuildingContext::ShowWaiting(TileBasement& tile) {
    Show(tile);
    if (BuildingEntity* preview = Preview()) preview->SetClickable(true);
}

static Vector2 MiddleOf(const TileBasement& tile) {
    return {tile.globalizedTilePos.X, tile.globalizedTilePos.Y};
}
// A single tile has the same start and end. From (3, 4) to (4, 4) the middle is (3.5, 4), so
// halves must be kept.
static Vector2 MiddleOf(const Footprint& ground) {
    return Vector2(ground.start.X + ground.end.X, ground.start.Y + ground.end.Y) / 2.0f;
}

// He keeps hold of it where he has taken it.
TileBasement& PlaceTheNewBuildingContext::PointAt(TileBasement& tile) {
    // The offset from the pointed tile to the building's middle is measured once and kept until
    // reset. Taken at (3, 4), a building over (3, 4) and (4, 4) has the offset (0.5, 0); pointing
    // at (7, 4) then asks for the middle (7.5, 4), so it is held at the same end.
    if (!hold) {
        const bool isTaken = IsPreviewHere() && Preview()->GetFootprint().Covers(tile.globalizedTilePos);
        hold =
            isTaken ? MiddleOf(Preview()->GetFootprint()) - MiddleOf(tile) : PlacesInSight::PointerOn(tile);
    }
    pointed = &tile;
    return FindGround(tile, MiddleOf(tile) + *hold);
}

// Unless the pointer comes to another tile, it has left the board.
Routine PlaceTheNewBuildingContext::OnTileBasementHoverOut(Ref<TileBasement> tile) {
    co_await NextFrame{};
    co_await NextFrame{};
    // Two frames have passed without a new tile stopping this. If the tile left isn't the last one
    // pointed at, the pointer has moved on and the copy stays.
    if (!isBuildingBeingDragged || tile != pointed || !IsPreviewHere()) co_return;
    currentBasement->RemoveEntityPreview();
    Preview()->OnUpdateVisualsState(true, false);
}

void PlaceTheNewBuildingContext::OnWorldRaycastHit(const Vector3& position) {
    BuildingEntity* preview = Preview();
    if (!preview || !isBuildingBeingDragged) return;
    // Over bare ground the copy follows the pointer freely and can't be placed. currentBasement
    // isn't cleared, so IsPreviewHere must be asked before relying on it.
    if (currentBasement) currentBasement->RemoveEntityPreview();
    preview->GetTransform().SetPosition(position);
    preview->OnUpdateVisualsState(true, false);
    preview->EnableWeaponsRangeDisplay(false, false);
    Signal<OnZoneCanBePlacedChange>::Send(false, nullptr);
}

void PlaceTheNewBuildingContext::StartDragging() {
    Preview()->SetClickable(false);
    isBuildingBeingDragged = true;
    // The next tile pointed at measures anew where the copy was taken.
    hold.reset();
    Signal<OnBuildingPlacementCameraLock>::Send(true);
    dropping.Stop();
    // The handle is kept before the routine runs, so Unbind can stop it at any time.
    dropping = Routines::Prepare(CheckForDropBuilding());
    Routines::Run(RoutineHandle(dropping));
}

// Dropped on a free tile, or where it was, the copy waits there to be confirmed. Anywhere else the player
// gives up; the last message may end this context. Who only taps it means the place where it stands. A press
// that is broken off leaves it there.
Routine PlaceTheNewBuildingContext::CheckForDropBuilding() {
    constexpr float TapTime = 0.2f;
    // Null for a drag straight from a card, which therefore never counts as a tap.
    const Ref<TileBasement> before = IsPreviewHere() ? currentBasement : nullptr;  // or from a card
    float held = 0;
    do {
        co_await NextFrame{};
        held += PlayersDelta();
    } while (Input::MouseHeld(0) || !Input::Touches().empty());
    // Asked while he still drags it. He may be back in the hand before the last tile has noticed.
    const bool hasLeft = RunningGame::Get().isPointerOverUI(), isBrokenOff = !Input::MayClick(),
               isTap = before && held < TapTime && !isBrokenOff && !hasLeft;
    // Cleared before the camera is freed, so a cancel that follows doesn't free it a second time.
    isBuildingBeingDragged = false;
    Signal<OnBuildingPlacementCameraLock>::Send(false);
    if (before && isBrokenOff) co_return ShowWaiting(*before);
    // The first tap on a proposed place finds false here and only marks it as chosen; the next one
    // finds true and may confirm. If Confirm refuses, the copy goes on waiting below.
    const bool wasChosen = std::exchange(isPlaceChosen, true);
    if (isTap && wasChosen && before == currentBasement && Confirm()) co_return;
    // Only the root tile's entity is checked here. A copy that doesn't fit for other reasons may
    // wait too, and Confirm refuses it later.
    if (!hasLeft && IsPreviewHere() && (isTap || !currentBasement->entity || before == currentBasement)) {
        Preview()->SetClickable(true);
    } else if (TileBasement* tile = FtueManager::IsActive() ? FindClosestTile(Middle()) : nullptr) {
        ShowWaiting(*tile);  // a lesson goes on with the building
    } else {
        MessageRelay::Dispatch(CancelBuildingPlacement);
    }
}

void PlaceTheNewBuildingContext::RotateToRight() {
    BuildingEntity* preview = Preview();
    if (!preview || !TypedDataIn->BuildingToPlace) return;
    PlaySound(AudioID::UI_RotateBuilding);
    if (!IsPreviewHere()) return preview->RotateToRight(true);
    // Taken before the turn, because the new ground should lie as near as possible to the old
    // middle.
    const Footprint before = preview->GetFootprint();
    preview->RotateToRight(true);
    // If the pointer was on the copy, the tile under it must stay covered after the turn;
    // otherwise the root tile must. Only the copy turns here, and the real building follows in
    // PlaceTheBuilding.
    const bool isOnIt = pointed && before.Covers(pointed->globalizedTilePos);
    TileBasement& ground = FindGround(isOnIt ? *pointed : *currentBasement, MiddleOf(before));
    if (&ground == currentBasement) {
        Specimen::ShowReach(*preview);
    } else {
        isBuildingBeingDragged ? Show(ground) : ShowWaiting(ground);
    }
    Signal<OnZoneCanBePlacedChange>::Send(preview->ValidatePlacement(), nullptr);
}

// True means the building stands and this context is over, so a caller must leave at once. A
// lesson that blocks it refuses without a sound.
bool PlaceTheNewBuildingContext::Confirm() {
    if (FtueManager::IsConfirmationBlocked()) return false;
    bool fits = IsPreviewHere() && currentBasement->IsFree() && Preview()->ValidatePlacement();
    fits ? PlaceTheBuilding() : PlaySound("UI_Refused");
    return fits;
}

// It stands, is paid and is announced before anything else can happen.
void PlaceTheNewBuildingContext::PlaceTheBuilding() {
    auto self = shared_from_this();  // whoever pays lets go of it
    isPlacementPending = true;
    BuildingEntity& building = *TypedDataIn->BuildingToPlace;
    // The real building has kept its first angle while the copy was turned, so it is brought to
    // the same one before it is placed.
    EntityManager& entities = *EntityManager::Instance();
    while (building.rotationAngle != Preview()->rotationAngle) building.RotateToRight(false);
    building.SetSaveDataID(entities.GetNewSavedEntityId());
    building.PlaceIt(*currentBasement, true, true);
    entities.AddEntity(building);
    RunReports::Instance().onBuildingPlaced(building);
    // Must come before Complete: payment makes BlueprintHand stop this context, and a cancel would
    // destroy whatever the data still holds.
    TypedDataIn->BuildingPlaced();
    isPlacementPending = false;
    Unbind();
    Zones().DisableAllTileBasement();
    Zones().onBuildingPlacementPhaseEnd(building);
    Complete();
    Signal<GameplayEvent::OnBuildingPlace>::Send(&building);
    FtueManager::DispatchFtueEvent(FtueEvent::OnBuildingPlace);
    // The routine waits until after this context has ended, so GamePlayContextService holds it.
    if (!Save().OnBoardingUpgrade)
        GamePlayContextService::Hold(Routines::Start(DisplayBuildingViewOnPlacingForTheFirstTime(&building)));
}

TileBasement& PlaceTheNewBuildingContext::FindGround(TileBasement& meant, const Vector2& middle) const {
    BuildingEntity& preview = *Preview();
    // GetFootprint and ValidatePlacement work from the root tile, so it is changed for each trial
    // and restored at the end.
    const Ref<TileBasement> before = preview.rootTileBasement;
    TileBasement* found = &meant;
    float nearest = 1e9f;
    // A reach of 2 tries the nine roots from -1 to 1 in both directions; a reach of 1 tries only
    // the tile itself.
    const int32_t reach = preview.Reach() - 1;
    for (int32_t y = -reach; y <= reach; y++) {
        for (int32_t x = -reach; x <= reach; x++) {
            TileBasement* root = TileAt({meant.globalizedTilePos.X + x, meant.globalizedTilePos.Y + y});
            if (!root) continue;
            preview.rootTileBasement = root;
            const Footprint ground = preview.GetFootprint();
            if (!ground.Covers(meant.globalizedTilePos) || !preview.ValidatePlacement()) continue;
            constexpr float Tie = 0.01f;
            // The small extra makes the meant tile win a tie: at 0.5 each, another root counts as
            // 0.51. If no root fits, the meant tile is returned all the same, so the copy can be
            // shown there and refused.
            const float away = glm::distance(MiddleOf(ground), middle) + (root == &meant ? 0 : Tie);
            if (away < nearest) nearest = away, found = root;
        }
    }
    preview.rootTileBasement = before;
    return *found;
}

// All tiles of the board, in growing squares round one of them.
static std::vector<TileBasement*> TilesAround(GlobalizedTilePos pos) {
    constexpr int32_t Steps[4][2] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}}, LongestLeg = 1000;
    const size_t all = 25 * Zones().GetAllZones().size();
    std::vector<TileBasement*> tiles;
    // Two legs have one step, the next two have two, and so on: (0, 0), (1, 0), (1, 1), (0, 1),
    // (-1, 1). Positions off the board are walked over but not collected. It stops once there are
    // 25 tiles for each zone, or at LongestLeg if they aren't found.
    for (int32_t leg = 0; leg / 2 < LongestLeg && tiles.size() < all; leg++) {
        for (int32_t step = 0; step <= leg / 2; step++) {
            if (TileBasement* tile = TileAt(pos)) tiles.push_back(tile);
            pos = {pos.X + Steps[leg % 4][0], pos.Y + Steps[leg % 4][1]};
        }
    }
    return tiles;
}

// What strengthens its neighbours needs some that fire.
static bool LacksNeighbours(BuildingEntity& building) {
    const bool servesThem = std::ranges::any_of(building.data->defaultUpgrade.effects, [](const auto& one) {
        return !one->scaleEffects.empty() && one->scaleEffects[0].distanceType == DistanceType::TilePos;
    });
    // With no neighbours at all this is true, so a lone supporter counts as lacking them.
    return servesThem && std::ranges::all_of(building.GetAdjacentBuildings(), [](BuildingEntity* one) {
               return one->Kind() != BuildingType::Regular || one->weaponSlots.empty();
           });
}

// Best where it is seen, and finds a foe or whom it is for.
TileBasement* PlaceTheNewBuildingContext::FindClosestTile(const GlobalizedTilePos& from) const {
    BuildingEntity& preview = *Preview();
    TileBasement *vain = nullptr, *hidden = nullptr, *free = nullptr;
    for (TileBasement* tile : TilesAround(from)) {
        if (tile->entity) continue;
        preview.rootTileBasement = tile;
        const bool fits = preview.ValidatePlacement(), isSeen = fits && PlacesInSight::Has(preview);
        if (isSeen) {
            // Reach and neighbours are judged with the copy standing on the tile, so it is put
            // there for the test and taken off again.
            tile->AddEntityPreview(preview);
            Specimen::ShowReach(preview);
            const bool isInVain = WouldStandInVain(preview) || LacksNeighbours(preview);
            tile->RemoveEntityPreview();
            if (!isInVain) return tile;
        }
        // The first tile of each kind is remembered, and as they come nearest first, that is the
        // closest. A tile in view but in vain is preferred to a fitting one out of view, and that
        // to a free one where it doesn't fit.
        TileBasement*& first = isSeen ? vain : fits ? hidden : free;
        if (!first) first = tile;
    }
    TileBasement* found = vain ? vain : hidden ? hidden : free;
    preview.rootTileBasement = found;
    return found;
}

// How many foes cross a tile, as a share of those from one entry point. They come from all alike, take all
// ways from there in turn, and the nearer the headquarters, the fewer are left.
using FoesByTile = OrderedMap<GlobalizedTilePos, float>;

static FoesByTile ExpectFoes() {
    const auto& paths = PathsManager::Instance()->Paths;
    OrderedMap<GlobalizedTilePos, float> waysFrom;
    for (auto& path : paths) waysFrom[path->LastDot().Pos]++;
    FoesByTile foes;
    for (auto& path : paths) {
        // Paths run from the headquarters to the entry point, so the share grows with the index.
        // With two ways of 10 tiles from one entry, tile 5 gets 5 / 20 = 0.25 from each, or 0.5 if
        // both cross it.
        const float most = static_cast<float>(path->Tiles.size()) * waysFrom[path->LastDot().Pos];
        for (size_t i = 0; i < path->Tiles.size(); i++)
            foes[path->Tiles[i].Pos] += static_cast<float>(i) / most;
    }
    return foes;
}

static float FoesInLine(const BuildingEntity& building, const FoesByTile& foes) {
    float most = 0;
    for (auto& slot : building.weaponSlots) {
        auto* weapon = dynamic_cast<const StraightLineWeapon*>(slot->weapon.Get());
        if (!weapon) continue;
        float met = 0;
        for (const GlobalizedTilePos& tile : weapon->TargetsOnPath()) {
            if (auto* found = foes.Find(tile)) met += *found;
        }
        // Only the best weapon counts: lines that meet 0.4 and 0.7 give 0.7, not 1.1.
        most = std::max(most, met);
    }
    return most;
}

TileBasement* PlaceTheNewBuildingContext::FindBusiestLine(const GlobalizedTilePos& from) const {
    BuildingEntity& preview = *Preview();
    if (std::ranges::none_of(preview.weaponSlots, [](auto& slot) {
            return dynamic_cast<const StraightLineWeapon*>(slot->weapon.Get());
        }))
        return nullptr;
    const FoesByTile foes = ExpectFoes();
    TileBasement* best = nullptr;
    float busiest = 0;
    int turns = 0;
    // Four turns bring the copy back to its first angle, so turning it as often as the best try
    // did restores that one.
    for (int turn = 0; turn < 4; turn++, preview.RotateToRight(false)) {
        for (TileBasement* tile : TilesAround(from)) {
            preview.rootTileBasement = tile;
            if (tile->entity || !preview.ValidatePlacement()) continue;
            tile->AddEntityPreview(preview);
            const float met = FoesInLine(preview, foes);
            tile->RemoveEntityPreview();  // it would hide its own place
            // A line that meets no foe never wins, so the result may be null. Among equals the
            // earlier turn wins, and within a turn the nearer tile.
            if (met > busiest && PlacesInSight::Has(preview)) busiest = met, turns = turn, best = tile;
        }
    }
    for (int turn = 0; turn < turns; turn++) preview.RotateToRight(false);
    preview.rootTileBasement = best;
    return best;
}

}  // namespace keepfront
