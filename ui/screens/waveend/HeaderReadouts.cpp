/*
 * Fills the readout of one currency. Initialize sets its picture and tooltip and writes both
 * texts; SetCurrency and SetProductionValue renew one text each.
 */
#include "ui/screens/waveend/HeaderReadouts.h"

#include "game/Services.h"
#include "game/rules/CurrenciesService.h"
#include "ui/parts/kit/CurrencyTexts.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(WaveEndCurrencyBar)

void WaveEndCurrencyBar::Initialize() {
    iconImage->SetSprite(ContentPictures::Of(currencyType));
    // The text is made when the tooltip asks, from the currencyType of that time.
    tooltipTrigger->getTooltipData = [this] { return CurrencyTexts::Tooltip(currencyType); };
    SetCurrency(Services::CurrenciesService().GetCurrency(currencyType));
    SetProductionValue();
}

void WaveEndCurrencyBar::SetCurrency(const Currency& currency) {
    currentValueText->SetText(CurrencyTexts::Amount(currency));
}

void WaveEndCurrencyBar::SetProductionValue() {
    productionValueText->SetText(CurrencyTexts::Production(currencyType));
}

}  // namespace keepfront
