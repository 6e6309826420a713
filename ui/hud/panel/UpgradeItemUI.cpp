#include "ui/hud/panel/UpgradeItemUI.h"

#include "engine/core/Colors.h"
#include "game/data/CurrencySettingsData.h"
#include "game/data/Database.h"

namespace keepfront {

COMPONENT(UpgradeItemUI)

void UpgradeItemUI::UpdateData(const BuildingUpgradeItemData* option) {
    GetObject().SetActive(option != nullptr);
    if (!option) return;
    using enum UpgradeItemState;
    UpgradeItemState state = option->upgradeState;
    upgradeNameTMP->SetText(option->titleLocString.Text());
    bool hasPrice = state != Purchased && state != Disabled;
    const std::string& sprite =
        Database::Settings<CurrencySettingsData>().Get(option->costCurrencyType).sprite;
    costTMP->SetText(hasPrice ? fmt::format("{:.0f} <sprite={}>", option->Cost(), sprite) : "");
    costTMP->GetObject().SetActive(hasPrice);
    if (state == Purchased) {
        feedback->SetRest("on", *NamedColor("ink"));
    } else if (state == Unlocked) {
        feedback->SetRest("key", *NamedColor("bone"));
    } else {
        feedback->SetRest("off", *NamedColor("mute"));
    }
    if (state == NotEnoughCurrency) costTMP->SetColor(*NamedColor("loss"));
}

void UpgradeItemUI::SetSelected(bool isSelected) {
    plate->SetRing(isSelected ? *NamedColor("lamp") : Color{1, 1, 1, 0});
}

}  // namespace keepfront
