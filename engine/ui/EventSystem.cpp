/*
 * Leads each frame's input steps to pointers and to the handlers of the selected object, and
 * judges whether a press or key means what is there now. Update first looks at what has changed
 * under resting pointers, then answers the steps in their order, and last repeats a held arrow.
 * All state lies in one EventState: `place` and `ofPointer` serve the judgement of presses,
 * `ofKeys` that of Return. SeeWhoIsThere has to run before a press is judged, so that a newcomer
 * is known as one.
 */
#include "engine/ui/EventSystem.h"

#include "engine/Application.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Addressee.h"
#include "engine/ui/Handlers.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Selectable.h"

namespace keepfront {

constexpr int LeftButton = -1;

struct EventState {
    std::vector<std::unique_ptr<Pointer>> pointers;  // the mouse's button among them once it was moved
    Ref<SceneObject> selected, onTop, nextStep;
    // Where the last press was, or else something came to the resting mouse, until the pointer goes its way.
    std::optional<Vector2> place;
    // Tells the two origins of `place` apart: true after a press, false where LookAgain found
    // somebody new under the mouse.
    bool isPressed = false;
    double lastPress = -std::numeric_limits<double>::infinity();  // heard or not
    Addressee ofPointer{0.6f},
        ofKeys{0.3f};  // who takes a card by hand, and presses Return at once, means it
    // Set while SetSelected calls its handlers.
    bool selecting = false;
    // How many calls of SetEnabled(false) are still open; 0 lets input through.
    int disabled = 0;
    std::optional<Key> heldArrow;
    double nextMove = 0;
};
static ProcessState<EventState> events;

static Pointer* Find(int id) {
    auto found = std::ranges::find(events->pointers, id, [](const auto& one) { return one->Id(); });
    return found == events->pointers.end() ? nullptr : found->get();
}

// Pointers lie on the heap, so the reference outlasts a growing vector, though not the pointer's
// removal from it.
static Pointer& Demand(int id) {
    Pointer* known = Find(id);
    return known ? *known : *events->pointers.emplace_back(std::make_unique<Pointer>(id));
}

// -- asking -----------------------------------------------------------------------

bool EventSystem::IsPointerOverUi(int pointerId) {
    const Pointer* pointer = Find(pointerId);
    if (pointer && pointer->IsOverUi()) return true;
    // The first finger plays the mouse.
    return pointerId == LeftButton && Input::SimulatesMouse() && IsPointerOverUi(0);
}

bool EventSystem::HasMouse() { return Find(LeftButton); }

int EventSystem::DragThreshold(int pointerId) {
    Vector2 size(Renderer::Current().ScreenSize());
    // A sixteenth of the width or a ninth of the height, whichever is less, divided by ten, but at
    // least 5. At 1920 x 1080 that is 12 pixels for the mouse and 24 for a finger; at 640 x 360
    // the 4 is raised to 5.
    float mouse = std::max(std::min(size.x / 16, size.y / 9) / 10, 5.0f);
    return static_cast<int>(pointerId >= 0 ? mouse * 2 : mouse);
}

// -- selection ------------------------------------------------------------------------

SceneObject* EventSystem::Selected() { return events->selected; }

void EventSystem::SetOnTop(SceneObject* object) { events->onTop = object; }

void EventSystem::SetSelected(SceneObject* object) {
    // A handler that selects something else while it hears of a change is ignored; otherwise the
    // two changes would run into each other. OnDeselect still finds the old selection in place,
    // OnSelect the new one.
    if (events->selecting || events->selected.Get() == object) return;
    events->selecting = true;
    Execute<IDeselectHandler>(events->selected, [](auto& handler) { handler.OnDeselect(); });
    events->selected = object;
    Execute<ISelectHandler>(object, [](auto& handler) { handler.OnSelect(); });
    events->selecting = false;
    if (object) events->ofKeys.Choose(object);
}

static std::optional<MoveDirection> DirectionOf(Key key) {
    switch (key) {
        case Key::Left:
            return MoveDirection::Left;
        case Key::Right:
            return MoveDirection::Right;
        case Key::Up:
            return MoveDirection::Up;
        case Key::Down:
            return MoveDirection::Down;
        default:
            return {};
    }
}

static void MoveSelection(Key key) {
    // Takes arrows only, as the direction is read without a check. PressKey tests the key before
    // it calls or stores it.
    Execute<IMoveHandler>(events->selected, [&](auto& handler) { handler.OnMove(*DirectionOf(key)); });
}

static void Cancel() {
    // What is on top goes before the selection, and the nearest handler upward from there hears
    // it. With neither, nothing happens.
    SceneObject* asked = events->onTop ? events->onTop : events->selected;
    Execute<ICancelHandler>(FindHandler<ICancelHandler>(asked), [](auto& handler) { handler.OnCancel(); });
}

static SceneObject* KeysReach() { return events->selected ? events->selected : events->nextStep; }

static const Selectable* ControlOf(const SceneObject* one) { return one ? one->Get<Selectable>() : nullptr; }

static bool IsResting(const SceneObject* one) {
    const Selectable* control = ControlOf(one);
    return control && Time::RealNow() < control->restsUntil;
}

// Where he has pressed. What hears no Return asks for it also where it comes to the resting mouse.
static float PatienceOf(const SceneObject* one) {
    const Selectable* control = ControlOf(one);
    return control && (events->isPressed || !control->hearsReturn) ? control->patience : 0;
}

static void Submit() {
    Ref<SceneObject> asked = KeysReach();
    const Selectable* control = ControlOf(asked);
    // An object without a Selectable may still be submitted; a control that hears no Return stops
    // the key here.
    if (!asked || (control && !control->hearsReturn)) return;
    if (!events->ofKeys.Means(asked, control ? control->patience : 0)) return;
    events->ofKeys.Choose(asked);
    Execute<ISubmitHandler>(asked, [](auto& handler) { handler.OnSubmit(); });
}

static void PressKey(Key key) {
    constexpr double Patience = 0.5;
    if (key == Key::Escape) return Cancel();
    if (key == Key::Return || key == Key::KeypadEnter) return Submit();
    if (events->selected && DirectionOf(key)) {
        events->heldArrow = key;
        // The first move comes at once, the second after 0.5 seconds, and then one every 0.1: at
        // 0, 0.5, 0.6, 0.7. Without a selection no arrow is held at all.
        events->nextMove = Time::RealNow() + Patience;
        MoveSelection(key);
    }
}

static void RepeatArrow() {
    constexpr double Pace = 0.1;
    if (!events->heldArrow) return;
    if (!Input::Held(*events->heldArrow)) {
        events->heldArrow.reset();
    } else if (Time::RealNow() >= events->nextMove) {
        // Counted from now and not from the time that was due, so a long frame gives one move
        // instead of several to catch up.
        events->nextMove = Time::RealNow() + Pace;
        MoveSelection(*events->heldArrow);
    }
}

// -- whom a press means ------------------------------------------------------------------

static const SceneObject* ListenerOf(SceneObject* hit) {
    // A click handler goes first even where a handler for the press alone lies nearer. With
    // neither, the hit stands for itself, and no hit gives null.
    if (SceneObject* clicked = FindHandler<IPointerClickHandler>(hit)) return clicked;
    SceneObject* pressed = FindHandler<IPointerDownHandler>(hit);
    return pressed ? pressed : hit;
}

void EventSystem::SetNextStep(SceneObject* object) { events->nextStep = object; }

// A selection comes first: while there is one, only the selected object counts as the next step.
bool EventSystem::IsNextStep(const SceneObject& control) { return KeysReach() == &control; }

// Nothing to press is smaller.
static bool IsThere(const Vector2& now, int pointer) {
    // At 1920 x 1080 that is 48 pixels for the mouse and 96 for a finger. Without a place nothing
    // is near.
    const float near = 4.0f * static_cast<float>(EventSystem::DragThreshold(pointer));
    return events->place && glm::distance(now, *events->place) < near;
}

bool EventSystem::IsReady(const SceneObject& control) {
    if (IsResting(&control)) return false;
    const Pointer* mouse = Find(LeftButton);
    const bool isBeside = mouse && mouse->IsOver(control) && IsThere(mouse->Position(), LeftButton);
    // There is only something to wait for near a remembered place. A control that neither lies
    // under the mouse there nor is the one `ofPointer` knows is ready at once.
    if (!events->place || !(isBeside || events->ofPointer.Is(control))) return true;
    return events->ofPointer.Means(&control, PatienceOf(&control));
}

bool EventSystem::IsReadyForKeys(const SceneObject& control) {
    // Only the one whom the keys reach at present can be made to wait.
    return !events->ofKeys.Is(control) || events->ofKeys.Means(&control);
}

void EventSystem::Renew(const SceneObject& control) {
    events->ofPointer.Renew(control);
    events->ofKeys.Renew(control);
}

void EventSystem::SeeWhoIsThere() {
    if (events->place) {
        std::vector<RaycastHit> hits;
        // One hit is enough, as the topmost decides.
        Raycast(*events->place, hits, 1);
        events->ofPointer.Look(ListenerOf(hits.empty() ? nullptr : hits.front().object));
    }
    const SceneObject* next = KeysReach();
    if (!next) return;  // for a moment there may be nobody
    events->ofKeys.Look(next);
    const Pointer* mouse = Find(LeftButton);
    // If the mouse already lies on the next step and a click there would count, Return needs no
    // wait of its own.
    if (mouse && mouse->IsOver(*next) && IsReady(*next)) events->ofKeys.Choose(next);
}

bool EventSystem::Means(const PointerEventData& press) {
    const SceneObject* asked = ListenerOf(press.current.object);
    // Taken before anything is decided, so refused presses count as well. Refuse gets the time of
    // the one before.
    const double lastPress = std::exchange(events->lastPress, Time::RealNow());
    SeeWhoIsThere();
    if (IsResting(asked)) {  // the next press doesn't do what this one didn't
        // Remembered as a press although it did nothing, so the next one nearby is judged against
        // it.
        events->place = press.position;
        events->isPressed = true;
        events->ofPointer.Look(asked);
        events->ofPointer.Renew(*asked);
        return false;
    }
    // Farther away the pointer has gone to its target, and the press counts without waiting.
    if (IsThere(press.position, press.pointerId)) {
        const float patience = PatienceOf(asked);
        // With neither an earlier press nor patience, `ofPointer` isn't asked.
        if ((events->isPressed || patience > 0) && !events->ofPointer.Means(asked, patience)) {
            if (asked != KeysReach()) events->ofPointer.Refuse(lastPress);
            return false;
        }
        // Without patience of its own, the next step that has come to a resting mouse hears a click as soon
        // as it hears Return.
        if (!events->isPressed && asked && asked == KeysReach() && !events->ofKeys.Means(asked, patience))
            return false;
    }
    // From here on the press counts, and later ones are measured from this point.
    events->place = press.position;
    events->isPressed = true;
    events->ofPointer.Choose(asked);
    return true;
}

void EventSystem::ForgetPress() { events->place.reset(); }

// -- pointers --------------------------------------------------------------------------------

static bool IsFingerElsewhere(const Pointer& own) {
    return std::ranges::any_of(events->pointers, [&](const auto& one) {
        return one->Id() >= 0 && one.get() != &own && one->IsDown();
    });
}

static bool IsAnyFingerOverUi() {
    return std::ranges::any_of(
        events->pointers, [](const auto& one) { return one->Id() >= 0 && one->IsDown() && one->IsOverUi(); });
}

// Who touches the screen has let go of the mouse: until it moves, it points at nothing.
static void ForgetMouse(const Pointer& finger) {
    const auto isBusy = [&](const auto& one) { return one.get() != &finger && one->IsDown(); };
    // While the mouse or another finger is still pressed, the mouse is kept. The finger itself is
    // left out, as it has just been pressed.
    if (std::ranges::any_of(events->pointers, isBusy)) return;
    // It has to leave what it was over before it is erased.
    if (Pointer* mouse = Find(LeftButton)) mouse->LeaveTo(finger);
    std::erase_if(events->pointers, [](const auto& one) { return one->Id() == LeftButton; });
}

static void Press(Pointer& pointer) {
    bool isFinger = pointer.Id() >= 0;
    // A further finger is ignored if a finger that is down is over the interface, or if it would
    // itself land there. Two fingers that both touch only the world stay in use.
    if (isFinger && IsFingerElsewhere(pointer) &&
        (IsAnyFingerOverUi() || !EventSystem::RaycastAll(pointer.Position()).empty())) {
        pointer.Ignore();
    }
    pointer.Press();
    if (isFinger) ForgetMouse(pointer);
}

static void Answer(const InputStep& step) {
    if (step.kind == InputKind::KeyDown) return PressKey(step.key);
    // RepeatArrow asks Input itself whether the arrow is still held.
    if (step.kind == InputKind::KeyUp) return;
    Pointer& pointer = Demand(step.pointer);
    switch (step.kind) {
        case InputKind::Move:
            pointer.Move(step.position);
            // The mouse's other buttons, -2 and -3, move along with it. Find instead of Demand: a
            // button that hasn't been used isn't created for this.
            for (int button = LeftButton - 1; step.pointer == LeftButton && button >= LeftButton - 2;
                 button--) {
                if (Pointer* other = Find(button)) other->Move(step.position);
            }
            break;
        case InputKind::Press:
            pointer.Place(step.position);
            Press(pointer);
            break;
        case InputKind::Release:
            pointer.Move(step.position);
            pointer.Release();
            // A finger that is lifted is over nothing any more, while the mouse stays where it is.
            if (step.pointer >= 0) pointer.Leave();
            break;
        case InputKind::Cancel:
            pointer.Cancel();
            break;
        case InputKind::Wheel:
            pointer.Move(step.position);
            pointer.Scroll(step.wheel);
            break;
        case InputKind::KeyDown:
        case InputKind::KeyUp:
            break;
    }
}

static void CancelAll() {
    // An index stays usable should a call add a pointer on the way; an iterator might not.
    for (size_t i = 0; i < events->pointers.size(); i++) events->pointers[i]->Cancel();
}

void EventSystem::SetEnabled(bool enabled) {
    // Each true must match an earlier false, since input passes only at exactly 0. Pressed
    // pointers are cancelled at the first false and not again at nested ones.
    events->disabled += enabled ? -1 : 1;
    if (!enabled && events->disabled == 1) CancelAll();
}

// A finger that is gone counts until the world has heard of its end as well.
static void ForgetFingers() {
    std::erase_if(events->pointers, [](const auto& one) {
        return one->Id() >= 0 && !one->IsDown() &&
               std::ranges::find(Input::Touches(), one->Id(), &Touch::fingerId) == Input::Touches().end();
    });
}

// What lies under a pointer that rests may have changed. The mouse has gone to whoever was there before.
static void LookAgain() {
    for (size_t i = 0; i < events->pointers.size(); i++) {
        Pointer& one = *events->pointers[i];
        if (one.Id() != LeftButton && !one.IsDown()) continue;
        // Listeners are compared and not hits: another label on the same button is no newcomer.
        const SceneObject* before = ListenerOf(one.Over());
        one.Look();
        const bool isPressed = events->place && events->isPressed;
        // The place of a press is kept until the pointer goes its way; a change under it doesn't
        // replace it.
        if (one.Id() != LeftButton || isPressed || ListenerOf(one.Over()) == before) continue;
        events->place = one.Position();
        events->isPressed = false;
        // The pointer still belongs to the one who was there, so the newcomer has to be seen
        // first.
        events->ofPointer.Choose(before);
    }
}

void EventSystem::Update() {
    for (const auto& one : events->pointers) {
        if (one->Id() < 0) one->Forget();
    }
    ForgetFingers();
    if (events->disabled == 0) LookAgain();
    // Notes who has come since the last frame before this frame's presses are judged.
    SeeWhoIsThere();
    for (const InputStep& step : Input::Steps()) {
        const bool isGone = step.kind == InputKind::Move && !IsThere(step.position, step.pointer);
        // What scrolls moves away under the pointer, so the wheel ends the memory of a place just
        // as going away does.
        if (step.kind == InputKind::Wheel || isGone) ForgetPress();
        bool isEnd = step.kind == InputKind::Release || step.kind == InputKind::Cancel;
        // Without focus, ends are still answered, so that no pointer stays pressed.
        if (events->disabled == 0 && (Application::IsFocused() || isEnd)) {
            Answer(step);
        } else if (step.kind == InputKind::Move) {
            // Keeps the position current for when input passes again.
            Demand(step.pointer).Place(step.position);
        }
    }
    if (events->disabled == 0) RepeatArrow();
}

}  // namespace keepfront
