/*
 * Turns taps on an element into requests to the shared tooltip view, and remembers in shown
 * whether its own tooltip counts as open. A tap fetches fresh data through getTooltipData and
 * builds a style from the fields; the request event then carries the anchor and this trigger, from
 * which both can be read. The hide events come back the other way and clear shown. Without
 * getTooltipData a tap does nothing.
 */
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

#include "ui/parts/tooltips/TooltipView.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

COMPONENT(UniversalTooltipTrigger)

void UniversalTooltipTrigger::OnWake() {
    // A sticky trigger hears only the sticky event, so an ordinary hide leaves its state alone;
    // the others hear both.
    TooltipView::OnHideTooltipSticky().Add(this, [this] { HideFromTooltipView(); });
    if (!sticky) TooltipView::OnHideTooltip().Add(this, [this] { HideFromTooltipView(); });
}

void UniversalTooltipTrigger::OnDisable() {
    if (TooltipView::IsActive(*this)) TooltipView::OnHideTooltip()();
}

// While the pointer presses this very element, the click that follows is still to hide what is shown.
void UniversalTooltipTrigger::HideFromTooltipView() {
    // If this were cleared during a press, the click would find shown false and open the tooltip
    // again at once.
    if (!pointerDown) shown = false;
    OnStatusChanged(shown);
}

void UniversalTooltipTrigger::SetActive(bool value) {
    if (active && !value) TooltipView::OnHideTooltip()();
    active = value;
}

RectTransform& UniversalTooltipTrigger::Anchor() const {
    return differentAnchor ? *differentAnchor : GetRectTransform();
}

TooltipStyle UniversalTooltipTrigger::MakeStyle() const {
    keepfront::TooltipStyle style{.maxWidth = maxWidth,
                                  .offset = offset,
                                  .color = color,
                                  .alignment = TooltipAlignment::None,
                                  .hideSpecialViews = hideSpecialViews};
    // The alignments are flags, joined into one value. Settings that are off leave their optional
    // empty, and the panel then uses its own height, scale or the plain offset.
    for (TooltipAlignment one : autoAlignment) style.alignment |= one;
    if (forcedHeight > 0) style.forcedHeight = forcedHeight;
    if (offsetByVector2Enabled) style.offsetByVector2 = offsetByVector2;
    if (changeScale) style.scaleUp = scale;
    return style;
}

void UniversalTooltipTrigger::Show(const keepfront::TooltipData& data) {
    TooltipData = data;
    TooltipStyle = MakeStyle();
    TooltipView::OnRequestTooltip()(Anchor(), *this);
}

void UniversalTooltipTrigger::OnPointerExit(PointerEventData& data) {
    // A mouse has a negative pointer id, so a finger that slides off leaves the tooltip open.
    if (data.pointerId < 0 && TooltipView::IsActive(*this)) TooltipView::OnHideTooltip()();
}

void UniversalTooltipTrigger::OnPointerClick(PointerEventData&) {
    if (!active || !getTooltipData) return;
    if (sticky) return HandleStickyBehaviour(false);
    // With a linked toggle its state decides, not the last tap: if the logic is not inverted, a
    // toggle that is on gives shown = false, and so the tooltip opens.
    if (toggleStateLink) shown = toggleStateLink->IsOn() == invertToggleStateLinkLogic;
    bool isShowing = !shown;
    if (!isShowing) {
        TooltipView::OnHideTooltip()();
    } else {
        TooltipData = getTooltipData();
        tooltipAlternateCallback ? tooltipAlternateCallback(TooltipData) : Show(TooltipData);
    }
    if (!toggleStateLink) shown = isShowing;
    OnStatusChanged(shown);
    OnTooltipClicked();
}

void UniversalTooltipTrigger::HandleStickyBehaviour(bool ignoreToggleState) {
    if (!active || !getTooltipData) return;
    if (stickyHideFromButtonClick && shown) {
        TooltipView::OnHideTooltipSticky()();
        shown = false;
        return;
    }
    // Without a toggle it opens only while not shown. A toggle that is on asks again even when
    // shown, and ignoreToggleState lets the caller open it the first time while the toggle is off.
    bool isFree = !shown && (!toggleStateLink || ignoreToggleState);
    if (isFree || (toggleStateLink && toggleStateLink->IsOn())) {
        TooltipData = getTooltipData();
        if (forcedAlignment != TooltipAlignment::None) TooltipData.ForcedAlignment = forcedAlignment;
        TooltipStyle = MakeStyle();
        TooltipView::OnRequestTooltipSticky()(Anchor(), *this);
    }
    shown = true;
}

}  // namespace keepfront
