#include "engine/animation/Tween.h"
#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/flow/FtueManager.h"
#include "game/meta/ProgressDataService.h"
#include "game/saved/ProgressSaveData.h"
#include "presentation/camera/CameraMovement.h"
#include "ui/toolkit/OverBoard.h"

namespace keepfront {

constexpr float CardZoom = 0.85f;  // nearer than a zone

// -- moves -----------------------------------------------------------------------------------

Routine CameraMovement::ZoomToTarget(float target, bool unfreeze) {
    Signal<GameplayMobileEvent::OnZoneCameraZooming>::Send(true);
    isFrozen = true;
    float from = camera->fieldOfView;
    int32_t zoom = ++latestZoom;
    for (float t = 0; t <= 1; t += Time::Delta() / MoveSeconds) {
        if (zoom == latestZoom) camera->fieldOfView = glm::mix(from, target, t);
        co_await NextFrame();
    }
    if (unfreeze) isFrozen = false;
    if (zoom == latestZoom) camera->fieldOfView = target;
    Signal<GameplayMobileEvent::OnZoneCameraZooming>::Send(false);
    co_await FrameEnd();
    CameraControl::Instance().onCameraZoomFinished();
}

Routine CameraMovement::MoveTargetToZone(Vector3 target, bool unfreeze, Vector2 screenSpaceOffset) {
    Signal<GameplayMobileEvent::OnZoneCameraMoving>::Send(true);
    CameraControl::Instance().onMoveTargetToZoneStart();
    Vector3 from = Target().Position();
    Vector3 goal = camera->ScreenToWorld(camera->WorldToScreen(target) + Vector3(screenSpaceOffset, 0));
    Vector3 ahead = GetTransform().Forward();
    goal -= ahead * (goal.y / ahead.y);  // what stands high is seen in the middle, too
    isFrozen = true;
    int32_t move = ++latestMove;
    for (float t = 0; t <= 1; t += Time::Delta() / MoveSeconds) {
        if (move == latestMove) Target().SetPosition(glm::mix(from, goal, t));
        co_await NextFrame();
    }
    if (move == latestMove) Target().SetPosition(goal);
    if (unfreeze) isFrozen = false;
    Signal<GameplayMobileEvent::OnZoneCameraMoving>::Send(false);
    CameraControl::Instance().onCameraMovementFinished(goal);
    CameraControl::Instance().onMoveTargetToZoneStop();
}

void CameraMovement::MoveToTargetPosition(const Vector3& target, float duration) {
    latestMove++;
    StopGliding(false);
    isMovedByCentering = true;
    centering = Tween::Move(Target(), target, duration)
                    .OnComplete([this, target] {
                        isMovedByCentering = false;
                        CameraControl::Instance().onCameraMovementFinished(target);
                    })
                    .Play();
}

// -- a view on loan ---------------------------------------------------------------------------

void CameraMovement::Borrow() {
    BoardView now = Now();
    StopGliding(true);
    if (!playersPlace) playersPlace = now.place;
    if (!playersZoom) playersZoom = now.zoom;
}

BoardView CameraMovement::Players() const {
    BoardView view = Now();
    view.place = playersPlace.value_or(view.place);
    view.zoom = playersZoom.value_or(view.zoom);
    return view;
}

void CameraMovement::GiveBack() {
    isChosenByPlayer = isPlacing = false;
    if (!playersPlace && !playersZoom) return;
    const BoardView view = Players();
    playersPlace.reset();
    playersZoom.reset();
    if (due == Due::No) return GlideTo(view, MoveSeconds);
    givenBack = view;
}

// What the player has moved himself stays so. Who only looks round while the game shows him the tiles larger
// sees afterwards what he saw before.
void CameraMovement::TakeOver(bool zooms) {
    StopGliding(zooms);
    if (isPlacing && !zooms && playersZoom && *playersZoom > camera->fieldOfView + 0.1f) return;
    playersPlace.reset();
    if (zooms) playersZoom.reset();
    isChosenByPlayer = hasOwnView = true;
    home.reset();
    givenBack.reset();
    due = Due::No;
    mayTurn = false;
}

// He needn't be led to what he has in sight, or is about to have.
void CameraMovement::ShowPlace(const Vector3& place, bool isZone) {
    const BoardFit screen = Screen();
    const BoardView view = Now();
    auto isSeen = [&](const Vector3& aside) { return screen.Shows(view, place + aside); };
    constexpr float Half = 2.5f;
    const bool isInSight = isZone ? isSeen({Half, 0, Half}) && isSeen({Half, 0, -Half}) &&
                                        isSeen({-Half, 0, Half}) && isSeen({-Half, 0, -Half})
                                  : isSeen({});
    // Another zone may go elsewhere: he sees all of its places, not only one from near.
    if (isZone && isLandInHand && !isInSight && !isChosenByPlayer && !FtueManager::IsActive()) Lead();
    // While he is led elsewhere, only the keys beside it move there.
    if (isMovedByCentering || due != Due::No || ((isChosenByPlayer || isZone) && isInSight)) {
        CameraControl::Instance().onMoveTargetToZoneStart();
        CameraControl::Instance().onMoveTargetToZoneStop();
        return;
    }
    Borrow();
    Start(MoveTargetToZone(place, false, {}));
    Start(ZoomToTarget(isZone ? zoomTargetZone : zoomTargetZone / 2, true));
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
            isLandInHand = false;
            due = Due::No;
            Lead(true);
            GiveBack();
            givenBack.reset();  // the new land may lie well where he has laid it
            if (hasOwnView) home.reset();
            return;
        case GameplayEvent::PreparationPhaseBegin:
        case GameplayEvent::WaveBegin:
        case GameplayEvent::WaveEnd:
            if (!FtueManager::IsActive()) Lead();  // a lesson shows what it speaks of
            return;
        default:
            return;
    }
}

void CameraMovement::Answer(GameplayMobileEvent event, const std::vector<Boxed>& data) {
    using enum GameplayMobileEvent;
    auto zoomTo = [&](float target) { Start(ZoomToTarget(target, true)); };
    switch (event) {
        case OnZoneStart:
            if (hasOwnView && home) {
                playersPlace = home->place;
                playersZoom = home->zoom;
            }
            Borrow();
            isChosenByPlayer = false;
            isLandInHand = true;
            Lead();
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
            if (Signal<StartBuildingPlacement>::Read(data)) break;
            Borrow();
            isChosenByPlayer = false;
            isPlacing = true;
            // A finger needs larger tiles. With the mouse, the place one has in mind stays in the picture.
            if (isFingerPlaying) zoomTo(std::min(zoomTargetZone * CardZoom, camera->fieldOfView));
            break;
        case OnBuildingSelected: {
            auto [place, offset] = Signal<OnBuildingSelected>::Read(data);
            Borrow();
            Start(MoveTargetToZone(place, true, offset));
            break;
        }
        case OnInteractingWithUpgrades:
            isReading = Signal<OnInteractingWithUpgrades>::Read(data);
            if (!isReading) GiveBack();
            break;
        case OnInteractingWithThreatReport:
            isReading = Signal<OnInteractingWithThreatReport>::Read(data);
            break;
        case CenterCameraOnObject: {
            auto [object, seconds, showsBoard] = Signal<CenterCameraOnObject>::Read(data);
            Center(object, seconds, showsBoard);
            break;
        }
        case OnBuildingConfirm:
            isFrozen = false;
            if (isFingerPlaying && FtueManager::IsActive() && !CameraControl::Instance().canUpdate) {
                Start(MoveTargetToZone(Signal<OnBuildingConfirm>::Read(data), true, {}));
                zoomTo(zoomLimit.Max() / 2);
                isPlacing = false;
            }
            [[fallthrough]];
        case CancelBuildingPlacement:
            if (isPlacing) GiveBack();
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

// The player stays there. Once he sees the whole board again, the game leads him on.
void CameraMovement::Center(const Vector3& object, float duration, bool showsBoard) {
    if (!showsBoard && !home && OverBoard::IsAnyUnfolded()) home = Players();
    playersPlace.reset();
    givenBack.reset();
    due = Due::No;
    isElsewhere = !showsBoard;
    if (!showsBoard) return MoveToTargetPosition(object, duration);
    StopGliding(true);
    playersZoom.reset();
    hasOwnView = false;
    if (isPlacing || isReading) Lead();
    const BoardView board = ShowBesideLists(WholeBoard(Now().heading));
    MoveToTargetPosition(board.place, duration);
    Start(ZoomToTarget(board.zoom, true));
}

}  // namespace keepfront
