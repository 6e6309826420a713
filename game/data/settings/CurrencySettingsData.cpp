/*
 * Fills in sprite and text keys for the currencies that the settings list, from the name of their
 * type.
 */
#include "game/data/settings/CurrencySettingsData.h"

namespace keepfront {

static std::string IconOf(CurrencyType type) {
    switch (type) {
        case CurrencyType::Supply:
            return "supply";
        case CurrencyType::Reconnaissance:
            return "recon";
        case CurrencyType::Tech:
            return "tech";
        default:
            // The remaining currencies use their name in the enum as their icon.
            return std::string(NameOf(type));
    }
}

void CurrencySettingsData::Complete() {
    for (auto& [type, currency] : currencies) {
        const std::string id(NameOf(type));
        // Only an empty sprite is replaced, so the content can choose another.
        if (currency.sprite.empty()) currency.sprite = IconOf(type);
        currency.name.SetDefault("Currencies." + id + ".name");
        currency.description.SetDefault("Currencies." + id + ".description");
    }
}

}  // namespace keepfront
