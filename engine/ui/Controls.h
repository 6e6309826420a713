#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"

namespace keepfront {

// Setting a value reports only a real change.

class Button : public Selectable, public IPointerClickHandler, public ISubmitHandler {
public:
    Event<> onClick;
    FIELDS_OF(Selectable, onClick)

    void OnPointerClick(PointerEventData& data) override;
    void OnSubmit() override;

private:
    void Press();
};

class ToggleGroup;
class Toggle : public Selectable, public IPointerClickHandler, public ISubmitHandler {
public:
    Event<bool> onValueChanged;
    Ref<Graphic> graphic;  // seen while it is on
    Ref<ToggleGroup> group;
    FIELDS_OF(Selectable, isOn, onValueChanged, graphic, group)
    ACTIONS(SetIsOn)

    bool IsOn() const { return isOn; }
    void SetIsOn(bool value);
    void SetIsOnWithoutNotify(bool value);
    void SetGroup(ToggleGroup* value);

    void OnPointerClick(PointerEventData& data) override;
    void OnSubmit() override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    bool isOn = false;

private:
    friend class ToggleGroup;
    void Set(bool value, bool notify);
    void Change(bool value, bool notify);
    bool IsBound() const;
    void ShowMark();
    void Press();
};

// At most one of its toggles is on; the player can't switch it off unless allowed.
class ToggleGroup : public UiBehaviour {
public:
    bool allowSwitchOff = false;
    FIELDS(allowSwitchOff)

    bool AnyTogglesOn() const;
    Toggle* ActiveToggle() const;
    void SetAllTogglesOff(bool sendCallback = true);

    void Register(Toggle& toggle);
    void Unregister(Toggle& toggle);
    void NotifyToggleOn(Toggle& toggle, bool sendCallback = true);

private:
    std::vector<Ref<Toggle>> toggles;
};

ENUM(SlideDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

class Slider : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
public:
    Event<float> onValueChanged;
    Ref<RectTransform> fillRect, handleRect;
    SlideDirection direction = SlideDirection::LeftToRight;
    float minValue = 0, maxValue = 1;
    bool wholeNumbers = false;
    FIELDS_OF(Selectable, onValueChanged, fillRect, handleRect, direction, minValue, maxValue, wholeNumbers,
              value)
    ACTIONS(SetValue)

    float Value() const { return value; }
    float NormalizedValue() const;
    void SetValue(float value);
    void SetValueWithoutNotify(float value);

    void OnInitializePotentialDrag(PointerEventData& data) override;
    void OnDrag(PointerEventData& data) override;
    void OnPointerDown(PointerEventData& data) override;
    void OnMove(MoveDirection direction) override;

protected:
    void OnEnable() override;
    float value = 0;

private:
    Vector2 grip{0};  // where on the handle the pointer holds it

    void ShowValue();
    void Follow(const PointerEventData& data);
};

// The share of the way that this direction shows for a value, or the value for a share.
inline float Directed(SlideDirection direction, float share) {
    return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom ? 1 - share
                                                                                                : share;
}

class Scrollbar : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
public:
    Event<float> onValueChanged;
    Ref<RectTransform> handleRect;
    SlideDirection direction = SlideDirection::TopToBottom;
    FIELDS_OF(Selectable, onValueChanged, handleRect, direction, value, size)

    float Value() const { return value; }
    void SetValue(float value);
    void SetValueWithoutNotify(float value);
    void SetSize(float value);  // of the handle: which part of the whole is seen

    void OnInitializePotentialDrag(PointerEventData& data) override;
    void OnDrag(PointerEventData& data) override;
    void OnPointerDown(PointerEventData& data) override;

protected:
    void OnEnable() override;

private:
    float value = 0, size = 0.2f;
    Vector2 grip{0};

    void ShowValue();
    void Follow(const PointerEventData& data);
};

// A window on content that is larger than itself. The content stands right below the viewport, which cuts it
// off by a mask of its own. A drag begins wherever something inside catches the pointer.
class ScrollRect : public UiBehaviour,
                   public IInitializePotentialDragHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IScrollHandler {
public:
    Event<Vector2> onValueChanged;
    Ref<RectTransform> content, viewport;
    Ref<Scrollbar> horizontalScrollbar, verticalScrollbar;
    bool horizontal = false, vertical = true, elastic = true, inertia = true;
    float scrollSensitivity = 90;  // units for each step of the wheel
    FIELDS(onValueChanged, content, viewport, horizontalScrollbar, verticalScrollbar, horizontal, vertical,
           elastic, inertia, scrollSensitivity)

    // (0, 0) shows the lower left end, (1, 1) the upper right one.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(const Vector2& value);
    // Scrolls as little as it takes to see an element of the content.
    void Reveal(const RectTransform& element);

    void OnInitializePotentialDrag(PointerEventData& data) override;
    void OnBeginDrag(PointerEventData& data) override;
    void OnDrag(PointerEventData& data) override;
    void OnEndDrag(PointerEventData& data) override;
    void OnScroll(PointerEventData& data) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    struct Stretch {
        float from, length, room;
    };
    struct Seen {
        Vector2 position{}, content{}, view{};
        bool operator==(const Seen&) const = default;
    };
    Vector2 velocity{}, startPoint{}, startPosition{}, lastPosition{};
    Seen seen;
    bool isDragging = false, isNewDrag = false;  // that no picture has shown yet, though it may be over

    const RectTransform& View() const;
    bool Scrolls(int axis) const { return axis ? vertical : horizontal; }
    Stretch Content(int axis) const;
    float WayBack(int axis, float shift) const;
    std::optional<Vector2> PointIn(const Vector2& screen) const;
    void ScrollTo(int axis, float value);
    void Shift(const Vector2& way);
    void Glide(int axis, float seconds);
};

struct DropdownOption {
    std::string text;
    FIELDS(text)
};

// Opens a list made from its template, closed again by a choice or a press outside. The pattern of an item is
// the first Toggle in the list; a layout above it places the items.
class Dropdown : public Selectable,
                 public IPointerClickHandler,
                 public ISubmitHandler,
                 public ICancelHandler {
public:
    Event<int32_t> onValueChanged;
    Ref<RectTransform> listTemplate;  // inactive; the first Toggle below it is the pattern of an item
    Ref<Label> captionText;
    std::vector<DropdownOption> options;
    FIELDS_OF(Selectable, onValueChanged, listTemplate, captionText, options, value)

    int32_t Value() const { return value; }
    void SetValue(int32_t value);
    void SetValueWithoutNotify(int32_t value);
    // Offers these texts and shows that one, and tells nobody. -1 is none of them, but the caption.
    void SetOptions(std::vector<std::string> texts, int32_t value, const std::string& caption = {});
    void RefreshShownValue();
    void Show();
    void Hide();
    bool IsExpanded() const { return list; }

    void OnPointerClick(PointerEventData& data) override;
    void OnSubmit() override;
    void OnCancel() override;

protected:
    virtual SceneObject* CreateDropdownList(SceneObject& pattern);
    virtual void DestroyDropdownList(SceneObject& list);
    void OnEnable() override;
    void OnDisable() override;

    int32_t value = 0;

private:
    Ref<SceneObject> list, blocker;

    Toggle* AddItems();  // answers the one of the present value
    void FitToItems();
    void KeepOnScreen();
};

}  // namespace keepfront
