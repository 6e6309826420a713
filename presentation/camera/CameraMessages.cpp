#include "game/data/signals/CameraControl.h"
#include "game/flow/FtueManager.h"
#include "game/saved/ProgressSaveComponent.h"
#include "presentation/camera/CameraMovement.h"
#include "ui/toolkit/OverBoard.h"

namespace keepfront {

constexpr float CardZoom = 0.85f;  // nearer than a zone

// -- moves -----------------------------------------------------------------------------------

Routine CameraMovement::Arrival() {
    while (glide && !glide->isLed) co_await NextFrame();
}

Routine CameraMovement::ZoomToTarget(float target, bool unfreeze) {
    Signal<GameplayMobileEvent::OnZoneCameraZooming>::Send(true);
    isFrozen = true;
    BoardView view = Now();
    view.zoom = target;
    GlideTo(view, MoveSeconds);
    co_await Arrival();
    if (unfreeze) isFrozen = false;
    Signal<GameplayMobileEvent::OnZoneCameraZooming>::Send(false);
    co_await FrameEnd();
    CameraControl::Instance().onCameraZoomFinished();
}

Routine CameraMovement::MoveTargetToZone(Vector3 target, bool unfreeze) {
    Signal<GameplayMobileEvent::OnZoneCameraMoving>::Send(true);
    CameraControl::Instance().onMoveTargetToZoneStart();
    const Vector3 ahead = GetTransform().Forward(),
                  goal =
                      target - ahead * (target.y / ahead.y);  // what stands high is seen in the middle, too
    isFrozen = true;
    BoardView view = Now();
    view.place = goal;
    GlideTo(view, MoveSeconds);
    co_await Arrival();
    if (unfreeze) isFrozen = false;
    Signal<GameplayMobileEvent::OnZoneCameraMoving>::Send(false);
    CameraControl::Instance().onCameraMovementFinished(goal);
    CameraControl::Instance().onMoveTargetToZoneStop();
}

Routine CameraMovement::MoveToTargetPosition(Vector3 target, float duration) {
    isMovedByCentering = true;
    BoardView view = Now();
    view.place = target;
    GlideTo(view, duration);
    co_await Arrival();
    isMovedByCentering = false;
    CameraControl::Instance().onCameraMovementFinished(target);
}

void CameraMovement::GiveBack(Loan whom) {
    // Soon it is led elsewhere: so it only sets out.
    GlideTo(loans.Return(whom, Now()), lead.IsDue() ? LeadSeconds : MoveSeconds);
}

constexpr Vector3 HalfZone(2.5f, 0, 2.5f), MostOfIt(1.5f, 0, 1.5f);  // from its middle to a corner

// Whether he would see all that reaches so far from this place.
bool CameraMovement::Shows(const BoardView& view, const Vector3& place, const Vector3& reach) const {
    BoardFit screen = lead.Screen();
    screen.Add(place - Vector3(reach.x, 0, reach.z), place + reach);
    return !screen.Hides(view);
}

// He stays where he sees most of the land that he has just laid, also when the cards are back.
Routine CameraMovement::GiveBackAfterLand() {
    const BoardView before = loans.Return(Loan::Land, Now());
    const auto cell = ProgressSaveComponent::Run().Zones.back().Cell();
    const Vector3 land = Vector3(cell.X, 0, cell.Y) * CameraLead::ZoneSide;
    if (Shows(before, land, MostOfIt)) GlideTo(before, MoveSeconds);
    co_await NextFrame();  // now they are
    if (!FtueManager::IsActive() && !Shows(Now(), land, MostOfIt))
        GlideTo(ShowBoard(Due::WhenHidden, Now()), LeadSeconds);
}

// He needn't be led to what he has in sight, or is about to have.
void CameraMovement::ShowPlace(const Vector3& place, bool isZone) {
    const bool isInSight = Shows(Now(), place, isZone ? HalfZone + Up * CameraLead::Hovering : HalfZone);
    // Land may go elsewhere, too: he sees the whole board, not one place after another.
    if (isZone && !isInSight && !FtueManager::IsActive()) {
        loans.Lend(Loan::Land, Now());
        lead.Ask(Due::WhenHidden);
    }
    // While he is led elsewhere, only the keys beside it move there.
    if (isMovedByCentering || (isZone && (isInSight || lead.IsDue()))) {
        CameraControl::Instance().onMoveTargetToZoneStart();
        CameraControl::Instance().onMoveTargetToZoneStop();
        return;
    }
    loans.Lend(isZone ? Loan::Land : Loan::Card, Now());
    Start(MoveTargetToZone(place, false));
    Start(ZoomToTarget(isZone ? zoomTargetZone : zoomTargetZone / 2, true));
}

// A building and its reach, as near as they fit. Who goes from one to the next stays where he sees it well.
Routine CameraMovement::ShowBesidePanel(std::vector<Vector3> toSee, float leftOfPanel) {
    co_await NextFrame();  // now the keys are gone that the panel hides
    if (!loans.Has(Loan::Panel)) co_return;
    constexpr float Worth = 1.25f, Nearest = 12;
    BoardFit screen = lead.Screen(true, leftOfPanel);
    for (const Vector3& place : toSee) screen.Add(place, place);
    const BoardView now = Now(), best = screen.Nearest(now.heading, Nearest);
    if (screen.Hides(now) || now.zoom > best.zoom * Worth) GlideTo(best, MoveSeconds);
}

// The player stays there. Once he sees the whole board again, the game leads him on.
void CameraMovement::Center(const Vector3& object, float duration, bool showsBoard) {
    const bool isInList = !showsBoard && OverBoard::IsAnyUnfolded();
    isInList ? loans.Lend(Loan::Building, Now()) : EndLead();
    BoardView board{object};
    if (showsBoard) {
        hasOwnView = false;
        loans.Forget();
        board = ShowBoard(Due::Anyway, Now());
        GlideTo(board, duration);
        lead.Ask(Due::WhenBetter);  // what he reads may stand there, too
    }
    Start(MoveToTargetPosition(board.place, duration));
    if (showsBoard) Start(ZoomToTarget(board.zoom, true));
}

void CameraMovement::Turn(float degrees) {
    BoardView view = Now();
    view.heading = std::remainder(view.heading + degrees, 360.0f);
    if (IsLed() && !IsBusy() && !loans.Has(Loan::Building)) {
        ProgressSaveComponent::Run().ViewHeading = view.heading;
        view = ShowBoard(Due::Anyway, view);
    }
    GlideTo(view, 0.35f);
    isTurning = true;
}

// -- what it is told ----------------------------------------------------------------------------

void CameraMovement::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (auto event = message.As<GameplayMobileEvent>()) return Answer(*event, data);
    auto step = message.As<GameplayEvent>();
    if (!step) return;
    switch (*step) {
        case GameplayEvent::GameBegin:
            return Begin(Signal<GameplayEvent::GameBegin>::Read(data));
        case GameplayEvent::OnZonePlace:
            FitLimitsToBoard();
            if (hasOwnView) {
                GiveBack(Loan::List);
                Start(GiveBackAfterLand());
            } else {
                loans.Return(Loan::Land, Now());  // the new land may lie well where he has laid it
                lead.Ask(Due::FromAnySide);  // once in a round: nobody finds his towers after several turns
            }
            return;
        case GameplayEvent::OnReroll:
            return LeadOn(Due::WhenHidden);  // other land may go elsewhere
        case GameplayEvent::WaveBegin:
            EndLead();
            [[fallthrough]];
        case GameplayEvent::PreparationPhaseBegin:
        case GameplayEvent::WaveEnd:
            // A lesson shows what it speaks of.
            if (FtueManager::IsActive() || !IsLed()) return;
            lead.Ask(Due::WhenBetter);
            return GiveBack(Loan::Building);
        default:
            return;
    }
}

void CameraMovement::Answer(GameplayMobileEvent event, const std::vector<Boxed>& data) {
    using enum GameplayMobileEvent;
    switch (event) {
        case OnZoneStart:
            GiveBack(Loan::Building);
            loans.Lend(Loan::Land, Now());
            lead.Ask(Due::WhenBetter);
            break;
        case OnZonePreviewShown: {
            auto [place, isClosest] = Signal<OnZonePreviewShown>::Read(data);
            ShowPlace(place, !isClosest);
            break;
        }
        case OnZoneConfirm:
            isFrozen = false;
            break;
        case OnBuildingPlacementCameraLock:
            isMovedAtEdges = Signal<OnBuildingPlacementCameraLock>::Read(data);
            hasLeftEdge = false;
            break;
        case StartBuildingPlacement:
            loans.Lend(Loan::Card, Now());
            // A finger needs larger tiles. With the mouse, the place one has in mind stays in the picture.
            if (isFingerPlaying && !Signal<StartBuildingPlacement>::Read(data))
                Start(ZoomToTarget(std::min(zoomTargetZone * CardZoom, camera->fieldOfView), true));
            break;
        case OnBuildingSelected: {
            auto [toSee, leftOfPanel] = Signal<OnBuildingSelected>::Read(data);
            if (toSee.empty()) return GiveBack(Loan::Panel);  // he looks past it
            loans.Lend(Loan::Panel, Now());
            Start(ShowBesidePanel(std::move(toSee), leftOfPanel));
            break;
        }
        case OnInteractingWithUpgrades:
            Signal<OnInteractingWithUpgrades>::Read(data) ? loans.Lend(Loan::Panel, Now())
                                                          : GiveBack(Loan::Panel);
            break;
        case CenterCameraOnObject: {
            auto [object, seconds, showsBoard] = Signal<CenterCameraOnObject>::Read(data);
            Center(object, seconds, showsBoard);
            break;
        }
        case OnBuildingConfirm:
            isFrozen = false;
            if (isFingerPlaying && FtueManager::IsActive() && !CameraControl::Instance().canUpdate) {
                loans.Return(Loan::Card, Now());
                Start(MoveTargetToZone(Signal<OnBuildingConfirm>::Read(data), true));
                Start(ZoomToTarget(zoomLimit.Max() / 2, true));
            }
            [[fallthrough]];
        case CancelBuildingPlacement:
            GiveBack(Loan::Card);
            break;
        case OnRotateCamera:
            Turn(Signal<OnRotateCamera>::Read(data));
            break;
        case FreezeCameraControls:
            isFrozen = Signal<FreezeCameraControls>::Read(data);
            break;
        default:
            break;
    }
}

}  // namespace keepfront
