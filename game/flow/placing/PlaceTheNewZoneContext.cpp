/*
 * Shows the dealt zone on a cell of the board, lets the player move, turn, reroll and confirm it,
 * and then brings the land and the ways of the foes up to date. ExecuteCode hands over to
 * ZonePlacementCode, which waits frame by frame until isZonePlaced is set, by a confirmed place or
 * by the loss of the HQ. Meanwhile cell clicks, messages and the right mouse button act on
 * lastZoneBasement, the cell that carries the preview, and on turnsAway, the trial turns since the
 * player last chose how the zone lies. Leave takes down what the phase has set up, also when Stop
 * ends it early.
 */
#include "game/flow/placing/PlaceTheNewZoneContext.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/input/Input.h"
#include "framework/audio/AudioManager.h"
#include "game/board/inhand/ZoneFit.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/signals/UnlockableServiceEvents.h"
#include "game/entities/PlayerEntity.h"
#include "game/flow/FtueManager.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/placing/NewLand.h"
#include "game/flow/run/FoeWays.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

using enum GameplayMobileEvent;

static bool IsHQDead() { return Services::GameRoundService().IsHQDead(); }

// The context at work, or null. The constructor of a newer one takes the place over, which is why
// the others compare it with themselves before they act on it.
static ProcessState<PlaceTheNewZoneContext*> running;
PlaceTheNewZoneContext* PlaceTheNewZoneContext::Instance() { return *running; }

PlaceTheNewZoneContext::PlaceTheNewZoneContext(PlaceZoneContextData data) : GameContext(std::move(data)) {
    *running = this;
    // Sent even when there is no zone to place. The matching false comes from ExecuteCode or Stop,
    // not from the destructor.
    Signal<GameplayEvent::EnterZonePlacement>::Send(true);
}

PlaceTheNewZoneContext::~PlaceTheNewZoneContext() {
    // A newer context may have registered itself already and must stay registered.
    if (*running == this) *running = nullptr;
}

// -- its course ------------------------------------------------------------------------------------

Routine PlaceTheNewZoneContext::ExecuteCode() {
    if (TypedDataIn->ZoneToPlace) co_await ZonePlacementCode();
    *running = nullptr;
    Signal<GameplayEvent::EnterZonePlacement>::Send(false);
}

Routine PlaceTheNewZoneContext::ZonePlacementCode() {
    MessageRelay::Register<GameplayMobileEvent>(this);
    MessageRelay::Dispatch(OnZoneStart);
    Views::Open(ViewId::ZoneExpansionView,
                ZoneExpansionViewData{.IsNestZone = Services::GameRoundService().IsNestZonePlaceRound()});
    FtueManager::DispatchFtueEvent(FtueEvent::OnZoneExpansionViewDisplayed);
    Views::Close(ViewId::BuildingView);
    MouseCursorManager::Instance()->SetCursor(CursorType::ZoneSlot, true);
    Zones().onZonePlacementPhaseBegin();
    // A click on a cell just moves the preview there. To lay the zone takes the message
    // OnZoneConfirm.
    Zones().onZoneBasementLeftClickCallback.Add(this,
                                                [this](ZoneBasement& cell) { OnZoneBasementHoverIn(cell); });
    EnableCells();
    // Tells Stop that there is something for Leave to take down. No wait comes before it, so the
    // routine can't be left suspended with half of the set-up done.
    isWaiting = true;
    while (!isZonePlaced) {
        co_await NextFrame{};
        // The player may have confirmed during the wait, and a zone that is laid must not be
        // destroyed. After a cancel isZonePlaced is set, so the two lines below do nothing.
        if (!isZonePlaced && IsHQDead()) CancelZonePlacement();
        if (Input::MousePressed(1) && !RunningGame::Get().isPointerOverUI()) RotateToRight();
        // No cell carries the zone at first, or after a reroll without one. This tries again on
        // each frame until a cell is open.
        if (!isZonePlaced && !lastZoneBasement && !FtueManager::IsActive()) ShowSomewhere();
    }

    Zones().onZoneBasementLeftClickCallback.RemoveAll(this);
    // After a cancel the zone is destroyed and lastZoneBasement is null, so the other branch,
    // which uses both, must not run.
    if (IsHQDead()) {
        co_await Seconds(1);
    } else {
        TypedDataIn->ZoneToPlace->LoadTilePathFromPattern();
        Zones().ApplyMargin();
        if (Zones().IsNeutralBuildingToPlace())
            co_await NewLand::SpawnNeutralBuilding(*lastZoneBasement,
                                                   TypedDataIn->ForcedNeutralBuildingIdDebug);
        NewLand::FillTheVoid(lastZoneBasement->zonePos);
        co_await NextFrame{};
    }
    Leave();
    co_await FoeWays::Find();
    // Has to follow Leave, which disables the tiles.
    Zones().EnableAllAvailableTileBasement(0);
    FtueManager::DispatchFtueEvent(FtueEvent::OnZonePlace);
    MessageRelay::Dispatch(GameplayEvent::OnZonePlace);
    co_await FrameEnd{};
}

void PlaceTheNewZoneContext::Leave() {
    MessageRelay::UnregisterFromAll(this);
    // Already removed when ZonePlacementCode gets here, but still in place when Stop calls.
    Zones().onZoneBasementLeftClickCallback.RemoveAll(this);
    Views::Close(ViewId::ZoneExpansionView);
    MouseCursorManager::Instance()->SetCursor(CursorType::Arrow, true);
    Zones().DisableAllZoneBasement();
    Zones().onZonePlacementPhaseEnd();
    Zones().DisableAllTileBasement();
}

void PlaceTheNewZoneContext::Stop() {
    // Once ExecuteCode is through, or a newer context has taken over, there is no phase of this
    // one to end, and a second false must not be sent.
    if (*running != this) return GameContext::Stop();
    if (!isZonePlaced) HideZone();
    if (isWaiting) Leave();
    *running = nullptr;
    Signal<GameplayEvent::EnterZonePlacement>::Send(false);
    GameContext::Stop();
}

void PlaceTheNewZoneContext::EnableCells() {
    Zone& zone = *TypedDataIn->ZoneToPlace;
    Zones().EnableAllAvailableZoneBasement(zone.GetNbPath() > 0, &zone);
}

// There is no run any more that the zone could belong to.
void PlaceTheNewZoneContext::CancelZonePlacement() {
    // Comes first: HideZone would leave the preview on the cell if isZonePlaced were set, and the
    // cell has to let go of the zone before it is destroyed.
    HideZone();
    if (TypedDataIn->ZonePreview) Destroy(&TypedDataIn->ZonePreview->GetObject());
    Destroy(&TypedDataIn->ZoneToPlace->GetObject());
    isZonePlaced = true;
}

// -- the player's hands ---------------------------------------------------------------------------------

void PlaceTheNewZoneContext::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == OnZoneStart) HideZone();
    if (message == OnZoneRotate) RotateToRight();
    if (message == OnZoneConfirm && lastZoneBasement) OnZoneBasementLeftClick(*lastZoneBasement);
}

bool PlaceTheNewZoneContext::CanBePlacedHere() const {
    bool isDangerous;
    return lastZoneBasement && lastZoneBasement->isPreviewPlacementValid(isDangerous);
}

// Each path that meets another uses up an end of the zone and, where the board has an exit with
// that key, closes that one too. A zone with 3 paths, one of which meets such an exit, gives 3 -
// (1 + 1) = 1. With a single path that meets one it is 1 - 2 = -1: the foes lose a place.
int32_t PlaceTheNewZoneContext::NewEntryPoints() const {
    if (!IsWaiting() || !CanBePlacedHere()) return 0;
    const Zone& zone = *TypedDataIn->ZoneToPlace;
    std::vector<int32_t> met = ZoneFit(zone).GetConnectedPathExitKeyFromThisZone();
    auto closed = std::ranges::count_if(
        PathsManager::Instance()->GetExitPoints(PathDirection::none, true),
        [&](const GlobalizedTilePos& exit) { return std::ranges::count(met, exit.Key()) > 0; });
    return zone.GetNbPath() - static_cast<int32_t>(std::ssize(met) + closed);
}

int32_t PlaceTheNewZoneContext::NewBattlefronts() const {
    return IsWaiting() && CanBePlacedHere() ? newBattlefronts : 0;
}

void PlaceTheNewZoneContext::Foresee() {
    const bool fits = CanBePlacedHere();
    // Where the zone doesn't fit, the old count stays in newBattlefronts, but NewBattlefronts
    // answers 0 there and doesn't show it.
    if (fits) {
        newBattlefronts = PathsManager::DistinctPathCountWith(*TypedDataIn->ZoneToPlace) -
                          PathsManager::Instance()->DistinctPathCountFromHQ();
    }
    Signal<OnZoneCanBePlacedChange>::Send(fits, nullptr);
}

void PlaceTheNewZoneContext::HideZone() {
    ZoneBasement* cell = std::exchange(lastZoneBasement, nullptr);
    // Once the zone is laid, the cell is forgotten but its collider and preview are left as they
    // are.
    if (!cell || isZonePlaced) return;
    cell->collider->OnHoverOut();
    cell->RemoveZonePreview();
}

void PlaceTheNewZoneContext::OnZoneBasementHoverIn(ZoneBasement& cell) {
    // The cell that already shows the zone is skipped, so another click on it doesn't undo or
    // repeat any turning.
    if (isZonePlaced || &cell == lastZoneBasement) return;
    HideZone();
    Zone& zone = *TypedDataIn->ZoneToPlace;
    cell.AddZonePreview(zone);
    lastZoneBasement = &cell;
    // Needs the preview and lastZoneBasement set above, because CanBePlacedHere asks that cell.
    // Foresee comes last, so that it judges the zone as it finally lies.
    if (!FtueManager::IsActive()) TurnUntilItFits();
    cell.collider->OnHoverIn();
    Signal<OnZonePreviewShown>::Send(zone.GetTransform().Position(), false);
    FtueManager::DispatchFtueEvent(FtueEvent::OnZoneShown);
    Foresee();
}

// The player sees what he was dealt, and where it could lie: best as it is, or else turned. To turn it is a
// lesson of its own.
void PlaceTheNewZoneContext::ShowSomewhere() {
    ZoneBasement *open = nullptr, *fitting = nullptr;
    // The first pass takes the zone as it lies, the next three turn it once each. The first open
    // cell where it fits wins; the first open one at all is kept in case none does.
    for (int turn = 0; turn < 4 && !fitting; turn++) {
        if (turn > 0) Turn();
        Zones().GetEnableZoneBasement([&](ZoneBasement& cell) {
            if (fitting || !cell.collider->IsOpen()) return;
            if (!open) open = &cell;
            bool isDangerous;
            // A cell can judge the zone only while it carries the preview, so each one gets it for
            // the moment of the test.
            cell.AddZonePreview(*TypedDataIn->ZoneToPlace);
            if (cell.isPreviewPlacementValid(isDangerous)) fitting = &cell;
            cell.RemoveZonePreview();
        });
        if (FtueManager::IsActive()) break;
    }
    // The way found now counts as the wanted one. Had it taken 2 turns, TurnUntilItFits would
    // otherwise turn the zone 2 more and lose the fit.
    turnsAway = 0;
    if (open) OnZoneBasementHoverIn(fitting ? *fitting : *open);
}

// Other land lies where the player wanted the last one, turned until its paths meet.
void PlaceTheNewZoneContext::ShowAgain(ZoneBasement& cell) {
    turnsAway = 0;
    OnZoneBasementHoverIn(cell);
    // OnZoneBasementHoverIn leaves the turning out while FtueManager is active; here it is done in
    // any case. If it was done already, this goes back to the start and ends at the same fit.
    TurnUntilItFits();
    turnsAway = 0;
    // Asked again, since the zone may have turned after the Foresee in OnZoneBasementHoverIn.
    if (CanBePlacedHere()) return Foresee();
    HideZone();
    ShowSomewhere();
}

// At each place it lies as the player has turned it, or has seen it first, if it fits so, or never does.
void PlaceTheNewZoneContext::TurnUntilItFits() {
    while (turnsAway != 0) Turn();
    // The zone is back as the player wants it: with turnsAway at 1 that took 3 more turns, at 3
    // just one. If nothing fits, the four turns here bring it round to the same way again.
    for (int turns = 0; turns < 4 && !CanBePlacedHere(); turns++) Turn();
}

void PlaceTheNewZoneContext::Turn() {
    TypedDataIn->ZoneToPlace->RotateToRight();
    // The preview turns along with the zone, or the player would see it lie differently from how
    // it is laid.
    if (TypedDataIn->ZonePreview) TypedDataIn->ZonePreview->RotateToRight();
    turnsAway = (turnsAway + 1) % 4;
}

void PlaceTheNewZoneContext::RotateToRight() {
    if (isZonePlaced) return;
    PlaySound(AudioID::UI_RotateZone);
    Turn();
    // What the player turns by hand becomes the wanted way, whatever trial turns came before.
    turnsAway = 0;
    Foresee();
    FtueManager::DispatchFtueEvent(FtueEvent::OnZoneRotated);
}

void PlaceTheNewZoneContext::OnZoneBasementLeftClick(ZoneBasement& cell) {
    bool isDangerous;
    if (isZonePlaced || FtueManager::IsConfirmationBlocked()) return;
    // Nothing has changed yet at this point, so the phase goes on and the player can try
    // elsewhere.
    if (!cell.isPreviewPlacementValid(isDangerous)) return Log::Warning("Invalid tile placement !");
    cell.RegisterZone(*TypedDataIn->ZoneToPlace, true, true);
    isZonePlaced = true;
    if (TypedDataIn->ZonePreview) Destroy(&TypedDataIn->ZonePreview->GetObject());
    // The check above has set isDangerous for this place. The companion is cleaned before
    // FoeWays::Find builds the paths.
    if (isDangerous) Services::ProgressDataService().CleanCompanion();
}

bool PlaceTheNewZoneContext::RerollZone() {
    const CurrencyData cost = PlayerEntity::GetInstance().ZoneRerollCost();
    CurrenciesService& currencies = Services::CurrenciesService();
    Currency& money = currencies.GetCurrency(cost.type);
    const float left = money[CurrencySpace::Live].currentValue - cost.quantity;
    // Every refusal comes before the money is touched. Having just the price is enough: 50 at a
    // cost of 50 leaves 0, which passes.
    if (!IsWaiting() || IsHQDead() || Round().IsNestZonePlaceRound() || left < 0) return false;
    money.Set(CurrencySpace::Live, left);
    currencies.VisuallyAdd(cost.type, -cost.quantity, 0, 0.5f);
    MessageRelay::Dispatch(GameplayEvent::OnReroll);
    GameplayUnlockMessages::ZoneRerolled();
    FtueManager::DispatchFtueEvent(FtueEvent::OnZoneReroll);

    Save().ZoneToPlace.ZoneId.clear();
    DealAgain();
    Save().IsRoundBeginSent = true;
    // Comes after both the payment and the new deal, so this method never saves between the two.
    Saves().Save();
    Saves().SaveCompanion();
    MessageRelay::Dispatch(UnlockableServiceEvents::SaveData);
    AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::REROLL_USED);
    return true;
}

void PlaceTheNewZoneContext::DealAgain() {
    PlaySound(AudioID::UI_RerollZoneClick);
    ZoneBasement* cell = lastZoneBasement;
    HideZone();
    // Kept because the next line overwrites the data, while the old zones still have to be
    // destroyed and the debug id carried over. HideZone has run before, so no cell shows them any
    // more.
    PlaceZoneContextData old = *TypedDataIn;
    *TypedDataIn = Zones().InstantiateNewPlaceZoneContextData(true);
    TypedDataIn->ForcedNeutralBuildingIdDebug = old.ForcedNeutralBuildingIdDebug;
    for (Zone* zone : {old.ZoneToPlace.Get(), old.ZonePreview.Get()}) {
        if (zone) Destroy(&zone->GetObject());
    }
    // The open cells depend on the zone, and ShowAgain may search them, so they are set for the
    // new one first.
    EnableCells();
    if (cell) ShowAgain(*cell);
}

}  // namespace keepfront
