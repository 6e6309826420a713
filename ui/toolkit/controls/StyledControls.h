#pragma once

#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/controls/Styled.h"

namespace keepfront {

// What a press does, it does once, also when the mouse and Return, or two fingers, press in the same frame.
class StyledButton : public Styled<Button> {
public:
    void OnPointerDown(PointerEventData& data) override;
    void OnPointerClick(PointerEventData& data) override;
    void OnSubmit() override;

private:
    int64_t pressedIn = -1;  // the frame

    bool IsHeard();
};

class StyledToggle : public Styled<Toggle> {
public:
    void OnSubmit() override;
    void SetIsOnWithoutNotify(bool value);

protected:
    void OnEnable() override;
    void OnDisable() override;
};

class StyledSlider : public Styled<Slider> {};

class StyledDropdown : public Styled<Dropdown> {
public:
    Event<> onShow, onHide;
    FIELDS_OF(Styled<Dropdown>, onShow, onHide)

    void OnSubmit() override;

protected:
    SceneObject* CreateDropdownList(SceneObject& pattern) override;
    void DestroyDropdownList(SceneObject& list) override;
};

// Something that shows the pointer over it, but can't be pressed.
class StyledSelectable : public Styled<Selectable> {
public:
    void OnPointerDown(PointerEventData&) override {}
    void OnPointerUp(PointerEventData&) override {}
};

}  // namespace keepfront
