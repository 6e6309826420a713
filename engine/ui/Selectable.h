#pragma once

#include "engine/core/Event.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

ENUM(SelectionState, Normal, Highlighted, Pressed, Selected, Disabled)
ENUM(NavigationMode, None, Automatic, Explicit)

class Selectable;
struct Navigation {
    NavigationMode mode = NavigationMode::Automatic;
    Ref<Selectable> up, down, left, right;
    FIELDS(mode, up, down, left, right)
};

// What a player can point at, press and choose by keys. Its looks are the matter of others: see
// DoStateTransition. A press selects it, too, unless its navigation is off.
class Selectable : public UiBehaviour,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public ISelectHandler,
                   public IDeselectHandler,
                   public IMoveHandler {
public:
    bool Interactable() const { return interactable; }
    void SetInteractable(bool value);
    bool IsInteractable() const;  // itself, and all groups above
    Navigation navigation;
    // Seconds: for so long the player must have seen it before a press that may be meant for whoever was
    // there before is for it. Without a wish, as long as for all.
    float patience = 0;
    bool hearsReturn = true;  // which presses whatever is next
    double restsUntil = 0;    // real time: before that it hears no press at all
    FIELDS(interactable, navigation, patience, hearsReturn)
    ACTIONS(SetInteractable, Select)

    void Select();

    virtual Selectable* FindSelectableOnUp();
    virtual Selectable* FindSelectableOnDown();
    virtual Selectable* FindSelectableOnLeft();
    virtual Selectable* FindSelectableOnRight();

    void OnPointerEnter(PointerEventData& data) override;
    void OnPointerExit(PointerEventData& data) override;
    void OnPointerDown(PointerEventData& data) override;
    void OnPointerUp(PointerEventData& data) override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnMove(MoveDirection direction) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnCanvasGroupChanged() override;

    SelectionState CurrentState() const;
    // Told whenever the state may have changed.
    virtual void DoStateTransition(SelectionState /*state*/, bool /*instant*/) {}

    bool interactable = true;

private:
    bool pointerInside = false, pointerDown = false, hasSelection = false, groupsAllow = true;

    void Show(bool instant);
    Selectable* Find(const Vector2& direction, const Ref<Selectable>& chosen);
};

}  // namespace keepfront
