/*
 * Gives each currency defaults made from the name of its type, once the list has been read: a Gold
 * without a sprite gets the sprite "Gold", and "Currencies.Gold.name" is the default key of its
 * name.
 */
#include "game/data/CurrencySettingsData.h"

namespace keepfront {

void CurrencySettingsData::Complete() {
    for (auto& [type, currency] : currencies) {
        const std::string id(NameOf(type));
        if (currency.sprite.empty()) currency.sprite = id;
        currency.name.SetDefault("Currencies." + id + ".name");
        currency.description.SetDefault("Currencies." + id + ".description");
    }
}

}  // namespace keepfront
