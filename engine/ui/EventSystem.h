#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/SceneObject.h"

#include <vector>

namespace keepfront {

class Camera;
class Graphic;

struct RaycastHit {
    Ref<SceneObject> object;
    Ref<Graphic> graphic;
};

ENUM(MoveDirection, Left, Up, Right, Down)

// What a pointer does, as handlers hear of it.
struct PointerEventData {
    int pointerId = -1;                            // -1 to -3 are the mouse's buttons, from 0 on fingers
    Vector2 position{}, delta{}, pressPosition{};  // pixels from the lower left corner
    Vector2 scrollDelta{};
    Ref<SceneObject> pointerEnter, pointerPress, pointerDrag, rawPointerPress;
    RaycastHit current, pressed;  // the hit now, and where the press began
    bool eligibleForClick = false, dragging = false, used = false;
    bool useDragThreshold = true;  // false: the first movement is a drag already
    int clickCount = 0;            // of quick clicks one after another
    double clickTime = 0;          // real time

    void Use() { used = true; }
    // The mouse's other buttons press no control.
    bool IsMain() const { return pointerId >= -1; }
};

// What components on elements may hear. Down, click and drag go to the nearest handler upward from the
// topmost hit, up to the one that was pressed; enter and exit reach all ancestors. The order of a tap is
// down, up, click; a drag that ends is told after the release. A click needs its release over the handler
// that was pressed, and no drag in between.
struct IPointerEnterHandler {
    virtual void OnPointerEnter(PointerEventData& data) = 0;
};
struct IPointerExitHandler {
    virtual void OnPointerExit(PointerEventData& data) = 0;
};
struct IPointerDownHandler {
    virtual void OnPointerDown(PointerEventData& data) = 0;
};
struct IPointerUpHandler {
    virtual void OnPointerUp(PointerEventData& data) = 0;
};
struct IPointerClickHandler {
    virtual void OnPointerClick(PointerEventData& data) = 0;
};
struct IInitializePotentialDragHandler {
    virtual void OnInitializePotentialDrag(PointerEventData& data) = 0;
};
struct IBeginDragHandler {
    virtual void OnBeginDrag(PointerEventData& data) = 0;
};
struct IDragHandler {
    virtual void OnDrag(PointerEventData& data) = 0;
};
struct IEndDragHandler {
    virtual void OnEndDrag(PointerEventData& data) = 0;
};
struct IDropHandler {
    virtual void OnDrop(PointerEventData& data) = 0;
};
struct IScrollHandler {
    virtual void OnScroll(PointerEventData& data) = 0;
};
struct ISelectHandler {
    virtual void OnSelect() = 0;
};
struct IDeselectHandler {
    virtual void OnDeselect() = 0;
};
struct ISubmitHandler {
    virtual void OnSubmit() = 0;
};
struct ICancelHandler {
    virtual void OnCancel() = 0;
};
struct IMoveHandler {
    virtual void OnMove(MoveDirection direction) = 0;
};

// Leads the player's pointers and keys to the interface. A frame asks it before the components update, so
// that the world hears only what no element has caught. Of several fingers only one uses the interface, and
// who touches the screen has let go of the mouse.
//
// Arrows move the selection, Return submits, Escape cancels. As long as nothing is selected, Return submits
// the next step and other keys mean nothing here. Only what lies open above all else hears Escape in any
// case.
//
// A press means what the player sees. Who has come since the last one to where that was, or is the next step
// since then, hears nothing until he has been seen for a while, or the pointer has gone to him.
class EventSystem {
public:
    // All that lies at a point and catches the pointer, the topmost first.
    static std::vector<RaycastHit> RaycastAll(const Vector2& screen);

    // Also while a press that began on an element still lasts.
    static bool IsPointerOverUi(int pointerId = -1);
    static bool HasMouse();  // it has moved since somebody touched the screen

    static SceneObject* Selected();
    static void SetSelected(SceneObject* object);
    static void SetOnTop(SceneObject* object);     // what has opened, until it closes
    static void SetNextStep(SceneObject* object);  // by the frame
    static bool IsNextStep(const SceneObject& control);
    // The same control now answers something new: like a newcomer it waits until that has been seen.
    static void Renew(const SceneObject& control);
    // The player has seen it, or gone to it: a click there means nobody else.
    static bool IsReady(const SceneObject& control);

    // The same for a key that presses it, as the next step.
    static bool IsReadyForKeys(const SceneObject& control);

    // Lets nothing through, or everything again. Nests.
    static void SetEnabled(bool enabled);

    // Which pixels a press may move before it is a drag.
    static int DragThreshold(int pointerId = -1);

    static void Update();  // by the frame

private:
    friend class Pointer;
    static void SeeWhoIsThere();
    static bool Means(const PointerEventData& press);
    static void ForgetPress();  // the pointer has gone its way since
    static void Raycast(const Vector2& screen, std::vector<RaycastHit>& hits, size_t most);
};

}  // namespace keepfront
