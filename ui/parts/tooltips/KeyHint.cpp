/*
 * Opens the tooltip of an element once the pointer, a finger or the selection has rested on it for
 * half a second. The events start or stop one waiting routine; Leave stops it and also hides the
 * tooltip if it belongs to this element's trigger. Texts and key names are put together only when
 * the wait is over. Pointer ids below zero are the mouse, the others fingers.
 */
#include "ui/parts/tooltips/KeyHint.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/ui/Selectable.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

COMPONENT(KeyHint)

constexpr float Patience = 0.5f;  // seconds

UniversalTooltipTrigger& KeyHint::Trigger() const { return *Get<UniversalTooltipTrigger>(); }

void KeyHint::OnEnable() {
    // An open tooltip still has the words of the old language, so it goes.
    Texts::OnLanguageChange().Add(this, [this] { Leave(); });
}

void KeyHint::OnDisable() {
    Texts::OnLanguageChange().RemoveAll(this);
    Leave();
}

// Whoever hasn't moved the mouse asks nothing, and whoever drags something past looks elsewhere.
void KeyHint::OnPointerEnter(PointerEventData& data) {
    // An element that appears under a mouse at rest gets an enter event too, but no hint.
    bool isMoved = std::ranges::count(Input::Steps(), InputKind::Move, &InputStep::kind) > 0;
    if (data.pointerId < 0 && isMoved && Input::Touches().empty() && !Input::MouseHeld(0))
        waiting = Start(Wait());
}

// Whoever presses it knows it.
void KeyHint::OnPointerDown(PointerEventData& data) {
    waiting.Stop();
    isUnderFinger = data.pointerId >= 0;
    const auto* control = Get<Selectable>();
    if (tellsFingers && data.pointerId >= 0 && control && control->IsInteractable()) waiting = Start(Wait());
}

void KeyHint::OnPointerUp(PointerEventData& data) {
    // Releasing the mouse ends here. For a finger the flag is cleared, so that a later exit
    // doesn't call Leave.
    if (!std::exchange(isUnderFinger, false)) return;
    // A finger that rested long enough to read the tooltip mustn't click as well. This has to be
    // asked before Leave hides it.
    if (TooltipView::IsActive(Trigger())) data.eligibleForClick = false;
    Leave();
}

// A finger that has just tapped it leaves the tooltip that it has opened.
void KeyHint::OnPointerExit(PointerEventData& data) {
    if (data.pointerId < 0 || isUnderFinger) Leave();
}

void KeyHint::Leave() {
    waiting.Stop();
    if (TooltipView::IsActive(Trigger())) TooltipView::OnHideTooltip()();
}

static std::string Printed(const std::string& key) {
    return key.size() == 1 ? Window::Current().PrintedOn(*ValueOf<Key>(key)) : Texts::Find(key);
}

Routine KeyHint::Wait() {
    co_await RealSeconds(Patience);
    UniversalTooltipTrigger& trigger = Trigger();
    // The trigger may have been switched off during the wait.
    if (!trigger.IsActive()) co_return;
    TooltipData data = trigger.getTooltipData ? trigger.getTooltipData() : TooltipData{};
    if (!title.IsEmpty()) data.title = title.Text();
    if (!description.IsEmpty()) data.description = description.Text();
    std::string names;
    for (const std::string& key : keys) names += (names.empty() ? "" : "  ") + Printed(key);
    if (!names.empty())
        data.title +=
            fmt::format("{}<color=lamp><nobr>{}</nobr></color>", data.title.empty() ? "" : "  ", names);
    bool closesPanels = std::exchange(trigger.hideSpecialViews, false);  // nobody has pressed anything
    trigger.Show(data);
    // The trigger gets its own setting back for whoever shows it next.
    trigger.hideSpecialViews = closesPanels;
}

}  // namespace keepfront
