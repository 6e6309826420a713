/*
 * Plays on the board with faked mouse moves, buttons and wheel, and runs a few frames after each
 * so that the game can follow. The RunPlayer inside brings the run to the point where a zone can
 * be placed. From there cells are tried one by one until the zone in hand fits, and it stays there
 * for the placing.
 */
#include "tools/PointerPlayer.h"

#include "engine/Program.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "game/board/places/ZoneMatrixTools.h"
#include "game/flow/RunParts.h"
#include "tools/ScriptedHands.h"

namespace keepfront {

// The second coordinate of the board becomes the depth of the world; the height is 0.
static Vector3 PlaceOf(const ZoneBasement& cell) {
    return {ZoneMatrixTools::ConvertMatrixCoordToWorldCoord(cell.zonePos.X), 0,
            ZoneMatrixTools::ConvertMatrixCoordToWorldCoord(cell.zonePos.Y)};
}

PointerPlayer::PointerPlayer(const std::string& gameId, int32_t difficultyLevel)
    : run(gameId, difficultyLevel) {}

void PointerPlayer::Frames(int count) {
    for (int i = 0; i < count; i++) Program::Frame(1.0f / 30);
}

void PointerPlayer::ShowWholeBoard() {
    Bounds board;
    for (const Zone* zone : Zones().GetAllZones()) board.Enclose(PlaceOf(*zone->basement));
    // The wheel comes before the pointing, since a changed view moves the board's middle on the
    // screen.
    Input::TellWheel(-0.5f);
    Frames(1);
    PointAt(board.center);
    Input::TellMouseButton(2, true);
    // The button is down for a frame before the pointer moves, so the drag starts at the board's
    // middle.
    Frames(1);
    Input::TellMouse(Vector2(Window::Current().Size()) / 2.0f);
    Frames(1);
    Input::TellMouseButton(2, false);
    Frames(40);
}

void PointerPlayer::PointAt(const Vector3& place) {
    Input::TellMouse(Vector2(Camera::Main()->WorldToScreen(place)));
    Frames(3);  // a hover takes a moment to cool down
}

void PointerPlayer::Click(int button) {
    Input::TellMouseButton(button, true);
    Frames(1);
    Input::TellMouseButton(button, false);
    Frames(2);
}

void PointerPlayer::PlaceUntil(size_t zones) {
    while (Zones().GetAllZones().size() < zones) {
        HoldZone();
        run.Game().Place();
        Frames(2);
    }
}

ZoneBasement* PointerPlayer::HoldZone() {
    run.WaitForTurn();
    while (run.Game().IsPreparing()) run.SkipWave();
    std::vector<ZoneBasement*> cells = RunPlayer::Cells();
    // The test itself moves and clicks, so the search must stop at the first fit: that leaves the
    // zone held over the cell that is returned. When none fits the answer is null.
    auto fit = std::ranges::find_if(cells, [this](ZoneBasement* cell) { return TurnUntilItFits(*cell); });
    return fit == cells.end() ? nullptr : *fit;
}

// Clicks the zone onto the cell unless its preview is already there, then tries up to four
// directions with a right click after each that doesn't fit. A preview that vanishes ends it
// early.
bool PointerPlayer::TurnUntilItFits(ZoneBasement& cell) {
    PointAt(PlaceOf(cell));
    if (!cell.zonePreview) Click(0);
    for (int turn = 0; turn < 4 && cell.zonePreview; turn++) {
        bool isDangerous;
        if (cell.isPreviewPlacementValid(isDangerous)) return true;
        Click(1);
    }
    return false;
}

}  // namespace keepfront
