/*
 * Works out from where the whole board can be seen, and when the view may move there. Board
 * gathers boxes round the land, towers, open cells and path exits into a BoardFit, which Begin,
 * Find and BetterSide ask for the nearest view. Ask notes a wish, TakeWhenCalm hands it out once
 * things stand still, and its caller passes it on to Find. The heading lives in the saved run, so
 * that Find and a continued run keep to the same side, while earlier holds the latest views for a
 * way back.
 */
#include "presentation/camera/CameraLead.h"

#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/places/GroundPlan.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/flow/FtueManager.h"
#include "game/meta/SettingsSaveComponent.h"
#include "game/saved/ProgressSaveComponent.h"
#include "ui/toolkit/OverBoard.h"

namespace keepfront {

// -- the board --------------------------------------------------------------------------------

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

BoardFit CameraLead::Screen(bool withLists, float width) const {
    const Renderer& renderer = Renderer::Current();
    Rect safe = renderer.SafeArea();
    // width counts from the left of the screen, so the safe area's own left is taken off: with
    // safe.x 100 and width 1500, 1400 pixels remain. The default of 1e9 leaves the safe area
    // whole.
    safe.width = std::min(safe.width, width - safe.x);
    return {*rig, Vector2(renderer.ScreenSize()), safe, OverBoard::Places(withLists)};
}

// All that is to be seen: the land and what can be built there, the headquarters, and from where the foes
// come.
BoardFit CameraLead::Board(bool withLists) const {
    constexpr float Tower = 1;
    constexpr Vector3 Headquarters(1.2f, 4.6f, 1.2f);
    BoardFit board = Screen(withLists);
    auto add = [&](const Vector3& middle, const Vector3& half) {
        // Only x and z of half are halves, its y is the full height: the headquarters reach from
        // (-1.2, 0, -1.2) to (1.2, 4.6, 1.2).
        board.Add(middle - half * Vector3(1, 0, 1), middle + half);
    };
    for (const ZoneSavedData& zone : ProgressSaveComponent::Run().Zones) {
        const Vector3 middle = Vector3(zone.Cell().X, 0, zone.Cell().Y) * ZoneSide;
        add(middle, {ZoneSide / 2, 0, ZoneSide / 2});
        for (int32_t i = 0; i < 25; i++) {
            const Vector3 place = middle + Vector3(i % 5 - 2, 0, i / 5 - 2);
            const TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(
                {static_cast<int32_t>(place.x), static_cast<int32_t>(place.z)});
            const int32_t height = tile ? tile->TileHeight() : 0;
            if (height > 0) add(place, {0.4f, GroundPlan::Surface(height) + Tower, 0.4f});
        }
    }
    add({}, Headquarters);
    const std::vector<Vector3> cells = OpenCells();
    for (const Vector3& cell : cells) add(cell, {ZoneSide / 2, Hovering, ZoneSide / 2});
    // The exits join in only when no cell is open; until then their arrows may lie outside the
    // view.
    if (!cells.empty() || !PathsManager::Instance()) return board;
    for (const PathExit& exit : PathsManager::Instance()->GetExits(true)) {
        const Vector3 end(exit.ExitPoint.X, 0, exit.ExitPoint.Y),
            before(exit.PreviousPoint.X, 0, exit.PreviousPoint.Y);
        constexpr float ArrowsEnd = 2;
        add(end + (end - before) * ArrowsEnd, {0.3f, 0, 0.3f});
    }
    return board;
}

// -- where he sees it from --------------------------------------------------------------------

void CameraLead::Ask(Due why) {
    // The order of Due is its strength: after FromAnySide, a WhenHidden changes nothing but starts
    // the calm anew.
    due = std::max(due, why);
    calm = 0;
}

CameraLead::Due CameraLead::TakeWhenCalm(bool isResting) {
    std::vector<Rect> places = OverBoard::Places();
    const bool isCalm = isResting && places == keys;
    keys = std::move(places);
    // Has to run every frame while something is due, since it adds up frame times. A moved key or
    // a busy player sets it back to 0; at 0.03 s a frame, the fourth calm one reaches 0.12 and
    // passes.
    calm = isCalm ? calm + Time::RealDelta() : 0;
    constexpr float Calm = 0.1f;
    return calm < Calm ? Due::No : std::exchange(due, Due::No);
}

// Another side, if lengths grow by a third there. After half a quarter turn he still finds his towers. Where
// tiles lie along the screen, the board looks flat.
BoardView CameraLead::BetterSide(const BoardView& view, const BoardFit& board) {
    constexpr float Worth = 4.0f / 3, Step = 15, Most = 45, Flat = 10;
    auto* settings = SaveSystem::GetComponent<SettingsSaveComponent>();
    if (FtueManager::IsActive() || (settings && settings->SaveData().IsHeadingChosen)) return view;
    // Lengths on the screen go with the tangent of half the angle, not with the angle: 50 degrees
    // give 0.466, so another side needs 0.350 or less, about 38.5 degrees.
    auto width = [](const BoardView& one) { return std::tan(one.zoom * DegreesToRadians / 2); };
    BoardView best = view;
    for (float turn = -Most; turn <= Most; turn += Step) {
        const float heading = std::remainder(view.heading + turn, 360.0f);
        if (std::abs(std::remainder(heading, 90.0f)) < Flat) continue;
        const BoardView one = board.Nearest(heading, Nearest);
        if (one.zoom < best.zoom) best = one;
    }
    return width(best) * Worth <= width(view) ? best : view;
}

// A lesson has its own side, and shows what it speaks of.
BoardView CameraLead::Begin(const BoardView& usual, bool isContinued) {
    std::optional<float>& heading = ProgressSaveComponent::Run().ViewHeading;
    constexpr float LessonHeading = -134;
    if (FtueManager::IsActive()) {
        if (!isContinued) heading = LessonHeading;
        return {usual.place, usual.zoom, heading.value_or(usual.heading)};
    }
    auto& settings = *SaveSystem::GetComponent<SettingsSaveComponent>();
    bool& isChosen = settings.SaveData().IsHeadingChosen;
    if (!isContinued && std::exchange(isChosen, false)) settings.SetDirty();
    // A new run has just lost its chosen flag, so there the settings count only if the run has no
    // heading yet. In a continued run, a chosen heading wins over the saved one.
    if (isChosen || !heading) heading = settings.SaveData().cameraHeading.value_or(usual.heading);
    return earlier.front() = Board(false).Nearest(*heading, Nearest);
}

CameraLead::Views CameraLead::Find(Due why, const BoardView& from, const BoardView& now) {
    auto isAsGood = [](const BoardView& one, const BoardView& best, const BoardFit& fit) {
        constexpr float Worth = 1.06f;  // nobody is moved for less
        return one.heading == best.heading && one.zoom <= best.zoom * Worth && !fit.Hides(one);
    };
    auto mayStay = [&](const BoardView& one, const BoardView& best, const BoardFit& fit) {
        // Zoom doesn't count here: while nothing is hidden he stays, even if he could be much
        // nearer.
        if (why == Due::WhenHidden) return one.heading == best.heading && !fit.Hides(one);
        return why != Due::Anyway && isAsGood(one, best, fit);
    };
    const BoardFit fit = Board(false);
    std::optional<float>& heading = ProgressSaveComponent::Run().ViewHeading;
    // The side comes from the run first: a from that is still turned elsewhere fails the test of
    // equal headings, and is moved.
    const BoardView whole = fit.Nearest(heading.value_or(from.heading), Nearest),
                    best = why == Due::FromAnySide ? BetterSide(whole, fit) : whole;
    BoardView board = from;
    if (!mayStay(from, best, fit)) {
        // After a wave he finds all where it was before.
        auto known =
            std::ranges::find_if(earlier, [&](const BoardView& one) { return isAsGood(one, best, fit); });
        board = known == earlier.end() ? best : *known;
        // The oldest comes to the front and is overwritten: of A, B, C, D there remain the new
        // one, A, B and C.
        std::ranges::rotate(earlier, earlier.end() - 1);
        earlier.front() = board;
    }
    heading = board.heading;
    const BoardFit free = Board();
    if (!OverBoard::IsAnyUnfolded() || !free.Hides(board)) return {board, board};
    const BoardView beside = free.Nearest(board.heading, Nearest);
    // The same rule, but for the view he has now: he isn't pushed again while the board is still
    // free beside the list. Anyway moves him all the same.
    return {board, mayStay(now, beside, free) ? now : beside};
}

}  // namespace keepfront
