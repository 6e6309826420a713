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
constexpr float BuildingZoom = 0.85f;        // nearer than a zone
constexpr float ZoneHalf = 2, ZoneSide = 5;  // tiles

Routine CameraMovement::ZoomToTarget(float target, bool unfreeze) {
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraZooming, {true});
    isFrozen = true;
    zoomUnderWay = target;
    float from = camera->fieldOfView;
    for (float t = 0; t <= 1; t += Time::Delta() / MoveDuration) {
        camera->fieldOfView = glm::mix(from, target, t);
        co_await NextFrame();
    }
    if (unfreeze) isFrozen = false;
    camera->fieldOfView = target;
    if (zoomUnderWay == target) zoomUnderWay.reset();
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraZooming, {false});
    co_await FrameEnd();
    CameraControl::Instance().onCameraZoomFinished();
}

Routine CameraMovement::MoveTargetToZone(Vector3 target, bool unfreeze, Vector2 screenSpaceOffset) {
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneCameraMoving, {true});
    CameraControl::Instance().onMoveTargetToZoneStart();
    Vector3 from = Target().Position();
    Vector3 goal = camera->ScreenToWorld(camera->WorldToScreen(target) + Vector3(screenSpaceOffset, 0));
    placeBesidePanel = goal;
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
    if (message == GameplayEvent::GameBegin && !data.empty() && data[0].Get<bool>()) ShowBoard();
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
            if (isMovedByCentering) {  // the zone's keys wait for the view
                CameraControl::Instance().onMoveTargetToZoneStart();
                CameraControl::Instance().onMoveTargetToZoneStop();
                break;
            }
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
            // Another card may follow while the view still returns from the last one.
            zoomBeforePlacement = zoomUnderWay.value_or(camera->fieldOfView);
            zoomTo(zoomTargetZone * BuildingZoom);
            break;
        case GameplayMobileEvent::OnBuildingSelected:
            LookBesidePanel(data.at(0).Get<Vector3>(), data.at(1).Get<Vector2>());
            break;
        case GameplayMobileEvent::OnInteractingWithUpgrades:
            if (!flag(0)) LeavePanel();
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

// Or where the edge of the board has stopped the view on its way there.
bool CameraMovement::IsBesidePanel() const {
    Vector3 place = placeBesidePanel;
    if (Target().Position() == place) return true;
    place.x = std::clamp(place.x, boundariesX.x, boundariesX.y);
    place.z = std::clamp(place.z, boundariesZ.x, boundariesZ.y);
    return glm::distance(Target().Position(), place) < 0.01f;
}

void CameraMovement::LookBesidePanel(const Vector3& building, const Vector2& screenSpaceOffset) {
    bool isThere = leavingPanel.IsPlaying() || IsBesidePanel();
    if (!placeBeforePanel || !isThere) placeBeforePanel = Target().Position();
    leavingPanel.Kill();
    Start(MoveTargetToZone(building, true, screenSpaceOffset));
}

// Back to where the player looked before, unless he has moved the view himself.
void CameraMovement::LeavePanel() {
    if (placeBeforePanel && IsBesidePanel() && !FtueManager::IsActive()) {
        leavingPanel = Tween::Move(Target(), *placeBeforePanel, MoveDuration)
                           .Ease(Easing::InOutSine)
                           .OnComplete([this] { placeBeforePanel.reset(); })
                           .Play();
    } else {
        placeBeforePanel.reset();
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

// Whoever comes back sees all of his board between the counters and the hand.
void CameraMovement::ShowBoard() {
    constexpr Vector2 Low(0.08f, 0.3f), High(0.92f, 0.86f);  // parts of the screen
    Vector2 screen(camera->PixelSize());
    Vector3 middle((boundariesX.x + boundariesX.y) / 2, 0, (boundariesZ.x + boundariesZ.y) / 2);
    Vector2 low, high;
    auto measure = [&] {  // as if the view stood over its middle
        low = Vector2(1e9f), high = Vector2(-1e9f);
        for (float x : {boundariesX.x, boundariesX.y}) {
            for (float z : {boundariesZ.x, boundariesZ.y}) {
                Vector3 corner = Vector3(x, 0, z) - middle + Target().Position();
                Vector2 seen = Vector2(camera->WorldToScreen(corner)) / screen;
                low = glm::min(low, seen);
                high = glm::max(high, seen);
            }
        }
    };
    measure();
    Vector2 share = (high - low) / (High - Low);
    float half = std::tan(camera->fieldOfView * DegreesToRadians / 2) * std::max(share.x, share.y);
    float fits = 2 * std::atan(half) * RadiansToDegrees;
    camera->fieldOfView = std::clamp(fits, initialFieldOfView, std::max(initialFieldOfView, zoomLimit.Max()));
    measure();
    Vector3 aside = GroundUnder((low + high) / 2.0f * screen) - GroundUnder((Low + High) / 2.0f * screen);
    Target().SetPosition(middle + aside);
}

}  // namespace keepfront
