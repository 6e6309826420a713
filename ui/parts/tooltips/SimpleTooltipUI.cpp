/*
 * Runs a tooltip box that a button opens and closes, and lets a companion component lend its texts
 * to the trigger beside it. A click goes to Turn, which sends CancelTooltip to the registered
 * boxes, this one included, before it sets its own root and fades it in. Whenever the callback
 * object is enabled, StayInside shifts the box into the canvas.
 */
#include "ui/parts/tooltips/SimpleTooltipUI.h"

#include "engine/core/Time.h"
#include "engine/ui/Layout.h"
#include "ui/parts/tooltips/TooltipUI.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/views/RectTransformExtensions.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(OnEnableTooltipRoot)
COMPONENT(SimpleTooltipUI)
COMPONENT(SimpleTooltipData)

void SimpleTooltipUI::OnWake() {
    if (tooltipRect && onEnableCallbackObject)
        onEnableCallbackObject->OnEnableCallback.Add(this, [this] { Start(StayInside()); });
    // A box without a button doesn't listen for CancelTooltip either.
    if (!button) return;
    button->onClick.Add(this, [this] { Turn(); });
    MessageRelay::Register<GameViewEvent>(this);
}

void SimpleTooltipUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameViewEvent::CancelTooltip && rootGO) rootGO->SetActive(false);
}

// A double click leaves it open.
void SimpleTooltipUI::Turn() {
    constexpr double DoubleClick = 0.5;
    // Has to be asked before the message goes out, because this box answers it by switching its
    // own root off.
    const bool opens = !rootGO->IsActive();
    // Opened at 10.0 s, it ignores a click at 10.3 and closes on one at 10.6.
    if (!opens && Time::RealNow() - openedAt < DoubleClick) return;
    MessageRelay::Dispatch(GameViewEvent::CancelTooltip);
    rootGO->SetActive(opens);
    if (!opens) return;
    openedAt = Time::RealNow();
    Start(Appear());
}

Routine SimpleTooltipUI::StayInside() {
    co_await FrameEnd();
    // The box must have its final size before the way into the canvas is measured.
    LayoutRebuilder::ForceRebuildLayoutImmediate(*tooltipRect);
    Transform& place = tooltipRect->GetTransform();
    const RectTransform& canvas = ViewManager::Instance().MainUICanvas().GetRectTransform();
    place.SetPosition(place.Position() + Vector3(WayInto(canvas, *tooltipRect), 0));
}

Routine SimpleTooltipUI::Appear() {
    auto* group = rootGO->Get<CanvasGroup>();
    // Made invisible before the wait, so that it doesn't flash up in full for a frame.
    if (group) group->SetAlpha(0);
    co_await FrameEnd();
    for (float share = 0; group && share < 1; co_await NextFrame()) {
        // Five shares a second make a fade of 0.2 s. Without a CanvasGroup the loop doesn't run.
        share = std::min(share + 5 * Time::Delta(), 1.0f);
        group->SetAlpha(share);
    }
}

void SimpleTooltipUI::SetData(const std::string& name, const std::string& description) {
    ShowText(titleText, name);
    ShowText(descriptionText, description);
}

void SimpleTooltipUI::SetAlpha(float alpha) {
    if (auto* group = rootGO ? rootGO->Get<CanvasGroup>() : nullptr) group->SetAlpha(alpha);
}

void SimpleTooltipUI::Hide(bool showRoot) {
    SetAlpha(0);
    if (showRoot && rootGO) rootGO->SetActive(true);
}

void SimpleTooltipUI::SetActive(bool value) {
    // Decides whether the control can be used, and leaves the box as it is.
    if (selectable) selectable->SetInteractable(value);
}

void SimpleTooltipData::OnEnable() {
    if (auto* trigger = Get<UniversalTooltipTrigger>()) {
        // The texts are looked up on each call, so they follow the language.
        trigger->getTooltipData = [this] {
            return TooltipData{.title = title.IsEmpty() ? "" : title.Text(),
                               .description = description.IsEmpty() ? "" : description.Text()};
        };
    }
}

}  // namespace keepfront
