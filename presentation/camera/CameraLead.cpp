#include "engine/animation/Easing.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/flow/FtueManager.h"
#include "game/meta/SettingsSaveComponent.h"
#include "game/saved/ProgressSaveComponent.h"
#include "presentation/camera/CameraMovement.h"
#include "ui/toolkit/OverBoard.h"

namespace keepfront {

// -- gliding ----------------------------------------------------------------------------------

void CameraMovement::StopGliding(bool zoomsToo) {
    centering.Kill();
    isMovedByCentering = false;
    if (!glide) return;
    glide->moves = false;
    if (zoomsToo) glide->zooms = false;
}

void CameraMovement::GlideTo(const BoardView& view, float seconds) {
    StopGliding(true);
    latestMove++;
    latestZoom++;
    const BoardView from{Target().Position(), camera->fieldOfView, rig->heading};
    glide = {.from = from, .to = view, .seconds = seconds};
    glide->to.heading = from.heading + std::remainder(view.heading - from.heading, 360.0f);
}

BoardView CameraMovement::Now() const {
    BoardView now{Target().Position(), camera->fieldOfView, rig->heading};
    if (!glide) return now;
    if (glide->moves) now.place = glide->to.place;
    if (glide->zooms) now.zoom = glide->to.zoom;
    now.heading = glide->to.heading;
    return now;
}

static bool IsPressed() { return Input::MouseHeld(0) || !Input::Touches().empty(); }

void CameraMovement::GoOn() {
    if (!glide || IsPressed()) return;
    auto& [from, to, seconds, passed, moves, zooms] = *glide;
    if (rig->headingInput != 0) from.heading = to.heading = rig->heading;  // he turns it himself
    passed += Time::RealDelta();
    const float way = Eased(Easing::InOutSine, std::min(passed / seconds, 1.0f));
    if (moves) Target().SetPosition(glm::mix(from.place, to.place, way));
    if (zooms) camera->fieldOfView = glm::mix(from.zoom, to.zoom, way);
    if (from.heading != to.heading) rig->heading = glm::mix(from.heading, to.heading, way);
    if (passed >= seconds) glide.reset();
}

// -- from where -------------------------------------------------------------------------------

// The player's own choice, for all runs.
void CameraMovement::KeepHeading() {
    if (!isTurning || rig->headingInput != 0) return;
    isTurning = false;
    if (hasOwnView) home.reset();
    LeadOn(Due::Anyway);
    auto* settings = SaveSystem::GetComponent<SettingsSaveComponent>();
    if (!settings) return;
    settings->SaveData().cameraHeading = Now().heading;
    settings->SaveData().IsHeadingChosen = true;
    settings->SetDirty();
}

void CameraMovement::Turn(float degrees) {
    BoardView view = Now();
    view.heading += degrees;
    if (!hasOwnView && !IsBusy()) view = ShowBesideLists(WholeBoard(view.heading));
    GlideTo(view, 0.35f);
    isTurning = true;
}

// A long board lies along the screen, if that brings it nearer by a sixth: once in a run, and not while it is
// near anyway. The player may have chosen his side.
BoardView CameraMovement::BestSide(const BoardView& view) const {
    auto* settings = SaveSystem::GetComponent<SettingsSaveComponent>();
    const bool isChosen = ProgressSaveComponent::Run().ViewHeading || view.zoom < zoomTargetZone;
    if (FtueManager::IsActive() || isChosen || (settings && settings->SaveData().IsHeadingChosen))
        return view;
    auto width = [](const BoardView& one) { return std::tan(one.zoom * DegreesToRadians / 2); };
    // Of two that are nearly alike it is always the same one, so that a run goes on as it was left.
    constexpr float Worth = 7.0f / 6, Alike = 1.05f;
    const BoardView left = WholeBoard(view.heading - 90), right = WholeBoard(view.heading + 90),
                    best = width(right) * Alike < width(left) ? right : left;
    return width(best) * Worth <= width(view) ? best : view;
}

// -- where the game leads it ------------------------------------------------------------------

void CameraMovement::Begin(bool isContinued) {
    FitLimitsToBoard();
    earlier.fill({});
    home.reset();
    givenBack.reset();
    hasOwnView = isLandInHand = isReading = isElsewhere = false;
    const auto& settings = SaveSystem::GetComponent<SettingsSaveComponent>()->SaveData();
    std::optional<float>& heading = ProgressSaveComponent::Run().ViewHeading;
    const bool isLesson = FtueManager::IsActive();
    constexpr float LessonHeading = -134;
    if (isLesson && !isContinued) heading = LessonHeading;
    const bool isGiven = heading && (isLesson || !settings.IsHeadingChosen);
    rig->heading = isGiven ? *heading : settings.cameraHeading.value_or(initialView.heading);
    if (isLesson) return;
    const BoardView whole = WholeBoard(rig->heading), board = BestSide(whole);
    if (board.heading != whole.heading) heading = board.heading;
    rig->heading = board.heading;
    Target().SetPosition(board.place);
    camera->fieldOfView = board.zoom;
    earlier.front() = board;
}

void CameraMovement::Lead(bool mayTurnToo) {
    if (hasOwnView && !isLandInHand) return;
    due = std::max(due, Due::WhenBetter);
    isElsewhere = false;
    mayTurn |= mayTurnToo;
    calm = 0;
}

// The keys have changed, or the side from which he looks.
void CameraMovement::LeadOn(Due one) {
    if (!home && (hasOwnView || isElsewhere)) return;
    due = std::max(due, one);
    calm = 0;
}

// He aims at something, moves the view, or reads.
bool CameraMovement::IsBusy() const {
    return IsPressed() || glide || isDragging || wheelZoom || rig->headingInput != 0 || isPlacing ||
           isReading || isMovedByCentering;
}

static bool IsAlike(const BoardView& one, const BoardView& other) {
    return glm::distance(one.place, other.place) < 0.01f && std::abs(one.zoom - other.zoom) < 0.01f &&
           std::abs(std::remainder(one.heading - other.heading, 360.0f)) < 0.01f;
}

// When something has changed, the view follows once: the keys stand where they will, and the player's hands
// are free.
void CameraMovement::LeadWhenCalm() {
    if (due == Due::No) return;
    std::vector<Rect> places = OverBoard::Places();
    const bool isCalm = !IsBusy() && places == keys;
    keys = std::move(places);
    calm = isCalm ? calm + Time::RealDelta() : 0;
    constexpr float Calm = 0.1f;
    if (calm < Calm) return;
    const Due wish = std::exchange(due, Due::No);
    const BoardView now = std::exchange(givenBack, {}).value_or(Now());
    const bool isLed = !hasOwnView || isLandInHand;
    BoardView board = now;
    if (isElsewhere && OverBoard::IsAnyUnfolded()) {
        // He looks there until he closes the list.
    } else if (isLed) {
        board = FindBoard(wish, now);
    } else if (home) {
        board = *std::exchange(home, {});
    }
    if (!IsAlike(board, Now())) GlideTo(board, board.heading == now.heading ? 0.8f : 2.0f);
}

BoardView CameraMovement::FindBoard(Due wish, const BoardView& now) {
    isElsewhere = false;
    const BoardView from = home.value_or(now), whole = WholeBoard(now.heading);
    BoardView board = std::exchange(mayTurn, false) ? BestSide(whole) : whole;
    auto isAsGood = [](const BoardView& one, const BoardView& best, const BoardFit& fit) {
        constexpr float Worth = 1.06f;  // nobody is moved for less
        return one.heading == best.heading && one.zoom <= best.zoom * Worth && !fit.Hides(one);
    };
    auto mayStay = [&](const BoardView& one, const BoardView& best, const BoardFit& fit) {
        if (wish == Due::WhenHidden) return one.heading == best.heading && !fit.Hides(one);
        return wish == Due::WhenBetter && isAsGood(one, best, fit);
    };
    const BoardFit fit = Board(false);
    if (mayStay(from, board, fit)) {
        board = from;
    } else {
        // After a wave he finds all where it was before.
        auto known = std::ranges::find_if(
            earlier, [&, best = board](const BoardView& one) { return isAsGood(one, best, fit); });
        if (known != earlier.end()) board = *known;
        std::ranges::rotate(earlier, earlier.end() - 1);
        earlier.front() = board;
        if (board.heading != whole.heading) ProgressSaveComponent::Run().ViewHeading = board.heading;
    }
    const BoardView shown = ShowBesideLists(board);
    return home && mayStay(now, shown, Board()) ? now : shown;
}

}  // namespace keepfront
