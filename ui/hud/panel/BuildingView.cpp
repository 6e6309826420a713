#include "ui/hud/panel/BuildingView.h"

#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/CurrencySettingsData.h"
#include "game/data/Database.h"
#include "game/data/GameplayMessages.h"
#include "game/data/GameplayUnlockEvent.h"
#include "game/flow/Views.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/meta/SettingsDataService.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

COMPONENT(BuildingView)

static std::string WithPrice(const LocalizedString& text, float price, CurrencyType currency) {
    const std::string& sprite = Database::Settings<CurrencySettingsData>().Get(currency).sprite;
    return Formatted(text.Text(), {fmt::format("{:.0f}", price), sprite});
}

void BuildingView::OnWake() {
    for (int32_t i = 0; i < static_cast<int32_t>(upgradeItems.size()); i++)
        upgradeItems[i]->button->onClick.Add(this, [this, i] { Select(i); });
    confirmButton->onClick.Add(this, [this] { Buy(); });
    sellButton->onClick.Add(this, [this] { Sell(); });
    closeButton->onClick.Add(this, [this] { CloseView(); });
}

// The hand and the button that sends the wave make room.
void BuildingView::OnEnable() {
    BasicView::OnEnable();
    MessageRelay::Register<GameplayUnlockEvent>(this);
    if (auto* board = ZoneManager::Instance()) board->onClickEmptiness.Add(this, [this] { CloseView(); });
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneBlueprintShown, {true});
    MessageRelay::Dispatch(GameplayMobileEvent::OnInteractingWithUpgrades, {true});
}

void BuildingView::OnDisable() {
    MessageRelay::UnregisterFromAll(this);
    if (auto* board = ZoneManager::Instance()) board->onClickEmptiness.RemoveAll(this);
    MessageRelay::Dispatch(GameplayMobileEvent::OnInteractingWithUpgrades, {false});
    if (!PlaceTheNewZoneContext::Instance())
        MessageRelay::Dispatch(GameplayMobileEvent::OnZoneBlueprintShown, {false});
    BasicView::OnDisable();
}

void BuildingView::SetViewData(const ViewData<BuildingViewData>& viewData) {
    selectedBuilding = viewData.TypedData.BuildingEntity;
    Select(-1);
}

void BuildingView::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayUnlockEvent::OnCurrencyGained) UpdateData();
}

// It may have been sold by a key, or overrun.
void BuildingView::OnUpdate() {
    if (!selectedBuilding) CloseView();
}

bool BuildingView::Back() {
    CloseView();
    return true;
}

// Whoever has selected the building closes the panel when he lets go of it.
void BuildingView::CloseView() {
    if (auto* board = ZoneManager::Instance()) board->onCloseBuildingView();
    if (ViewManager::Instance().IsViewActive(ViewID())) Close();
}

const BuildingUpgradeItemData* BuildingView::Option(int32_t item) const {
    bool isThere = item >= 0 && item / 2 < static_cast<int32_t>(selectedBuilding->upgrades.size());
    return isThere ? selectedBuilding->Option(item / 2, item % 2) : nullptr;
}

void BuildingView::Select(int32_t item) {
    selectedItem = item;
    UpdateData();
}

void BuildingView::UpdateData() {
    if (!selectedBuilding) return;
    selectedBuilding->UpdateUpgradeData();
    buildingNameLabel->SetText(selectedBuilding->data->buildingNameLocString.Text());
    for (int32_t i = 0; i < static_cast<int32_t>(upgradeItems.size()); i++) {
        upgradeItems[i]->UpdateData(selectedBuilding->areUpgradesVisible ? Option(i) : nullptr);
        upgradeItems[i]->SetSelected(i == selectedItem);
    }
    sellButton->GetObject().SetActive(selectedBuilding->IsSellable());
    sellValueLabel->SetText(
        WithPrice(sellText, selectedBuilding->GetSellPrice(), selectedBuilding->SellCurrencyType()));
    Explain();
}

void BuildingView::Explain() {
    using enum UpgradeItemState;
    const BuildingUpgradeItemData* option = Option(selectedItem);
    buildingDescription->SetText(option ? fmt::format("<style=caption><size=150%>{}</size></style><br>{}",
                                                      option->titleLocString.Text(),
                                                      option->descriptionLocString.Text())
                                        : selectedBuilding->data->buildingDescriptionLocString.Text());
    bool isForSale =
        option && (option->upgradeState == Unlocked || option->upgradeState == NotEnoughCurrency);
    confirmButton->GetObject().SetActive(isForSale);
    if (!isForSale) return;
    confirmButton->SetInteractable(option->upgradeState == Unlocked);
    confirmLabel->SetText(WithPrice(confirmText, option->Cost(), option->costCurrencyType));
}

void BuildingView::Buy() {
    if (!selectedBuilding) return;
    selectedBuilding->UpdateUpgradeData();
    const BuildingUpgradeItemData* option = Option(selectedItem);
    if (option && option->upgradeState == UpgradeItemState::Unlocked)
        selectedBuilding->BuyUpgrade(selectedItem / 2, selectedItem % 2);
    UpdateData();
}

void BuildingView::Sell() {
    Ref<BuildingEntity> building = selectedBuilding;
    if (!building || !building->IsSellable()) return;
    CloseView();
    if (Services::SettingsDataService().SettingsSaveData().ShowSellConfirmation) {
        Views::Open(ViewId::SellConfirmView, SellConfirmViewData{building});
    } else {
        building->Sell();
    }
}

}  // namespace keepfront
