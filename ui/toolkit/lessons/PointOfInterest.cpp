/*
 * Registers an element with the service under its id, so that lessons can find it, and borrows an
 * arrow from there when one is asked for. While the arrow is held, it is placed anew each late
 * update, either over a spot in the world or at the edge of the element. The arrow must go back to
 * the service, at the latest when the element is destroyed. Frame and lock are made on first use
 * and then kept.
 */
#include "ui/toolkit/lessons/PointOfInterest.h"

#include "engine/render/Camera.h"
#include "engine/scene/NeededTemplate.h"
#include "engine/ui/Canvas.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/services/ServiceHub.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(PointOfInterest)

static PointOfInterestService* Service() { return ServiceHub::FindService<PointOfInterestService>(); }

void PointOfInterest::InitializeIfNotInitialize() {
    // Without a service the flag stays false, so that a later call can try again.
    PointOfInterestService* service = initializeDone ? nullptr : Service();
    if (!service) return;
    initializeDone = true;
    service->AddPointOfInterest(*this);
}

void PointOfInterest::OnDestroy() {
    DeactivateArrow();
    if (auto* service = initializeDone ? Service() : nullptr) service->RemovePointOfInterest(*this);
}

// -- the arrow ---------------------------------------------------------------------------------

void PointOfInterest::ActivateArrow(bool isShown) {
    PointOfInterestService* service = Service();
    // An arrow that is already held is used again; borrowing a second one would lose the first to
    // the pool.
    if (!arrow && service) arrow = service->GetPOIArrow();
    isArrowVisible = isShown;
    ShowArrow();
}

void PointOfInterest::ActivateArrow(std::function<Vector3()> newPlace, float newHeight) {
    // Place and height must be set first, since activating may place the arrow at once.
    place = std::move(newPlace);
    height = newHeight;
    ActivateArrow();
}

void PointOfInterest::DeactivateArrow() {
    // The member is emptied before the arrow is returned, so a second call finds nothing and can't
    // put the same arrow into the pool twice.
    PointOfInterestArrow* lent = std::exchange(arrow, nullptr);
    if (!lent) return;
    lent->GetObject().SetActive(false);
    if (auto* service = Service()) service->RetrieveArrow(*lent);
}

void PointOfInterest::SetArrowVisibilityState(bool isVisible) {
    if (!arrow)
        return LogWarning(*this, "NO PointOfInterest Arrow reference to work with on " + GetObject().name);
    isArrowVisible = isVisible;
    ShowArrow();
}

// Who leaves the screen takes the arrow along, and brings it back.
void PointOfInterest::ShowArrow() {
    if (!arrow) return;
    bool isShown = isArrowVisible && IsWorking();
    arrow->GetObject().SetActive(isShown);
    if (isShown) PlaceArrow();  // the place may be gone with the program
}

std::optional<Vector3> PointOfInterest::WorldPlace() const {
    // For the kind UI a given place is ignored, and the arrow goes to the element itself.
    return POIType == PointOfInterestType::Model && place ? std::optional(place()) : std::nullopt;
}

// Cards move in the hand, the view over the board.
void PointOfInterest::OnLateUpdate() {
    if (arrow) PlaceArrow();
}

// At the edge of the element that the arrow comes to. Where there is no room above, it comes from below.
void PointOfInterest::PlaceArrow() {
    ViewManager& views = ViewManager::Instance();
    if (auto target = WorldPlace()) {
        Vector2 seen = Camera::Main()
                           ? views.GetUiPositionFromWorldPos(*Camera::Main(), *target + Up * height)
                           : Vector2(0);
        return arrow->UpdateArrow(seen + OffsetPosition, ArrowDirection);
    }
    using enum keepfront::ArrowDirection;
    const Canvas& canvas = views.MainUICanvas();
    auto corners = GetRectTransform().WorldCorners();
    Vector2 low = canvas.GetTransform().InverseTransformPoint(corners[0]),
            high = canvas.GetTransform().InverseTransformPoint(corners[2]), middle = (low + high) / 2.0f;
    constexpr float Room = 220;
    // On a canvas 1080 high whose origin is its centre, the top lies at 540. An element reaching
    // up to 350 needs 570 with the room added, so an arrow pointing down is turned to point up
    // from below.
    bool isUnderTheTop = high.y + Room > canvas.GetRectTransform().Size().y / 2;
    keepfront::ArrowDirection way = ArrowDirection == Down && isUnderTheTop ? Up : ArrowDirection;
    // The arrow stands on the side opposite to its direction: one that points left touches the
    // right edge.
    Vector2 tip = way == Down   ? Vector2(middle.x, high.y)
                  : way == Up   ? Vector2(middle.x, low.y)
                  : way == Left ? Vector2(high.x, middle.y)
                                : Vector2(low.x, middle.y);
    arrow->UpdateArrow(tip + OffsetPosition, way);
}

// -- frame and lock ------------------------------------------------------------------------------

void PointOfInterest::Highlight(bool isOn) {
    if (isOn && !spot) spot = NeededTemplate::Get<"lessons/Highlight">().Instantiate(&GetTransform());
    if (spot) spot->SetActive(isOn);
    OnHighlight(isOn);
}

bool PointOfInterest::IsHighlighted() const { return spot && spot->IsActive(); }

void PointOfInterest::SetInteractable(bool isInteractable) {
    if (!lock) lock = Get<CanvasGroup>();
    // A group that the element already has is shared; one is added only where there is none.
    if (!lock) lock = GetObject().Add<CanvasGroup>();
    lock->SetInteractable(isInteractable);
    OnInteractable(isInteractable);
}

}  // namespace keepfront
