#include "engine/animation/Tween.h"
#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/data/CameraControl.h"
#include "game/flow/FtueManager.h"
#include "game/meta/ProgressDataService.h"
#include "game/saved/ProgressSaveData.h"
#include "presentation/camera/CameraMovement.h"

namespace keepfront {

constexpr float MoveDuration = 0.25f;
constexpr float BuildingZoom = 0.85f;  // nearer than a zone
constexpr float ZoneHalf = 2, ZoneSide = 5;  // tiles

Routine CameraMovement::ZoomToTarget(float target, bool unfreeze) {
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraZooming, {true});
    isFrozen = true;
    float from = camera->fieldOfView;
    for (float t = 0; t <= 1; t += Time::Delta() / MoveDuration) {
        camera->fieldOfView = glm::mix(from, target, t);
        co_await NextFrame();
    }
    if (unfreeze) isFrozen = false;
    camera->fieldOfView = target;
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraZooming, {false});
    co_await FrameEnd();
    CameraControl::Instance().onCameraZoomFinished();
}

Routine CameraMovement::MoveTargetToZone(Vector3 target, bool unfreeze, Vector2 screenSpaceOffset) {
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraMoving, {true});
    CameraControl::Instance().onMoveTargetToZoneStart();
    Vector3 from = Target().Position();
    Vector3 goal = camera->ScreenToWorld(camera->WorldToScreen(target) + Vector3(screenSpaceOffset, 0));
    isFrozen = true;
    for (float t = 0; t <= 1; t += Time::Delta() / MoveDuration) {
        Target().SetPosition(glm::mix(from, goal, t));
        co_await NextFrame();
    }
    Target().SetPosition(goal);
    if (unfreeze) isFrozen = false;
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraMoving, {false});
    CameraControl::Instance().onCameraMovementFinished(goal);
    CameraControl::Instance().onMoveTargetToZoneStop();
}

void CameraMovement::MoveToTargetPosition(const Vector3& target, float duration) {
    Tween::Move(Target(), target, duration)
        .OnComplete([this, target] {
            isMovedByCentering = false;
            CameraControl::Instance().onCameraMovementFinished(target);
        })
        .Play();
}

void CameraMovement::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (auto event = message.As<GameplayMobileEvent>()) return Answer(*event, data);
    if (message == GameplayEvent::GameBegin || message == GameplayEvent::OnZonePlace) FitLimitsToBoard();
    constexpr float lessonHeading = -134;
    if (message == GameplayEvent::GameBegin && FtueManager::IsActive()) rig->heading = lessonHeading;
}

void CameraMovement::Answer(GameplayMobileEvent event, const std::vector<Boxed>& data) {
    auto flag = [&](size_t index) { return data.size() > index && data[index].Get<bool>(); };
    auto zoomTo = [&](float target) { Start(ZoomToTarget(target, true)); };
    switch (event) {
        case GameplayMobileEvent::OnZoneStart:
            if (zoomLimit.Max() - zoomLimit.Min() > 10) zoomTo(zoomLimit.Max() * 0.75f);
            break;
        case GameplayMobileEvent::OnZonePreviewShown:
            if (isMovedByCentering) break;
            Start(MoveTargetToZone(data.at(0).Get<Vector3>(), false, {}));
            zoomTo(flag(1) ? zoomTargetZone * BuildingZoom : zoomTargetZone);
            break;
        case GameplayMobileEvent::OnZoneConfirm:
            isFrozen = false;
            break;
        case GameplayMobileEvent::OnBuildingPlacementCameraLock:
            isMovedAtEdges = flag(0);
            break;
        case GameplayMobileEvent::StartBuildingPlacement:
            if (data.empty() || flag(0)) break;
            zoomBeforePlacement = camera->fieldOfView;
            zoomTo(zoomTargetZone * BuildingZoom);
            break;
        case GameplayMobileEvent::OnBuildingSelected:
            Start(MoveTargetToZone(data.at(0).Get<Vector3>(), true, data.at(1).Get<Vector2>()));
            break;
        case GameplayMobileEvent::CenterCameraOnObject:
            isMovedByCentering = true;
            MoveToTargetPosition(data.at(0).Get<Vector3>(), data.at(1).Get<float>());
            if (flag(2)) zoomTo(zoomLimit.Max());
            break;
        case GameplayMobileEvent::OnBuildingConfirm:
            isFrozen = false;
            if (FtueManager::IsActive()) {
                Start(MoveTargetToZone(data.at(0).Get<Vector3>(), true, {}));
                zoomTo(zoomLimit.Max() / 2);
            }
            [[fallthrough]];
        case GameplayMobileEvent::CancelBuildingPlacement:
            if (zoomBeforePlacement) zoomTo(*std::exchange(zoomBeforePlacement, std::nullopt));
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

// The view widens with the board, and never leaves it.
void CameraMovement::FitLimitsToBoard() {
    const auto& zones = Services::ProgressDataService().ProgressSaveData().Zones;
    float depth = glm::dot(Target().Position() - GetTransform().Position(), GetTransform().Forward());
    if (zones.empty() || depth <= 0) return;
    Vector2 low(1e9f), high(-1e9f);
    for (const ZoneSavedData& zone : zones) {
        Vector2 middle = Vector2(zone.Cell().X, zone.Cell().Y) * ZoneSide;
        low = glm::min(low, middle - ZoneHalf);
        high = glm::max(high, middle + ZoneHalf);
    }
    boundariesX = {low.x, high.x};
    boundariesZ = {low.y, high.y};

    Vector2 extent = 2.0f * (high - low) - (low + high) / 2.0f;
    Vector2 screen(camera->PixelSize());
    float seen = extent.y / extent.x > screen.x / screen.y ? extent.x : extent.y;
    zoomLimit.SetMax(std::max(2 * std::atan(seen / 2 / depth) * RadiansToDegrees, zoomTargetZone));
}

}  // namespace keepfront
