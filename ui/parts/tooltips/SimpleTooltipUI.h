#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

// Tells whenever its object is enabled, so that a tooltip finds its place each time.
class OnEnableTooltipRoot : public UiBehaviour {
public:
    Event<> OnEnableCallback;

protected:
    void OnEnable() override { OnEnableCallback(); }
};

// A tooltip beside its own button: a click opens it, and a second one or any press elsewhere closes it.
class SimpleTooltipUI : public UiBehaviour, public IMessageObserver {
public:
    Ref<RectTransform> tooltipRect;
    Ref<OnEnableTooltipRoot> onEnableCallbackObject;
    Ref<SceneObject> rootGO;
    Ref<Label> titleText, descriptionText;
    Ref<Selectable> selectable;
    Ref<Button> button;
    FIELDS(tooltipRect, onEnableCallbackObject, rootGO, titleText, descriptionText, selectable, button)

    virtual void SetData(const std::string& name, const std::string& description);
    void SetActive(bool value);
    // At once, and without a click: the panel keeps its place, and only its opacity changes.
    void Show() { SetAlpha(1); }
    void Hide(bool showRoot);
    void CheckPointer() { SetAlpha(0); }  // what it stands beside is about to go
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }

private:
    double openedAt = 0;  // in real time

    void SetAlpha(float alpha);
    void Turn();
    Routine StayInside();  // the screen
    Routine Appear();
};

// Texts for the trigger beside it.
class SimpleTooltipData : public UiBehaviour {
public:
    LocalizedString title, description;
    FIELDS(title, description)

protected:
    void OnEnable() override;
};

}  // namespace keepfront
