/*
 * Answers a main click, while set active, with a refusal sound, a signal for the missing currency
 * and a tween on the price.
 */
#include "ui/hud/ResourcesTooLow.h"

#include "engine/core/Gradient.h"
#include "engine/ui/RectTransform.h"
#include "framework/audio/AudioManager.h"
#include "ui/hud/CurrencyBar.h"

namespace keepfront {

COMPONENT(ResourcesTooLow)

void ResourcesTooLow::OnPointerClick(PointerEventData& data) {
    if (!isActive || !data.IsMain()) return;
    PlaySound("UI_Refused");
    CurrencyBar::OnTryBuyingWithLowResource()(currencyType);
    // A quick second tap must not punch a scale that is still displaced.
    flash.Complete();
    auto tint = [image = costImage, color = feedbackColor](float part) {
        // The part runs from -1 to 1, so the weight goes 0, 1, 0: white to the feedback colour and
        // back.
        image->CrossFadeColor(Mixed({1, 1, 1, 1}, color, 1 - std::abs(part)), 0);
    };
    flash = Tween::Sequence()
                .Append(Tween::PunchScale(costRectTransform->GetTransform(), Vector3(strength), 0.5f, 20))
                .Join(Tween::Value(costImage, -1, 1, 0.2f, tint))
                .Play();
}

}  // namespace keepfront
