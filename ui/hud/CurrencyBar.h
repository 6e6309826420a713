#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/ids/CurrencyType.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

class Currency;

// Shows one currency of the run. The rules change at once, and the number rolls after them.
class CurrencyBar : public UiBehaviour, public IMessageObserver {
public:
    CurrencyType currencyType = CurrencyType::Supply;
    Ref<Label> currentValueText, productionValueText;
    Ref<Picture> iconImage, fillBarImage;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(currencyType, currentValueText, productionValueText, iconImage, fillBarImage, tooltipTrigger)

    // Nothing when there is none.
    static CurrencyBar* GetByType(CurrencyType type);
    // Somebody couldn't pay.
    static Event<CurrencyType>& OnTryBuyingWithLowResource();

    // By how much, after the rules have changed by the same. A second call joins the one under way, and keeps
    // its end.
    void VisuallyAdd(float value, float maximum, float seconds);
    void VisuallyUpdate(float seconds);  // to where the rules are
    void ClearAll();                     // for a new run

    void UpdateProductionDisplay();
    void HighlightCurrency(CurrencyType type);

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    Currency* linkedCurrency = nullptr;
    float incrementValue = 0, incrementMaxValue = 0;  // still to come
    double startTime = 0;
    float animationLengthInSeconds = 0;
    RoutineHandle rolling;
    TweenHandle highlight;
    bool isProductionOld = false;
    Color productionColor;

    void ShowValue();
    Routine Roll();
    void ShowLive();
};

}  // namespace keepfront
