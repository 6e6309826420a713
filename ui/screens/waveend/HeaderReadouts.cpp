#include "ui/screens/waveend/HeaderReadouts.h"

#include "engine/core/Time.h"
#include "framework/util/FormatNumber.h"
#include "game/Services.h"
#include "game/data/CurrencySettingsData.h"
#include "game/data/Database.h"
#include "game/data/GameplayMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/HQEntity.h"
#include "game/rules/CurrenciesService.h"
#include "ui/toolkit/Formatted.h"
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

static std::string Short(int64_t value) { return FormatNumber::FormatLongByK(value, 100000); }

void WaveEndCurrencyBar::Initialize() {
    const CurrencyTypeData& data = Database::Settings<CurrencySettingsData>().Get(currencyType);
    iconImage->SetSprite(ContentPictures::Of(currencyType));
    tooltipTrigger->getTooltipData = [this, &data] {
        std::string next = Formatted(Texts::Find("UI.NextRoundBrings"), {std::to_string(Production())});
        return TooltipData{.title = data.name.Text(), .description = data.description.Text() + " " + next};
    };
    SetCurrency(Services::CurrenciesService().GetCurrency(currencyType));
    SetProductionValue();
}

void WaveEndCurrencyBar::SetCurrency(const Currency& currency) {
    const Currency::CurrencyValues& shown = currency[CurrencySpace::Display];
    auto value = static_cast<int64_t>(std::floor(shown.currentValue));
    auto maximum = static_cast<int64_t>(std::floor(shown.maximumValue));
    std::string text = Short(value);
    if (maximum > 0)
        text += value >= 100000 ? fmt::format("/{}K", maximum / 1000) : fmt::format("/{}", maximum);
    currentValueText->SetText(text);
}

int64_t WaveEndCurrencyBar::Production() const {
    const EntityManager& entities = *EntityManager::Instance();
    return entities.GetBuildingProduction(GameplayEvent::RoundBegin, currencyType) +
           entities.GetBuildingProduction(GameplayEvent::WaveBegin, currencyType);
}

void WaveEndCurrencyBar::SetProductionValue() {
    int64_t production = Production();
    productionValueText->SetText(
        fmt::format("[{}{}]", production < 0 ? '-' : '+', Short(std::abs(production))));
}

}  // namespace keepfront
