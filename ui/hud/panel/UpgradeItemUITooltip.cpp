/*
 * Fills the explanation of a chosen upgrade: name, bulleted description and a key with the price.
 * That key is active only while the item is Unlocked and there is enough currency, and IsForSale
 * reads this activity back, so no separate flag is kept. A click is merely passed on through
 * OnClickConfirm.
 */
#include "ui/hud/panel/UpgradeItemUITooltip.h"

#include "game/data/Database.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "ui/parts/tooltips/TodaysTexts.h"

namespace keepfront {

COMPONENT(UpgradeItemUITooltip)

void UpgradeItemUITooltip::OnWake() {
    confirmButton->onClick.Add(this, [this] { OnClickConfirm(); });
}

void UpgradeItemUITooltip::SetDescriptionVisible(bool isVisible) { descriptionGO->SetActive(isVisible); }

void UpgradeItemUITooltip::SetData(const BuildingUpgradeItemData& item, BuildingEntity& building) {
    name->SetKey(item.titleLocString.key);
    description->SetText(BulletList(TodaysTexts::Of(item, building)));
    confirmButton->GetObject().SetActive(item.upgradeState == UpgradeItemState::Unlocked &&
                                         item.IsEnoughCurrency());
    const std::string& sprite = Database::Settings<CurrencySettingsData>().Get(item.costCurrencyType).sprite;
    buttonText->SetKey(confirmText.key, {fmt::format("{:.0f}", item.Cost()), sprite});
}

// A point within a number ends nothing. Chinese has a full stop of its own.
static size_t EndOfSentence(std::string_view text, std::string_view& stop) {
    for (size_t at = 0; at < text.size(); at++) {
        // The assignment inside the test leaves in stop the mark that matched, whose length the
        // caller needs.
        if (text.substr(at).starts_with(stop = "。")) return at;
        // The end of the text counts as a blank, so a last point ends its sentence, while the one
        // in 1.5 doesn't.
        const char next = at + 1 < text.size() ? text[at + 1] : ' ';
        if (text.substr(at).starts_with(stop = ".") && (next == ' ' || next == '\n')) return at;
    }
    return text.size();
}

std::string UpgradeItemUITooltip::BulletList(std::string_view text) {
    std::string list;
    while (!text.empty()) {
        std::string_view stop;
        const size_t end = EndOfSentence(text, stop);
        std::string_view sentence = text.substr(0, end);
        // Without a closing mark, end is the whole length and stop still holds a point, one byte
        // too many, hence the cap. "Fires. Range 1.5" is cut at 5, then at 10 of the 10 bytes
        // left, where 11 is capped to 10.
        text.remove_prefix(std::min(end + stop.size(), text.size()));
        constexpr std::string_view Blanks = " \t\r\n";
        size_t first = sentence.find_first_not_of(Blanks);
        // Blanks alone make no bullet.
        if (first == sentence.npos) continue;
        sentence = sentence.substr(first, sentence.find_last_not_of(Blanks) - first + 1);
        if (!list.empty()) list += "\n";
        list.append("• ").append(sentence);
    }
    return list;
}

}  // namespace keepfront
