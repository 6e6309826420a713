/*
 * Sets how far the view may pan and widen for the land laid so far, and finds views that show the
 * whole board. FitLimitsToBoard writes the pan boundaries and the zoom limit. Board collects boxes
 * round what must be seen, and WholeBoard and ShowBesideLists ask the resulting BoardFit for the
 * nearest view; the latter keeps the view it had to leave in home.
 */
#include "engine/render/Renderer.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/places/GroundPlan.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/meta/ProgressDataService.h"
#include "game/saved/ProgressSaveData.h"
#include "presentation/camera/CameraMovement.h"
#include "ui/toolkit/OverBoard.h"

namespace keepfront {

constexpr float ZoneHalf = 2, ZoneSide = 5;  // tiles

// The view widens with the board, and never leaves it.
void CameraMovement::FitLimitsToBoard() {
    const auto& zones = Services::ProgressDataService().ProgressSaveData().Zones;
    float depth = glm::dot(Target().Position() - GetTransform().Position(), GetTransform().Forward());
    // Without land, or with the target behind the camera, the old limits stay; the depth is a
    // divisor below, so 0 must not get there.
    if (zones.empty() || depth <= 0) return;
    Vector2 low(1e9f), high(-1e9f);
    for (const ZoneSavedData& zone : zones) {
        Vector2 middle = Vector2(zone.Cell().X, zone.Cell().Y) * ZoneSide;
        // Zones in cells 0 and 1 along x give -2 to 7: the limits run through the middles of the
        // outermost tiles, half a tile inside the edge of the land.
        low = glm::min(low, middle - ZoneHalf);
        high = glm::max(high, middle + ZoneHalf);
    }
    boundariesX = {low.x, high.x};
    boundariesZ = {low.y, high.y};

    Vector2 extent = 2.0f * (high - low) - (low + high) / 2.0f;
    Vector2 screen(camera->PixelSize());
    float seen = extent.y / extent.x > screen.x / screen.y ? extent.x : extent.y;
    // Turns a length seen at this depth into an angle: 20 at a depth of 20 give about 53 degrees.
    // The limit doesn't fall below zoomTargetZone, however small the board.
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

BoardFit CameraMovement::Screen(bool withLists) const {
    return {*rig, Vector2(camera->PixelSize()), Renderer::Current().SafeArea(), OverBoard::Places(withLists)};
}

// All that is to be seen: the land and what can be built there, the headquarters, and from where the foes
// come.
BoardFit CameraMovement::Board(bool withLists) const {
    constexpr float Hovering = 2.6f, Tower = 1;
    constexpr Vector3 Headquarters(1.2f, 4.6f, 1.2f);
    BoardFit board = Screen(withLists);
    auto add = [&](const Vector3& middle, const Vector3& half) {
        board.Add(middle - half * Vector3(1, 0, 1), middle + half);
    };
    for (const ZoneSavedData& zone : Services::ProgressDataService().ProgressSaveData().Zones) {
        const Vector3 middle = Vector3(zone.Cell().X, 0, zone.Cell().Y) * ZoneSide;
        add(middle, {ZoneSide / 2, 0, ZoneSide / 2});
        for (int32_t i = 0; i < 25; i++) {
            // Counts through the 5 by 5 tiles round the middle: i = 7 gives x 0 and z -1 from
            // there.
            const Vector3 place = middle + Vector3(i % 5 - 2, 0, i / 5 - 2);
            const TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(
                {static_cast<int32_t>(place.x), static_cast<int32_t>(place.z)});
            const int32_t height = tile ? tile->TileHeight() : 0;
            // Missing tiles and those of height 0 add nothing, as the zone's flat box already
            // covers them.
            if (height > 0) add(place, {0.4f, GroundPlan::Surface(height) + Tower, 0.4f});
        }
    }
    add({}, Headquarters);
    const std::vector<Vector3> cells = OpenCells();
    for (const Vector3& cell : cells) add(cell, {ZoneSide / 2, Hovering, ZoneSide / 2});
    if (!cells.empty() || !PathsManager::Instance()) return board;
    for (const PathExit& exit : PathsManager::Instance()->GetExits(true)) {
        const Vector3 end(exit.ExitPoint.X, 0, exit.ExitPoint.Y),
            before(exit.PreviousPoint.X, 0, exit.PreviousPoint.Y);
        constexpr float ArrowsEnd = 2;
        // Goes on past the exit by two more steps of the path: from 6 over 7, the box lies round
        // 9.
        add(end + (end - before) * ArrowsEnd, {0.3f, 0, 0.3f});
    }
    return board;
}

constexpr float Nearest = 9;  // a small board needn't fill the screen

BoardView CameraMovement::WholeBoard(float heading) const { return Board(false).Nearest(heading, Nearest); }

// A list that the player has opened may push the view aside, until he closes it.
BoardView CameraMovement::ShowBesideLists(const BoardView& board) {
    // Cleared first, so that after a call home is set only if a list has really pushed the view
    // aside.
    home.reset();
    if (!OverBoard::IsAnyUnfolded()) return board;
    const BoardFit fit = Board();
    if (!fit.Hides(board)) return board;
    home = board;
    return fit.Nearest(board.heading, Nearest);
}

}  // namespace keepfront
