/*
 * Draws one option of the upgrade tree and reports its clicks. Whoever owns it sets the indexes
 * and reads them back to look up the option, since none of the option's data is kept here.
 * UpdateData draws picture, name, price and lock afresh from what it is given, while the ring of
 * the selection changes only through SetSelected.
 */
#include "ui/hud/panel/UpgradeItemUI.h"

#include "engine/core/Colors.h"
#include "game/data/Database.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(UpgradeItemUI)

using enum UpgradeItemState;

void UpgradeItemUI::OnWake() {
    // The event carries the item itself, so one handler can serve all options and tell them apart.
    button->onClick.Add(this, [this] { OnClickButton(*this); });
}

void UpgradeItemUI::SetIndexes(int32_t level, int32_t item) {
    levelIndex = level;
    itemIndex = item;
}

void UpgradeItemUI::UpdateData(const BuildingUpgradeItemData* item) {
    GetObject().SetActive(item != nullptr);
    if (!item) return;
    backgroundImage->SetSprite(ContentPictures::Of(item->effects).Icon());
    upgradeNameTMP->SetKey(item->titleLocString.key);
    resourcesTooLow->SetCurrencyType(item->costCurrencyType);
    ShowState(*item);
}

// The price keeps its own colours, whatever happens to the key.
static std::string PriceOf(const BuildingUpgradeItemData& item) {
    const std::string& sprite = Database::Settings<CurrencySettingsData>().Get(item.costCurrencyType).sprite;
    // The sprite's name serves also as the name of its colour. For a cost of 120 and a sprite
    // called gold, Unlocked gives a bone 120 and a gold icon, NotEnoughCurrency a loss 120 and a
    // gold icon, Locked both in dim.
    bool isOpen = item.upgradeState == Unlocked || item.upgradeState == NotEnoughCurrency;
    return fmt::format("<color={}>{:.0f}</color> <color={}><sprite={}></color>",
                       item.upgradeState == NotEnoughCurrency ? "loss"
                       : isOpen                               ? "bone"
                                                              : "dim",
                       item.Cost(), isOpen ? sprite : "dim", sprite);
}

void UpgradeItemUI::ShowState(const BuildingUpgradeItemData& item) {
    UpgradeItemState state = item.upgradeState;
    const bool isTooDear = state == NotEnoughCurrency;
    if (state == Purchased) {
        feedback->SetRest("on", *NamedColor("ink"));
    } else if (state == Unlocked || isTooDear) {
        // An option that is too dear rests like one that can be bought; price, warning and cursor
        // tell the difference.
        feedback->SetRest("key", *NamedColor("bone"));
    } else {
        feedback->SetRest("off", *NamedColor("dim"));
    }
    // A locked option still shows its price.
    bool hasPrice = state != Purchased && state != Disabled;
    costTMP->GetObject().SetActive(hasPrice);
    if (hasPrice) costTMP->SetText(PriceOf(item));
    lockGO->SetActive(state == Locked);
    resourcesTooLow->SetActive(isTooDear);
    Get<RequestCursorChange>()->SetCursor(isTooDear ? CursorType::Block : CursorType::Arrow);
}

void UpgradeItemUI::SetSelected(bool isSelected) {
    plate->SetRing(isSelected ? *NamedColor("lamp") : Color{1, 1, 1, 0});
}

}  // namespace keepfront
