#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/data/ids/CurrencyType.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

class Currency;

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
