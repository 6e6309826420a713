/*
 * Colours an image by whether the tooltip asked for belongs to its trigger. Requests and hides
 * come through TooltipView's events, a cancel through MessageRelay, and each ends in SetColor.
 * OnDestroy must undo what OnWake registered, since the callbacks hold this object.
 */
#include "engine/ui/Graphic.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

// Lights up what a tooltip explains, for as long as it does.
class ColorChanger : public UiBehaviour, public IMessageObserver {
public:
    Ref<UniversalTooltipTrigger> trigger;
    Ref<Graphic> image;
    Color colorOn, colorOff;
    FIELDS(trigger, image, colorOn, colorOff)

    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        if (message == GameViewEvent::CancelTooltip) image->SetColor(colorOff);
    }

protected:
    void OnWake() override {
        TooltipView::OnRequestTooltip().Add(this, [this](RectTransform&, UniversalTooltipTrigger& asked) {
            // A request for another trigger gives colorOff here, so moving straight from one
            // tooltip to the next needs no hide in between.
            image->SetColor(&asked == trigger.Get() ? colorOn : colorOff);
        });
        TooltipView::OnHideTooltip().Add(this, [this] { image->SetColor(colorOff); });
        MessageRelay::Register<GameViewEvent>(this);
    }
    void OnDestroy() override {
        TooltipView::OnRequestTooltip().RemoveAll(this);
        TooltipView::OnHideTooltip().RemoveAll(this);
        MessageRelay::UnregisterFromAll(this);
    }
};
COMPONENT(ColorChanger)

}  // namespace keepfront
