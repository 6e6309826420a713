#pragma once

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
};

// At most one of its toggles is on.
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
    void OnRectChanged() override;
    float value = 0;
};

class Scrollbar : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
public:
    Event<float> onValueChanged;
    Ref<RectTransform> handleRect;
    SlideDirection direction = SlideDirection::TopToBottom;
    FIELDS_OF(Selectable, onValueChanged, handleRect, direction, value, size)

    float Value() const { return value; }
    void SetValue(float value);
    void SetSize(float value);  // of the handle: which part of the whole is seen

    void OnInitializePotentialDrag(PointerEventData& data) override;
    void OnDrag(PointerEventData& data) override;
    void OnPointerDown(PointerEventData& data) override;

private:
    float value = 0, size = 0.2f;
};

// A window on content that is larger than itself. Draws and asks only about what is in sight.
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
    void StopMovement();

    void OnInitializePotentialDrag(PointerEventData& data) override;
    void OnBeginDrag(PointerEventData& data) override;
    void OnDrag(PointerEventData& data) override;
    void OnEndDrag(PointerEventData& data) override;
    void OnScroll(PointerEventData& data) override;

protected:
    void OnLateUpdate() override;

private:
    Vector2 velocity{}, startPoint{}, startPosition{};
    bool isDragging = false;
};

struct DropdownOption {
    std::string text;
    FIELDS(text)
};

// Opens a list made from its template, closed again by a choice or a press outside.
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
    void OnDisable() override;

    int32_t value = 0;

private:
    Ref<SceneObject> list, blocker;
};

}  // namespace keepfront
