/*
 * Shows one currency: its amount, its fill, its production and a warning when it is too low. The
 * currency has a Live and a Display value, and the bar draws only when Display changes;
 * VisuallyAdd lets Display run after Live over some time, and ShowLive makes them equal at once.
 * Production is marked old by messages and worked out once in OnLateUpdate. The bars find each
 * other's type through one shared map and share one event for purchases that can't be paid.
 */
#include "ui/hud/CurrencyBar.h"

#include "engine/core/Colors.h"
#include "engine/core/Gradient.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/run/RunDisplay.h"
#include "game/rules/CurrenciesService.h"
#include "ui/parts/kit/CurrencyTexts.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(CurrencyBar)

struct CurrencyBars {
    std::map<CurrencyType, Ref<CurrencyBar>> all;
    Event<CurrencyType> onTryBuyingWithLowResource;
};
static ProcessState<CurrencyBars> bars;

CurrencyBar* CurrencyBar::GetByType(CurrencyType type) {
    auto found = bars->all.find(type);
    return found == bars->all.end() ? nullptr : found->second.Get();
}

Event<CurrencyType>& CurrencyBar::OnTryBuyingWithLowResource() { return bars->onTryBuyingWithLowResource; }

void CurrencyBar::OnWake() {
    // A later bar of the same type replaces the earlier one in the map.
    bars->all[currencyType] = this;
    linkedCurrency = &Services::CurrenciesService().GetCurrency(currencyType);
    for (CurrencySpace space : {CurrencySpace::Live, CurrencySpace::Display}) {
        // Both values are reset before this bar subscribes below, so the reset doesn't make it
        // draw.
        linkedCurrency->Set(space, 0);
        linkedCurrency->SetMax(space, 0);
    }
    linkedCurrency->OnUpdate.Add(this, [this](CurrencySpace space) {
        if (space == CurrencySpace::Display) ShowValue();
    });
    iconImage->SetSprite(ContentPictures::Of(currencyType));
    // The colour from the layout is kept as the one for unchanged production, since
    // UpdateProductionDisplay paints over it.
    productionColor = productionValueText->GetColor();
    tooltipTrigger->getTooltipData = [this] { return CurrencyTexts::Tooltip(currencyType); };
    MessageRelay::Register<GameplayEvent, GameplayMobileEvent>(this);
    OnTryBuyingWithLowResource().Add(this, [this](CurrencyType type) { HighlightCurrency(type); });
    Services::CurrenciesService().OnVisuallyAdd.Add(
        this, [this](CurrencyType type, float value, float maximum, float seconds) {
            if (type == currencyType) VisuallyAdd(value, maximum, seconds);
        });
    RunDisplay::Instance().onRunLeft.Add(this, [this] { ClearAll(); });
}

// What happened while nobody saw it is shown at once.
void CurrencyBar::OnEnable() {
    // The bar may be enabled before OnWake has linked its currency.
    if (linkedCurrency) ShowLive();
}

void CurrencyBar::OnDisable() { rolling.Stop(); }

void CurrencyBar::OnDestroy() {
    // If another bar of this type has since taken the entry, it must stay.
    if (GetByType(currencyType) == this) bars->all.erase(currencyType);
    if (linkedCurrency) linkedCurrency->OnUpdate.RemoveAll(this);
}

void CurrencyBar::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    using enum GameplayEvent;
    for (GameplayEvent event : {GameBegin, RoundBegin, PreparationPhaseBegin, WaveBegin, OnBuildingPlace,
                                OnBuildingRemove, OnPathUpdated, EnterZonePlacement})
        isProductionOld |= message == event;
    for (GameplayMobileEvent event :
         {GameplayMobileEvent::OnBuildingUpdated, GameplayMobileEvent::OnDoctrineAdded,
          GameplayMobileEvent::OnZoneCanBePlacedChange})
        isProductionOld |= message == event;
}

// When everybody has heard what changes it.
void CurrencyBar::OnLateUpdate() {
    if (isProductionOld) UpdateProductionDisplay();
}

void CurrencyBar::ShowValue() {
    currentValueText->SetText(CurrencyTexts::Amount(*linkedCurrency));
    const Currency::CurrencyValues& shown = (*linkedCurrency)[CurrencySpace::Display];
    // The fill picture is optional, and a maximum of 0 would mean a division by zero; the fill
    // then stays as it was. 25 of 100 gives 0.25.
    if (fillBarImage && shown.maximumValue > 0)
        fillBarImage->SetFillAmount(shown.currentValue / shown.maximumValue);
}

void CurrencyBar::VisuallyAdd(float value, float maximum, float seconds) {
    if (value == 0 && maximum == 0) return;
    if (!IsWorking()) return;  // it shows the truth when it is seen again
    // Added up even while a roll is under way. That roll reads the sums in each frame and takes
    // the new amount along, within its old start and length.
    incrementValue += value;
    incrementMaxValue += maximum;
    if (rolling.IsRunning()) return;
    startTime = Time::Now();
    animationLengthInSeconds = seconds;
    rolling = Start(Roll());
}

void CurrencyBar::VisuallyUpdate(float seconds) {
    const Currency::CurrencyValues &live = (*linkedCurrency)[CurrencySpace::Live],
                                   &shown = (*linkedCurrency)[CurrencySpace::Display];
    // The gap itself is what rolls: with 120 live and 100 shown, 20 is added.
    VisuallyAdd(live.currentValue - shown.currentValue, live.maximumValue - shown.maximumValue, seconds);
}

// To what there is, also when the rules have changed without a word.
Routine CurrencyBar::Roll() {
    while (true) {
        float share = static_cast<float>(Time::Now() - startTime) / animationLengthInSeconds;
        // Written as a negation so that a length of 0 also ends the roll: 0 divided by 0 is not a
        // number, and no comparison with it is true.
        if (!(share < 1)) break;
        const Currency::CurrencyValues& live = (*linkedCurrency)[CurrencySpace::Live];
        if (incrementMaxValue != 0) {
            linkedCurrency->SetMax(CurrencySpace::Display,
                                   std::floor(live.maximumValue - (1 - share) * incrementMaxValue));
        }
        if (incrementValue != 0) {
            // Counts back from the live value, which is read anew in each frame. With 150 live and
            // 50 to add, the display starts at 100, stands at 125 halfway and closes in on 150.
            // Spending in the meantime shows at once.
            linkedCurrency->Set(CurrencySpace::Display,
                                std::floor(live.currentValue - (1 - share) * incrementValue));
        }
        co_await FrameEnd();
    }
    // The loop ends before a share of 1 is drawn, so the exact values are set here.
    ShowLive();
}

void CurrencyBar::ShowLive() {
    rolling.Stop();
    // The sums are cleared together with the roll, or the next VisuallyAdd would count the old
    // amounts once more.
    incrementValue = incrementMaxValue = 0;
    const Currency::CurrencyValues& live = (*linkedCurrency)[CurrencySpace::Live];
    linkedCurrency->SetMax(CurrencySpace::Display, live.maximumValue);
    linkedCurrency->Set(CurrencySpace::Display, live.currentValue);
    UpdateProductionDisplay();
}

void CurrencyBar::ClearAll() {
    // Only the live amount becomes 0. The maximum stays, and ShowLive copies both to the display.
    linkedCurrency->Set(CurrencySpace::Live, 0);
    ShowLive();
}

void CurrencyBar::UpdateProductionDisplay() {
    // Both ways in, the late update and ShowLive, clear the mark, so the work isn't done again in
    // the same frame without a new message.
    isProductionOld = false;
    productionValueText->SetText(CurrencyTexts::Production(currencyType));
    const int64_t change = CurrencyTexts::ProductionChange(currencyType);
    productionValueText->SetColor(change == 0 ? productionColor
                                              : *NamedColor(change > 0 ? "supply" : "loss"));
}

void CurrencyBar::HighlightCurrency(CurrencyType type) {
    if (type != currencyType) return;
    // Finishes a highlight still running before the icon's colour is read below. Otherwise a
    // second failed purchase could take the half-red tint for the calm colour and leave the icon
    // with it.
    highlight.Complete();
    auto tint = [icon = iconImage, calm = iconImage->GetColor()](float part) {
        // The part runs from -1 to 1, so its absolute value goes 1, 0, 1: the icon begins calm, is
        // reddest halfway and ends calm.
        icon->SetColor(Mixed({1, 0.25f, 0.2f, 1}, calm, std::abs(part)));
    };
    highlight = Tween::Sequence()
                    .Append(Tween::PunchScale(iconImage->GetTransform(), Vector3(0.5f), 0.5f, 20))
                    .Join(Tween::Value(iconImage, -1, 1, 0.2f, tint))
                    .Play();
}

}  // namespace keepfront
