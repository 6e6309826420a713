/*
 * Puts a sale to the player as a question that names the price, the currency's picture and the
 * share paid back, and sells the building on Yes. SetViewData must come before Initialize, which
 * reads the building without a check.
 */
#include "engine/core/Texts.h"
#include "engine/ui/Label.h"
#include "game/data/Database.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/placing/BuildingViewData.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

// Asks before a building is sold, unless the player has had enough of the question.
class SellConfirmView : public BasicWindow, public IViewDataReceiver<SellConfirmViewData> {
public:
    Ref<Label> label;
    LocalizedString localizeString;
    FIELDS_OF(BasicWindow, label, localizeString)

    void SetViewData(const ViewData<SellConfirmViewData>& viewData) override {
        building = viewData.TypedData.BuildingEntity;
    }

    void Initialize(ViewActionComplete onInitializationComplete) override {
        const auto& currency = Database::Settings<CurrencySettingsData>().Get(building->SellCurrencyType());
        const float share = GlobalSettingsData::Instance().generalSettings.sellPricePct;
        // Both numbers are rounded to whole ones: a price of 37.6 reads 38. The share is written
        // as it is stored, so it has to be a percentage: 75 reads 75, but 0.75 would read 1.
        label->SetKey(localizeString.key, {fmt::format("{:.0f}", building->GetSellPrice()), currency.sprite,
                                           fmt::format("{:.0f}", share)});
        BasicWindow::Initialize(std::move(onInitializationComplete));
    }

private:
    Ref<BuildingEntity> building;

    void OnYesButtonPress() override {
        // Tested again, because the building may have gone or ceased to be sellable while the
        // question stood open.
        if (building && building->IsSellable()) building->Sell();
        BasicWindow::OnYesButtonPress();
    }
};
COMPONENT(SellConfirmView)

}  // namespace keepfront
