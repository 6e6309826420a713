#pragma once

#include "framework/messaging/MessageRelay.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

class UniversalTooltipTrigger;
class UniversalTooltipUI;

// Shows the tooltips of the whole game: one that any press elsewhere sends away, and one that stays.
class TooltipView : public BasicView, public IMessageObserver {
public:
    Ref<UniversalTooltipUI> tooltipUI, tooltipUISticky;
    FIELDS_OF(BasicView, tooltipUI, tooltipUISticky)

    // Anybody may ask, also while there is no such view: then nothing is shown.
    using Request = Event<RectTransform&, UniversalTooltipTrigger&>;
    static Request& OnRequestTooltip();
    static Request& OnRequestTooltipSticky();
    static Event<>& OnHideTooltip();
    static Event<>& OnHideTooltipSticky();

    // Whether the tooltip that is shown belongs to this one.
    static bool IsActive(const UniversalTooltipTrigger& trigger);
    static bool HidePressed();  // the one that the player has pressed open, if there is one
    // Whether it lies there. It lets presses through, so that cards and board hear them.
    static bool Covers(const Vector2& screen);

    void Initialize(ViewActionComplete onInitializationComplete) override;
    void DestroyView() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    void Show(UniversalTooltipUI& panel, RectTransform& anchor, UniversalTooltipTrigger& trigger);
};

}  // namespace keepfront
