#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/meta/ProgressDataService.h"
#include "game/saved/ProgressSaveData.h"
#include "presentation/camera/CameraMovement.h"

namespace keepfront {

constexpr float ZoneHalf = 2, ZoneSide = 5;  // tiles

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

// Where a zone in hand could lie.
static std::vector<Vector3> OpenCells() {
    std::vector<Vector3> middles;
    if (const ZoneManager* board = ZoneManager::Instance()) {
        board->GetEnableZoneBasement([&](ZoneBasement& cell) {
            if (cell.collider->IsOpen())
                middles.push_back(cell.collider->GetTransform().Position() * Vector3(1, 0, 1));
        });
    }
    return middles;
}

// As large as it fits between the counters and the hand, which is away while the board grows.
CameraMovement::View CameraMovement::WholeBoard() {
    std::vector<Vector3> cells = OpenCells();
    const bool isGrowing = !cells.empty();  // the land in hand hovers
    const Vector2 Low(0.08f, isGrowing ? 0.16f : 0.3f);
    Vector2 High(0.92f, isGrowing ? 0.8f : 0.86f);  // of the screen
    for (const ZoneSavedData& zone : Services::ProgressDataService().ProgressSaveData().Zones)
        cells.push_back(Vector3(zone.Cell().X, 0, zone.Cell().Y) * ZoneSide);
    constexpr Vector3 Lamp(0, 3.8f, 0);  // the headquarters is higher than all else
    const Vector2 screen(camera->PixelSize());
    const Vector3 middle((boundariesX.x + boundariesX.y) / 2, 0, (boundariesZ.x + boundariesZ.y) / 2);
    Vector2 low, high;
    auto measure = [&] {  // as if the view stood over its middle
        low = Vector2(1e9f), high = Vector2(-1e9f);
        auto enclose = [&](const Vector3& point) {
            Vector2 seen = Vector2(camera->WorldToScreen(point - middle + Target().Position())) / screen;
            low = glm::min(low, seen);
            high = glm::max(high, seen);
        };
        enclose(Lamp);
        for (const Vector3& cell : cells) {
            for (float x : {-ZoneSide / 2, ZoneSide / 2}) {
                for (float z : {-ZoneSide / 2, ZoneSide / 2}) enclose(cell + Vector3(x, 0, z));
            }
        }
    };
    const float before = camera->fieldOfView;
    auto fit = [&] {
        measure();
        Vector2 share = (high - low) / (High - Low);
        float half = std::tan(camera->fieldOfView * DegreesToRadians / 2) * std::max(share.x, share.y);
        camera->fieldOfView = std::max(2 * std::atan(half) * RadiansToDegrees, zoomTargetZone);
        measure();
        return middle + GroundUnder((low + high) / 2.0f * screen) - GroundUnder((Low + High) / 2.0f * screen);
    };
    Vector3 place = fit();
    // In the upper corners stand counters. Where the lamp would lie under them, the board ends below.
    constexpr float Below = 0.77f, Between = 0.22f;
    Vector2 lamp = Vector2(camera->WorldToScreen(Lamp - place + Target().Position())) / screen;
    if (lamp.y > Below && std::abs(lamp.x - 0.5f) > Between) {
        High.y = Below;
        place = fit();
    }
    return {place, std::exchange(camera->fieldOfView, before)};
}

}  // namespace keepfront
