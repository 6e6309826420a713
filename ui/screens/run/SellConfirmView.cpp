#include "engine/core/Texts.h"
#include "engine/ui/Label.h"
#include "game/Services.h"
#include "game/data/Database.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/placing/BuildingViewData.h"
#include "game/meta/SettingsDataService.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

// Asks before a building is sold, unless the player has had enough of the question.
class SellConfirmView : public BasicWindow, public IViewDataReceiver<SellConfirmViewData> {
public:
    Ref<StyledToggle> showConfirmationToggle;
    Ref<Label> label;
    LocalizedString localizeString;
    FIELDS_OF(BasicWindow, showConfirmationToggle, label, localizeString)
    ACTIONS(OnShowConfirmationToggle)

    void SetViewData(const ViewData<SellConfirmViewData>& viewData) override {
        building = viewData.TypedData.BuildingEntity;
    }

    void Initialize(ViewActionComplete onInitializationComplete) override {
        showConfirmationToggle->SetIsOnWithoutNotify(!Settings().ShowSellConfirmation);
        const auto& currency = Database::Settings<CurrencySettingsData>().Get(building->SellCurrencyType());
        label->SetKey(localizeString.key, {fmt::format("{:.0f}", building->GetSellPrice()), currency.sprite});
        BasicWindow::Initialize(std::move(onInitializationComplete));
    }

    void OnShowConfirmationToggle(bool isOn) {
        Settings().ShowSellConfirmation = !isOn;
        Services::SettingsDataService().Save();
    }

private:
    Ref<BuildingEntity> building;

    static SettingsSaveData& Settings() { return Services::SettingsDataService().SettingsSaveData(); }

    void OnYesButtonPress() override {
        if (building && building->IsSellable()) building->Sell();
        BasicWindow::OnYesButtonPress();
    }
};
COMPONENT(SellConfirmView)

}  // namespace keepfront
