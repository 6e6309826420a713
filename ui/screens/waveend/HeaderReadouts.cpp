#include "ui/screens/waveend/HeaderReadouts.h"

#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/rules/CurrenciesService.h"
#include "ui/toolkit/CurrencyTexts.h"
#include "ui/toolkit/cards/ContentPictures.h"

namespace keepfront {

COMPONENT(Lifebar)
COMPONENT(WaveEndCurrencyBar)

void Lifebar::Initialize() {
    hQEntity = EntityManager::Instance()->GetHQEntity();
    UpdateDisplay();
}

void Lifebar::SetFillAmount(RectTransform& bar, float value) {
    bar.SetAnchorMax({value, 1});
    bar.GetObject().SetActive(value > 0);
}

void Lifebar::UpdateDisplay() {
    float maximum = hQEntity ? std::max(hQEntity->MaxHp(), 0.0f) : 0;
    float hp = hQEntity ? std::clamp(hQEntity->hp, 0.0f, maximum) : 0;
    label->SetText(fmt::format("{}/{}", std::lrint(hp), std::lrint(maximum)));
    amount = maximum > 0 ? hp / maximum : 0;
    SetFillAmount(*fill, amount);
    if (auto* plate = fill->Get<Plate>(); plate && colors.size() == 3)
        plate->SetColor(colors[amount > 0.5f ? 0 : amount > 0.25f ? 1 : 2]);
}

void Lifebar::OnUpdate() {
    if (lateAmount <= amount) {
        if (lateAmount == amount) return;
        lateAmount = amount;
        timer = 0;
    } else if (timer <= delay) {
        timer += Time::Delta();
        return;
    } else {
        lateAmount = std::max(lateAmount - Time::Delta() * lateFillSpeed, amount);
    }
    SetFillAmount(*lateFill, lateAmount);
}

// -- money ----------------------------------------------------------------------------------

void WaveEndCurrencyBar::Initialize() {
    iconImage->SetSprite(ContentPictures::Of(currencyType));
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
