#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiBehaviour.h"
#include "ui/parts/tooltips/TooltipData.h"

namespace keepfront {

class StyledToggle;

// Lets an element show a tooltip when it is tapped. A mouse takes it along as it leaves; what a finger has
// opened stays. Its owner says what there is to say:
//
//     trigger->getTooltipData = [this] { return TooltipData{.title = name, .statValue = damage}; };
class UniversalTooltipTrigger : public UiBehaviour,
                                public IPointerDownHandler,
                                public IPointerUpHandler,
                                public IPointerExitHandler,
                                public IPointerClickHandler {
public:
    float maxWidth = 600, offset = 0;
    Color color;
    std::vector<TooltipAlignment> autoAlignment{TooltipAlignment::Corners};  // all of them together
    Ref<StyledToggle> toggleStateLink;  // it decides whether to show or to hide
    bool invertToggleStateLinkLogic = false;
    bool hideSpecialViews = true;
    float forcedHeight = 0;
    bool offsetByVector2Enabled = false;
    Vector2 offsetByVector2{0};
    bool sticky = false;  // stays until somebody hides the sticky one
    bool stickyHideFromButtonClick = false;
    bool changeScale = false;
    Vector2 scale{0};
    TooltipAlignment forcedAlignment = TooltipAlignment::None;
    Event<> OnTooltipClicked;
    FIELDS(maxWidth, offset, color, autoAlignment, toggleStateLink, invertToggleStateLinkLogic,
           hideSpecialViews, forcedHeight, offsetByVector2Enabled, offsetByVector2, sticky,
           stickyHideFromButtonClick, changeScale, scale, forcedAlignment, OnTooltipClicked)

    std::function<keepfront::TooltipData()> getTooltipData;
    std::function<void(const keepfront::TooltipData&)> tooltipAlternateCallback;  // in place of the tooltip
    Event<bool> OnStatusChanged;                                                  // whether it is shown
    Ref<RectTransform> differentAnchor;  // beside which it opens, in place of the element

    // Of the last request.
    keepfront::TooltipData TooltipData;
    keepfront::TooltipStyle TooltipStyle;

    void Show(const keepfront::TooltipData& data);
    // An inactive one answers no tap.
    void SetActive(bool value);
    bool IsActive() const { return active; }
    bool IsPressedOpen() const { return shown; }
    void HandleStickyBehaviour(bool ignoreToggleState);

    void OnPointerDown(PointerEventData&) override { pointerDown = true; }
    void OnPointerUp(PointerEventData&) override { pointerDown = false; }
    void OnPointerExit(PointerEventData& data) override;
    void OnPointerClick(PointerEventData& data) override;

protected:
    void OnWake() override;
    void OnDisable() override;

private:
    bool pointerDown = false, active = true, shown = false;

    void HideFromTooltipView();
    RectTransform& Anchor() const;
    keepfront::TooltipStyle MakeStyle() const;
};

}  // namespace keepfront
