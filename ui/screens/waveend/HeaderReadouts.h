#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "engine/ui/RectTransform.h"
#include "game/data/ids/CurrencyType.h"
#include "ui/toolkit/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

class Currency;
class HQEntity;

// The health of the headquarters. What is lost stays to be seen for a moment, and then sinks.
class Lifebar : public UiBehaviour {
public:
    Ref<RectTransform> fill, lateFill;
    Ref<Label> label;
    std::vector<Color> colors;  // above one half, above one quarter, below
    float delay = 1;            // seconds
    float lateFillSpeed = 5;    // bars a second
    FIELDS(fill, lateFill, label, colors, delay, lateFillSpeed)

    void Initialize();

protected:
    void OnUpdate() override;

private:
    Ref<HQEntity> hQEntity;
    float timer = 0, amount = 0, lateAmount = 1;

    void UpdateDisplay();
    static void SetFillAmount(RectTransform& bar, float value);
};

// How much there is of a currency, and how much the next round brings.
class WaveEndCurrencyBar : public UiBehaviour {
public:
    CurrencyType currencyType = CurrencyType::Supply;
    Ref<Label> currentValueText, productionValueText;
    Ref<Picture> iconImage;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(currencyType, currentValueText, productionValueText, iconImage, tooltipTrigger)

    void Initialize();
    void SetCurrency(const Currency& currency);
    void SetProductionValue();
};

}  // namespace keepfront
