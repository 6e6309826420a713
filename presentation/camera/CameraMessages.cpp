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
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraZooming, {true});
    isFrozen = true;
    float from = camera->fieldOfView;
    int32_t zoom = ++latestZoom;
    for (float t = 0; t <= 1; t += Time::Delta() / MoveDuration) {
        if (zoom == latestZoom) camera->fieldOfView = glm::mix(from, target, t);
        co_await NextFrame();
    }
    if (unfreeze) isFrozen = false;
    if (zoom == latestZoom) camera->fieldOfView = target;
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraZooming, {false});
    co_await FrameEnd();
    CameraControl::Instance().onCameraZoomFinished();
}

Routine CameraMovement::MoveTargetToZone(Vector3 target, bool unfreeze, Vector2 screenSpaceOffset) {
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraMoving, {true});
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
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraMoving, {false});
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
}

void CameraMovement::Borrow() {
    StopGliding(true);
    if (!playersPlace) playersPlace = Target().Position();
    if (!playersZoom) playersZoom = camera->fieldOfView;
}

void CameraMovement::GiveBack() {
    StopGliding(true);
    isChosenByPlayer = isPlacing = false;
    latestMove++;
    latestZoom++;
    Vector3 place = playersPlace.value_or(Target().Position());
    place.x = std::clamp(place.x, boundariesX.x, boundariesX.y);
    place.z = std::clamp(place.z, boundariesZ.x, boundariesZ.y);
    placeGliding = Tween::Move(Target(), place, MoveDuration)
                       .Ease(Easing::InOutSine)
                       .OnComplete([this] { playersPlace.reset(); })
                       .Play();
    float zoom = camera->fieldOfView;
    zoomGliding = Tween::Value(this, zoom, playersZoom.value_or(zoom), MoveDuration,
                               [this](float value) { camera->fieldOfView = value; })
                      .Ease(Easing::InOutSine)
                      .OnComplete([this] { playersZoom.reset(); })
                      .Play();
}

// What the player has moved himself stays so.
void CameraMovement::TakeOver(bool zooms) {
    StopGliding(zooms);
    playersPlace.reset();
    if (zooms) playersZoom.reset();
    isChosenByPlayer = true;
}

// He needn't be led to what he has in sight.
void CameraMovement::ShowPlace(const Vector3& place, float zoom) {
    Vector2 seen = Vector2(camera->WorldToScreen(place)) / Vector2(camera->PixelSize());
    constexpr Vector2 Low(0.1f, 0.25f), High(0.9f, 0.85f);
    bool isInSight = glm::clamp(seen, Low, High) == seen;
    if (isChosenByPlayer && isInSight) {
        CameraControl::Instance().onMoveTargetToZoneStart();
        CameraControl::Instance().onMoveTargetToZoneStop();
        return;
    }
    Borrow();
    Start(MoveTargetToZone(place, false, {}));
    Start(ZoomToTarget(zoom, true));
}

// -- what it is told ----------------------------------------------------------------------------

void CameraMovement::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (auto event = message.As<GameplayMobileEvent>()) return Answer(*event, data);
    if (message == GameplayEvent::GameBegin || message == GameplayEvent::OnZonePlace) FitLimitsToBoard();
    if (message == GameplayEvent::OnZonePlace) GiveBack();
    if (message == GameplayEvent::GameBegin && !data.empty() && data[0].Get<bool>()) {
        View board = WholeBoard();  // whoever comes back sees all that he has
        Target().SetPosition(board.place);
        camera->fieldOfView = board.zoom;
    }
    constexpr float lessonHeading = -134;
    if (message == GameplayEvent::GameBegin && FtueManager::IsActive()) rig->heading = lessonHeading;
}

void CameraMovement::Answer(GameplayMobileEvent event, const std::vector<Boxed>& data) {
    auto flag = [&](size_t index) { return data.size() > index && data[index].Get<bool>(); };
    auto zoomTo = [&](float target) { Start(ZoomToTarget(target, true)); };
    switch (event) {
        case GameplayMobileEvent::OnZoneStart:
            Borrow();
            isChosenByPlayer = false;
            if (zoomLimit.Max() - zoomLimit.Min() > 10) zoomTo(zoomLimit.Max() * 0.75f);
            break;
        case GameplayMobileEvent::OnZonePreviewShown:
            if (isMovedByCentering) {  // the zone's keys wait for the view
                CameraControl::Instance().onMoveTargetToZoneStart();
                CameraControl::Instance().onMoveTargetToZoneStop();
                break;
            }
            ShowPlace(data.at(0).Get<Vector3>(), flag(1) ? zoomTargetZone / 2 : zoomTargetZone);
            break;
        case GameplayMobileEvent::OnZoneConfirm:
            isFrozen = false;
            break;
        case GameplayMobileEvent::OnBuildingPlacementCameraLock:
            isMovedAtEdges = flag(0);
            hasLeftEdge = false;
            break;
        case GameplayMobileEvent::StartBuildingPlacement:
            if (data.empty() || flag(0)) break;
            Borrow();
            isChosenByPlayer = false;
            isPlacing = true;
            zoomTo(zoomTargetZone * CardZoom);
            break;
        case GameplayMobileEvent::OnBuildingSelected:
            Borrow();
            Start(MoveTargetToZone(data.at(0).Get<Vector3>(), true, data.at(1).Get<Vector2>()));
            break;
        case GameplayMobileEvent::OnInteractingWithUpgrades:
            if (!flag(0)) GiveBack();
            break;
        case GameplayMobileEvent::CenterCameraOnObject:
            Center(data.at(0).Get<Vector3>(), data.at(1).Get<float>(), flag(2));
            break;
        case GameplayMobileEvent::OnBuildingConfirm:
            isFrozen = false;
            if (FtueManager::IsActive() && !CameraControl::Instance().canUpdate) {
                Start(MoveTargetToZone(data.at(0).Get<Vector3>(), true, {}));
                zoomTo(zoomLimit.Max() / 2);
                isPlacing = false;
            }
            [[fallthrough]];
        case GameplayMobileEvent::CancelBuildingPlacement:
            if (isPlacing) GiveBack();
            break;
        case GameplayMobileEvent::OnRotateCamera:
            rig->heading += data.at(0).Get<float>();
            break;
        case GameplayMobileEvent::FreezeCameraControls:
            isFrozen = flag(0);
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
