/*
 * Connects triggers anywhere in the interface with two shared panels, an ordinary and a sticky
 * one. Requests go through events kept in one shared state; Initialize subscribes the view to
 * them, and Show fills, styles and opens the panel from the trigger's data. The state also
 * remembers which trigger the ordinary panel belongs to, which IsActive and HidePressed rely on.
 */
#include "ui/parts/tooltips/TooltipView.h"

#include "engine/scene/World.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/parts/tooltips/UniversalTooltipUI.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

COMPONENT(TooltipView)

struct TooltipRequests {
    TooltipView::Request show, showSticky;
    Event<> hide, hideSticky;
    Ref<UniversalTooltipTrigger> activeTrigger;
};
static ProcessState<TooltipRequests> requests;

TooltipView::Request& TooltipView::OnRequestTooltip() { return requests->show; }
TooltipView::Request& TooltipView::OnRequestTooltipSticky() { return requests->showSticky; }
Event<>& TooltipView::OnHideTooltip() { return requests->hide; }
Event<>& TooltipView::OnHideTooltipSticky() { return requests->hideSticky; }

bool TooltipView::IsActive(const UniversalTooltipTrigger& trigger) {
    return requests->activeTrigger == &trigger;
}

bool TooltipView::HidePressed() {
    // Read before hiding, because the hide handler clears the active trigger while the view is
    // subscribed.
    const bool isOpen = requests->activeTrigger && requests->activeTrigger->IsPressedOpen();
    if (isOpen) OnHideTooltip()();
    return isOpen;
}

bool TooltipView::Covers(const Vector2& screen) {
    const auto* view = World::Find<TooltipView>();
    return view && view->tooltipUI->Covers(screen);
}

// Nobody waits for it to come in: it holds the panels, and they come and go.
void TooltipView::Initialize(ViewActionComplete) {
    // Drops earlier subscriptions first, so that a second Initialize doesn't make each request run
    // twice.
    DestroyView();
    requests->show.Add(this, [this](RectTransform& anchor, UniversalTooltipTrigger& trigger) {
        Show(*tooltipUI, anchor, trigger);
        // While it was filled, parts of it have hidden tooltips of their own.
        requests->activeTrigger = &trigger;
    });
    requests->showSticky.Add(this, [this](RectTransform& anchor, UniversalTooltipTrigger& trigger) {
        Show(*tooltipUISticky, anchor, trigger);
    });
    requests->hide.Add(this, [this] {
        requests->activeTrigger = nullptr;
        tooltipUI->Hide();
    });
    // The sticky panel never becomes the active trigger's, so hiding it leaves that record alone.
    requests->hideSticky.Add(this, [this] { tooltipUISticky->Hide(); });
    MessageRelay::Register<GameViewEvent>(this);
}

void TooltipView::DestroyView() {
    requests->show.RemoveAll(this);
    requests->showSticky.RemoveAll(this);
    requests->hide.RemoveAll(this);
    requests->hideSticky.RemoveAll(this);
    MessageRelay::UnregisterFromAll(this);
}

void TooltipView::Show(UniversalTooltipUI& panel, RectTransform& anchor, UniversalTooltipTrigger& trigger) {
    // Content and style go in before the panel is shown at its anchor.
    panel.SetData(trigger.TooltipData);
    panel.SetStyle(trigger.TooltipStyle);
    panel.Show(anchor);
    if (trigger.TooltipStyle.hideSpecialViews) MessageRelay::Dispatch(GameViewEvent::HideSpecialViews);
}

void TooltipView::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameViewEvent::CancelTooltip) OnHideTooltip()();
}

}  // namespace keepfront
