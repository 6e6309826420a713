/*
 * Keeps track of whether a control is pointed at, pressed or selected, and finds the neighbour
 * that a direction key leads to. Pointer and selection events set flags, from which Show derives a
 * single state and hands it to DoStateTransition. Enabled controls stand in a shared list of plain
 * pointers that the key search goes through, so a class that overrides OnEnable or OnDisable must
 * call the ones here.
 */
#include "engine/ui/Selectable.h"

#include "engine/core/ProcessState.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Selectable)

static ProcessState<std::vector<Selectable*>> all;

void Selectable::OnEnable() {
    all->push_back(this);
    // Remembered so that OnCanvasGroupChanged can tell whether the answer for this control has
    // really changed.
    groupsAllow = CanvasGroup::Of(GetTransform()).interactable;
    Show(true);
}

void Selectable::OnDisable() {
    std::erase(*all, this);
    pointerInside = pointerDown = hasSelection = false;
    if (EventSystem::Selected() == &GetObject()) EventSystem::SetSelected(nullptr);
    Show(true);
}

// -- its state -----------------------------------------------------------------------

bool Selectable::IsInteractable() const {
    return interactable && CanvasGroup::Of(GetTransform()).interactable;
}

void Selectable::SetInteractable(bool value) {
    if (std::exchange(interactable, value) == value) return;
    if (!value && EventSystem::Selected() == &GetObject()) EventSystem::SetSelected(nullptr);
    Show(false);
}

void Selectable::OnCanvasGroupChanged() {
    bool allow = CanvasGroup::Of(GetTransform()).interactable;
    // Unlike SetInteractable, this leaves the selection alone; CurrentState merely puts Disabled
    // before it while a group forbids the control.
    if (std::exchange(groupsAllow, allow) != allow) Show(false);
}

SelectionState Selectable::CurrentState() const {
    // The first that holds wins: a control that is held, selected and pointed at is Pressed, and
    // Selected once it is let go.
    if (!IsInteractable()) return SelectionState::Disabled;
    if (pointerDown) return SelectionState::Pressed;
    if (hasSelection) return SelectionState::Selected;
    return pointerInside ? SelectionState::Highlighted : SelectionState::Normal;
}

void Selectable::Show(bool instant) {
    if (IsWorking()) DoStateTransition(CurrentState(), instant);
}

void Selectable::Select() { EventSystem::SetSelected(&GetObject()); }

void Selectable::OnPointerEnter(PointerEventData&) {
    pointerInside = true;
    Show(false);
}

void Selectable::OnPointerExit(PointerEventData&) {
    pointerInside = false;
    Show(false);
}

void Selectable::OnPointerDown(PointerEventData& data) {
    if (!data.IsMain()) return;
    if (IsInteractable() && navigation.mode != NavigationMode::None) Select();
    pointerDown = true;
    Show(false);
}

void Selectable::OnPointerUp(PointerEventData& data) {
    if (!data.IsMain()) return;
    pointerDown = false;
    Show(false);
}

void Selectable::OnSelect() {
    hasSelection = true;
    Show(false);
}

void Selectable::OnDeselect() {
    hasSelection = false;
    Show(false);
}

// -- the way to others by keys -------------------------------------------------------------

static Vector2 Center(const RectTransform& rect) {
    auto corners = rect.WorldCorners();
    return (corners[0] + corners[2]) * 0.5f;
}

// Whether something that doesn't belong to it lies on top: the greyed screen behind a dialog, say. What is
// merely scrolled out of sight can be reached.
static bool IsCovered(const Selectable& one) {
    const RectTransform& rect = one.GetRectTransform();
    const Canvas* canvas = rect.GetCanvas();
    if (!canvas) return true;
    Vector3 place(Center(rect), rect.GetTransform().Position().z);
    const Transform* own = &one.GetTransform();
    for (const RectTransform* at = rect.Parent(); at; at = at->Parent()) {
        if (!at->Parts().mask) continue;
        auto corners = at->WorldCorners();
        Vector3 inside = glm::clamp(place, corners[0], corners[2]);
        // Where a mask cuts off the middle, the test moves to the nearest point inside, and all
        // that the mask holds counts as its own. With a mask from 0 to 100 and a middle at -40,
        // the ray goes through 0, where another entry of the list may lie without covering this
        // one.
        if (inside.x != place.x || inside.y != place.y) own = &at->GetTransform();
        place = {inside.x, inside.y, place.z};
    }
    auto hits = EventSystem::RaycastAll(RectTransformUtility::WorldToScreenPoint(canvas->GetCamera(), place));
    const SceneObject* top = hits.empty() ? nullptr : hits.front().object.Get();
    // Its own children don't cover it, nor do its ancestors, such as the panel it lies on; without
    // a hit it is free.
    return top && !top->transform.IsChildOf(*own) && !own->IsChildOf(top->transform);
}

// The nearest in a direction; who lies aside counts as farther away.
static Selectable* FindFrom(Selectable& from, const Vector2& direction) {
    auto corners = from.GetRectTransform().WorldCorners();
    Vector2 center = Center(from.GetRectTransform());
    Vector2 edge = center + direction * Vector2(corners[2] - corners[0]) * 0.5f;
    Selectable* best = nullptr;
    float bestCost = 1e9f;
    for (Selectable* one : *all) {
        if (one == &from || one->navigation.mode == NavigationMode::None || !one->IsInteractable()) continue;
        auto place = one->GetRectTransform().WorldCorners();
        // The way leads from the middle of the edge on the side of the direction to the other's
        // middle.
        Vector2 way = Center(one->GetRectTransform()) - edge, half = Vector2(place[2] - place[0]) * 0.5f;
        float along = glm::dot(way, direction);
        if (along <= 0) continue;
        // Only what exceeds the other's half size counts as aside. Going right, a middle 50 ahead
        // and 30 higher, with a half height of 20, costs 50 + 10 = 60.
        Vector2 aside = glm::max(glm::abs(way - direction * along) - half, 0.0f);
        float cost = along + glm::length(aside);
        // The raycast comes last, so that only a candidate better than the best so far needs one.
        // At equal cost the earlier one in the list stays.
        if (cost >= bestCost || IsCovered(*one)) continue;
        best = one;
        bestCost = cost;
    }
    return best;
}

Selectable* Selectable::Find(const Vector2& direction, const Ref<Selectable>& chosen) {
    // Taken as it is, without the tests in FindFrom; it may be null, and OnMove still asks whether
    // it is working.
    if (navigation.mode == NavigationMode::Explicit) return chosen;
    return navigation.mode == NavigationMode::Automatic ? FindFrom(*this, direction) : nullptr;
}

Selectable* Selectable::FindSelectableOnUp() { return Find({0, 1}, navigation.up); }
Selectable* Selectable::FindSelectableOnDown() { return Find({0, -1}, navigation.down); }
Selectable* Selectable::FindSelectableOnLeft() { return Find({-1, 0}, navigation.left); }
Selectable* Selectable::FindSelectableOnRight() { return Find({1, 0}, navigation.right); }

void Selectable::OnMove(MoveDirection direction) {
    Selectable* next = direction == MoveDirection::Up     ? FindSelectableOnUp()
                       : direction == MoveDirection::Down ? FindSelectableOnDown()
                       : direction == MoveDirection::Left ? FindSelectableOnLeft()
                                                          : FindSelectableOnRight();
    if (!next || !next->IsWorking()) return;
    next->Select();
    // IsCovered lets the search choose what is scrolled out of sight, so the list has to bring it
    // into view.
    if (auto* list = next->GetObject().GetInParents<ScrollRect>()) list->Reveal(next->GetRectTransform());
}

}  // namespace keepfront
