/*
 * Moves the camera each frame, by the player's hands or by the game's lead. Messages, lists and
 * keys leave their wishes with lead; FollowLead takes one up when the player rests, ShowBoard
 * finds the view, GlideTo starts the way there and GoOn walks it. There is one glide at a time,
 * either led or the player's own, and a led one gives way as soon as he does something. loans
 * holds views that are to be given back later, and the run's ViewHeading the side from which the
 * board is seen.
 */
#include "presentation/camera/CameraMovement.h"

#include "engine/Application.h"
#include "engine/animation/Easing.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/meta/SettingsSaveComponent.h"
#include "game/saved/ProgressSaveComponent.h"
#include "presentation/camera/BackKey.h"
#include "ui/toolkit/OverBoard.h"
#include "ui/toolkit/controls/KeyReach.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(CameraMovement)

void CameraMovement::OnWake() {
    camera = Get<Camera>();
    rig = Get<OrbitRig>();
    lead = CameraLead(rig);
    // Now() reads the camera and the rig, so both must be there by now. ResetCamera goes back to
    // this place and zoom.
    initialView = Now();
    screen = camera->PixelSize();
    if (auto* settings = SaveSystem::GetComponent<SettingsSaveComponent>()) {
        SetPanSpeed(settings->SaveData().cameraPanSpeed);
        SetZoomSpeed(settings->SaveData().cameraZoomSpeed);
    }
}

void CameraMovement::OnEnable() {
    // The handlers hold this, so OnDisable has to take off the same ones; a new one here needs its
    // RemoveAll there.
    CameraControl& control = CameraControl::Instance();
    control.onRequestInputFreeze.Add(this, [this](bool frozen) { isFrozen = frozen; });
    control.onRetry.Add(this, [this] { ResetCamera(); });
    control.onPanSpeed.Add(this, [this](float speed) { SetPanSpeed(speed); });
    control.onZoomSpeed.Add(this, [this](float speed) { SetZoomSpeed(speed); });
    control.onKeysChange.Add(this, [this](bool isRoomier) {
        if (!FtueManager::IsActive()) LeadOn(isRoomier ? Due::WhenBetter : Due::WhenHidden);
    });
    MessageRelay::Register<GameplayMobileEvent, GameplayEvent>(this);
}

void CameraMovement::OnDisable() {
    CameraControl& control = CameraControl::Instance();
    control.onRequestInputFreeze.RemoveAll(this);
    control.onRetry.RemoveAll(this);
    control.onPanSpeed.RemoveAll(this);
    control.onZoomSpeed.RemoveAll(this);
    control.onKeysChange.RemoveAll(this);
    MessageRelay::Unregister<GameplayMobileEvent, GameplayEvent>(this);
}

void CameraMovement::OnUpdate() {
    // The order matters: FollowLead asks how long the pointer has rested, which WatchPointer
    // counts and FitToWindow may set. GoOn comes after them, so that a glide just begun takes its
    // first step in the same frame.
    KeepHeading();
    WatchPointer();
    FitToWindow();
    FollowLead();
    GoOn();
    if (!Application::IsFocused() || Application::IsPaused()) BackKey::PauseWhenPlaying();
    // Cleared only after IsBusy and GoOn have read it: what is written to it later in this frame
    // still counts in the next.
    rig->headingInput = 0;
    if (!Input::Touches().empty() || Input::MousePressed(0)) isFingerPlaying = !Input::Touches().empty();
    if (Input::MousePressed(0)) isReaching = OverBoard::IsAmongGaps(Input::MousePosition());
    bool isHeld = !CameraControl::Instance().canUpdate;
    // A gesture broken off here must not go on from its old start later. IsBusy also looks at
    // grabbed and wheelZoom, and the lead would wait for them.
    if (isHeld || isFrozen || isMovedAtEdges) {
        pressed.reset();
        grabbed.reset();
        wheelZoom.reset();
        gesture = {};
    }
    // Stands before the returns for a held and a frozen view, so T works in both.
    if (Input::Pressed(Key::T) && KeyReach::HasBoard())
        MessageRelay::Dispatch(GameplayMobileEvent::OnZoneRotate);
    // Behind the curtain there is nothing to go back from.
    bool isEscape = Input::Pressed(Key::Escape) && !ViewManager::Instance().IsViewActive(ViewId::LoadingView);
    if (isHeld) {
        // A lesson holds the view, but not the player.
        if (isEscape) FtueManager::IsActive() ? BackKey::Press() : CameraControl::Instance().onReturn();
        return;
    }
    PressKeys();
    if (isMovedAtEdges) return PanAtEdges();
    if (isEscape) BackKey::Press();  // also of what is open over the rewards
    if (isFrozen) return;
    if (Input::Pressed(Key::R)) {
        Signal<GameplayEvent::OnKeyboardCommand>::Send("RerollCommand");
    }
    if (!Input::Touches().empty()) return MoveWithFingers(Input::Touches());
    MoveWithKeys();
    ZoomWithWheel();
    PanWithMouse();
}

void CameraMovement::PressKeys() {
    CameraControl& control = CameraControl::Instance();
    for (auto [key, event] : {std::pair(Key::Tab, &control.onToggleUpgrade),
                              std::pair(Key::LeftShift, &control.onToggleSpeedUp)}) {
        if (Input::Pressed(key)) (*event)(true);
        if (Input::Released(key)) (*event)(false);
    }
    if (Input::Pressed(Key::Z)) control.onToggleAutoStart();
}

// -- from view to view ------------------------------------------------------------------------

static bool IsAlike(const BoardView& one, const BoardView& other) {
    return glm::distance(one.place, other.place) < 0.01f && std::abs(one.zoom - other.zoom) < 0.01f &&
           std::abs(std::remainder(one.heading - other.heading, 360.0f)) < 0.01f;
}

static bool IsPressed() { return Input::MouseHeld(0) || !Input::Touches().empty(); }

BoardView CameraMovement::Now() const {
    // On the player's own glide its goal counts, so orders add up: at 0 on the way to 90, another
    // turn by 90 leads to 180. On a led one it is what he sees at this moment.
    const bool isOnHisWay = glide && !glide->isLed;
    BoardView view = isOnHisWay && !glide->isOnlyTurning ? glide->to : Seen();
    view.heading = std::remainder(isOnHisWay ? glide->to.heading : rig->heading, 360.0f);
    return view;
}

// At once, without a glide. One still under way would take the view back in the next GoOn, so
// ResetCamera drops it first.
void CameraMovement::Show(const BoardView& view) {
    Target().SetPosition(view.place);
    camera->fieldOfView = view.zoom;
    rig->heading = view.heading;
}

void CameraMovement::GlideTo(const BoardView& view, float seconds, bool isLed) {
    if (IsAlike(view, isLed && glide ? glide->to : Now())) return;
    if (!isLed) PauseLead();
    glide = {.from = Seen(), .to = view, .seconds = seconds, .isLed = isLed};
    // The short way round: from 170 to -170 the goal becomes 190, and the mix turns by 20 degrees
    // instead of 340. Now() brings it back into the usual range.
    glide->to.heading = rig->heading + std::remainder(view.heading - rig->heading, 360.0f);
}

void CameraMovement::GoOn() {
    // A led glide ends when he is no longer resting. His own only waits while he presses, and then
    // goes on from where it stood.
    if (glide && glide->isLed && !IsResting()) PauseLead();
    if (!glide || IsPressed()) return;
    auto& [from, to, seconds, passed, isLed, isOnlyTurning] = *glide;
    // Both ends take his heading, so the glide stops turning but still brings place and zoom to
    // their goal.
    if (rig->headingInput != 0) from.heading = to.heading = rig->heading;  // he turns it himself
    passed += Time::RealDelta();
    // Held at 1, so that a long last frame ends exactly on the goal and not beyond it.
    const float way = Eased(Easing::InOutSine, std::min(passed / seconds, 1.0f));
    if (!isOnlyTurning) {
        Target().SetPosition(glm::mix(from.place, to.place, way));
        camera->fieldOfView = glm::mix(from.zoom, to.zoom, way);
    }
    if (from.heading != to.heading) rig->heading = glm::mix(from.heading, to.heading, way);
    if (passed >= seconds) glide.reset();
}

// -- where the game leads it ------------------------------------------------------------------

void CameraMovement::ResetCamera() {
    glide.reset();
    loans = {};
    lead = CameraLead(rig);
    hasOwnView = false;
    Show({initialView.place, initialView.zoom, rig->heading});
}

void CameraMovement::Begin(bool isContinued) {
    // Has to come first: it makes a new lead, and lead.Begin keeps its view in there for later.
    ResetCamera();
    FitLimitsToBoard();
    Show(lead.Begin(initialView, isContinued));
}

// The view widens with the board, and never leaves it.
void CameraMovement::FitLimitsToBoard() {
    const auto& zones = ProgressSaveComponent::Run().Zones;
    if (zones.empty()) return;
    constexpr float ZoneHalf = 2;  // tiles
    Vector2 low(1e9f), high(-1e9f);
    for (const ZoneSavedData& zone : zones) {
        Vector2 middle = Vector2(zone.Cell().X, zone.Cell().Y) * CameraLead::ZoneSide;
        low = glm::min(low, middle - ZoneHalf);
        high = glm::max(high, middle + ZoneHalf);
    }
    // The target may go as far as the middles of the outermost tiles: a single zone in cell 0
    // gives -2 to 2.
    boundariesX = {low.x, high.x};
    boundariesZ = {low.y, high.y};

    Vector2 extent = 2.0f * (high - low) - (low + high) / 2.0f;
    Vector2 screen(camera->PixelSize());
    float seen = extent.y / extent.x > screen.x / screen.y ? extent.x : extent.y;
    zoomLimit.SetMax(std::max(2 * std::atan(seen / 2 / rig->distance) * RadiansToDegrees, zoomTargetZone));
}

// Who moves the pointer is about to press what he sees.
void CameraMovement::WatchPointer() {
    constexpr float Steady = 4;  // pixels
    const Vector2 now = Input::MousePosition();
    rest += Time::RealDelta();
    if (!IsPressed() && glm::distance(now, pointer) < Steady) return;
    // Moves along only after 4 pixels, so a slow drift adds up too: at one pixel a frame, the
    // fourth frame ends the rest.
    pointer = now;
    rest = 0;
}

// He aims at something, moves the view, or reads.
bool CameraMovement::IsBusy() const {
    ViewManager& views = ViewManager::Instance();
    // Whatever is true here keeps FollowLead waiting, and breaks off a led glide in GoOn.
    return IsPressed() || grabbed || wheelZoom || rig->headingInput != 0 || isMovedByCentering ||
           Services::GamePlayContextService().IsPlaceBuildingActive() ||
           views.IsViewActive(ViewId::BuildingView) || views.IsViewActive(ViewId::ThreatReportView);
}

bool CameraMovement::IsResting() const {
    constexpr float Rest = 0.5f;
    return rest >= Rest && !IsBusy();
}

void CameraMovement::LeadOn(Due why) {
    // Otherwise the wish is dropped, not kept for later.
    if (IsLed() || loans.Has(Loan::Building)) lead.Ask(why);
}

void CameraMovement::PauseLead() {
    if (!glide || !glide->isLed) return;
    glide.reset();
    // WhenBetter is enough to go on: Find has already written the goal's heading to the run, so a
    // view stopped halfway through a turn doesn't match it and is moved again.
    LeadOn(Due::WhenBetter);
}

// He sees the board from where he is now, also when the view was about to turn.
void CameraMovement::EndLead() {
    // Comes first, as it may ask anew, and that wish must be laid to rest too. With the led glide
    // gone, Now() gives the heading he really sees.
    PauseLead();
    if (!lead.IsDue()) return;
    lead.Rest();
    ProgressSaveComponent::Run().ViewHeading = Now().heading;
}

// At once: nobody aims at anything in a window whose size has just changed.
void CameraMovement::FitToWindow() {
    const glm::ivec2 size = camera->PixelSize();
    if (std::exchange(screen, size) == size || !ViewManager::Instance().IsViewActive(ViewId::GameHUD)) return;
    FitLimitsToBoard();
    if (!FtueManager::IsActive()) LeadOn(Due::WhenBetter);
    // More than IsResting wants, so FollowLead needn't wait for the pointer in this frame; the
    // keys must still stand still for a moment.
    rest = 1;
}

void CameraMovement::FollowLead() {
    // What he has chosen in a list he looks at until he closes it.
    if (!lead.IsDue() || (OverBoard::IsAnyUnfolded() && loans.Has(Loan::Building))) return;
    const Due why = lead.TakeWhenCalm(IsResting());
    if (why == Due::No) return;
    // The loan for a building ends here, and the board is judged from the view that comes out of
    // it. Who is no longer led just goes there.
    const BoardView before = loans.Return(Loan::Building, Now()),
                    view = IsLed() ? ShowBoard(why, before) : before;
    constexpr float Pace = 30;  // degrees a second: he sees where his towers go
    // Measured round the circle: a turn by 45 degrees makes the way 1.5 seconds longer.
    const float turn = std::abs(std::remainder(view.heading - rig->heading, 360.0f));
    GlideTo(view, LeadSeconds + turn / Pace, IsLed());
}

// A list that the player has opened may push the board aside, until he closes it.
BoardView CameraMovement::ShowBoard(Due why, const BoardView& from) {
    // Find judges the view that a list has pushed aside, not the one beside the list. If the two
    // still differ, the board's view is lent again, or there would be nothing to go back to.
    const auto [board, beside] = lead.Find(why, loans.Return(Loan::List, from), Now());
    if (!IsAlike(board, beside)) loans.Lend(Loan::List, board);
    return beside;
}

}  // namespace keepfront
