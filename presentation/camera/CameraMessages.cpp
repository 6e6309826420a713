#include "engine/animation/Tween.h"
#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/flow/FtueManager.h"
#include "game/meta/ProgressDataService.h"
#include "game/saved/ProgressSaveData.h"
#include "presentation/camera/CameraMovement.h"

namespace keepfront {

constexpr float MoveDuration = 0.25f;
constexpr float CardZoom = 0.85f;  // nearer than a zone

// -- moves -----------------------------------------------------------------------------------

Routine CameraMovement::ZoomToTarget(float target, bool unfreeze) {
    Signal<GameplayMobileEvent::OnZoneCameraZooming>::Send(true);
    isFrozen = true;
    float from = camera->fieldOfView;
    int32_t zoom = ++latestZoom;
    for (float t = 0; t <= 1; t += Time::Delta() / MoveDuration) {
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
    for (float t = 0; t <= 1; t += Time::Delta() / MoveDuration) {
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
    placeGliding = Tween::Move(Target(), target, duration)
                       .OnComplete([this, target] {
                           isMovedByCentering = false;
                           CameraControl::Instance().onCameraMovementFinished(target);
                       })
                       .Play();
}

// -- a view on loan ---------------------------------------------------------------------------

void CameraMovement::StopGliding(bool zoomsToo) {
    placeGliding.Kill();
    if (zoomsToo) zoomGliding.Kill();
    isMovedByCentering = false;
    goal.reset();
}

void CameraMovement::GlideTo(const View& view) {
    StopGliding(true);
    latestMove++;
    latestZoom++;
    goal = view;
    placeGliding = Tween::Move(Target(), view.place, MoveDuration)
                       .Ease(Easing::InOutSine)
                       .OnComplete([this] { goal.reset(); })
                       .Play();
    zoomGliding = Tween::Value(this, camera->fieldOfView, view.zoom, MoveDuration,
                               [this](float value) { camera->fieldOfView = value; })
                      .Ease(Easing::InOutSine)
                      .Play();
}

CameraMovement::View CameraMovement::Now() const {
    return goal.value_or(View{Target().Position(), camera->fieldOfView});
}

void CameraMovement::Borrow() {
    View now = Now();
    StopGliding(true);
    if (!playersPlace) playersPlace = now.place;
    if (!playersZoom) playersZoom = now.zoom;
}

void CameraMovement::GiveBack() {
    isChosenByPlayer = isPlacing = false;
    if (!playersPlace && !playersZoom) return;
    View view{playersPlace.value_or(Target().Position()), playersZoom.value_or(camera->fieldOfView)};
    playersPlace.reset();
    playersZoom.reset();
    GlideTo(view);
}

// What the player has moved himself stays so.
void CameraMovement::TakeOver(bool zooms) {
    StopGliding(zooms);
    playersPlace.reset();
    if (zooms) playersZoom.reset();
    isChosenByPlayer = hasOwnView = true;
}

// He needn't be led to what he has in sight, or is about to have.
void CameraMovement::ShowPlace(const Vector3& place, bool isZone) {
    View view = Now();
    float before = std::exchange(camera->fieldOfView, view.zoom);
    Vector2 seen(camera->WorldToScreen(place - view.place + Target().Position()));
    camera->fieldOfView = before;
    constexpr Vector2 Low(0.1f, 0.25f), High(0.9f, 0.85f);
    seen /= Vector2(camera->PixelSize());
    bool isInSight = glm::clamp(seen, Low, High) == seen;
    // While he is led elsewhere, only the keys beside it move there.
    if (isMovedByCentering || ((isChosenByPlayer || isZone) && isInSight)) {
        CameraControl::Instance().onMoveTargetToZoneStart();
        CameraControl::Instance().onMoveTargetToZoneStop();
        return;
    }
    Borrow();
    Start(MoveTargetToZone(place, false, {}));
    Start(ZoomToTarget(isZone ? zoomTargetZone : zoomTargetZone / 2, true));
}

// Where the land in hand could lie.
Routine CameraMovement::ShowOpenCells() {
    co_await FrameEnd();  // they are being opened
    GlideTo(WholeBoard());
}

// -- what it is told ----------------------------------------------------------------------------

void CameraMovement::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (auto event = message.As<GameplayMobileEvent>()) return Answer(*event, data);
    if (message == GameplayEvent::GameBegin || message == GameplayEvent::OnZonePlace) FitLimitsToBoard();
    if (message == GameplayEvent::OnZonePlace) {
        if (!hasOwnView) {
            auto [place, zoom] = WholeBoard();
            playersPlace = place;
            playersZoom = zoom;
        }
        GiveBack();
    }
    if (message == GameplayEvent::GameBegin && !FtueManager::IsActive()) {
        View board = WholeBoard();
        Target().SetPosition(board.place);
        camera->fieldOfView = board.zoom;
    }
    if (message == GameplayEvent::GameBegin && FtueManager::IsActive() &&
        !Signal<GameplayEvent::GameBegin>::Read(data)) {
        constexpr float LessonHeading = -134;
        rig->heading = LessonHeading;
        KeepHeading();
    }
}

void CameraMovement::Answer(GameplayMobileEvent event, const std::vector<Boxed>& data) {
    using enum GameplayMobileEvent;
    auto zoomTo = [&](float target) { Start(ZoomToTarget(target, true)); };
    switch (event) {
        case OnZoneStart:
            Borrow();
            isChosenByPlayer = false;
            Start(ShowOpenCells());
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
            if (isFingerPlaying) zoomTo(zoomTargetZone * CardZoom);
            break;
        case OnBuildingSelected: {
            auto [place, offset] = Signal<OnBuildingSelected>::Read(data);
            Borrow();
            Start(MoveTargetToZone(place, true, offset));
            break;
        }
        case OnInteractingWithUpgrades:
            if (!Signal<OnInteractingWithUpgrades>::Read(data)) GiveBack();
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
            rig->heading += Signal<OnRotateCamera>::Read(data);
            break;
        case FreezeCameraControls:
            isFrozen = Signal<FreezeCameraControls>::Read(data);
            break;
        default:
            break;
    }
}

// The player stays there.
void CameraMovement::Center(const Vector3& object, float duration, bool showsBoard) {
    playersPlace.reset();
    if (!showsBoard) return MoveToTargetPosition(object, duration);
    StopGliding(true);
    playersZoom.reset();
    View board = WholeBoard();
    MoveToTargetPosition(board.place, duration);
    Start(ZoomToTarget(board.zoom, true));
}

}  // namespace keepfront
