#include "game/data/ContentCheck.h"

#include "engine/core/Files.h"
#include "game/data/BuildingData.h"
#include "game/data/CharacterData.h"
#include "game/data/CurrencySettingsData.h"
#include "game/data/FactionData.h"
#include "game/data/FtueBubbleData.h"
#include "game/data/GlobalSettingsData.h"
#include "game/data/HeroData.h"
#include "game/data/SkillData.h"
#include "game/data/WeaponData.h"
#include "game/data/ZoneCheck.h"

namespace keepfront {

using Keys = std::set<std::string>;

// The keys of all texts in a value and whatever it consists of.
template <class T>
static void CollectKeys(const T& value, Keys& keys) {
    if constexpr (std::is_same_v<T, LocalizedString>) {
        if (!value.IsEmpty()) keys.insert(value.key);
    } else if constexpr (Described<T>) {
        T::EachField([&](const char*, auto get) { CollectKeys(get(value), keys); });
    } else if constexpr (detail::Pointer<T>) {
        if (value) CollectKeys(*value, keys);
    } else if constexpr (detail::MapLike<T>) {
        for (auto& [key, item] : value) CollectKeys(item, keys);
    } else if constexpr (detail::Growing<T> && !std::is_same_v<T, std::vector<bool>> &&
                         !std::is_convertible_v<T, std::string>) {
        for (auto& item : value) CollectKeys(item, keys);
    }
}

template <class... T>
static Keys KeysOfAll() {
    Keys keys;
    auto collect = [&](auto& all) {
        for (auto* definition : all) CollectKeys(*definition, keys);
    };
    (collect(Database::All<T>()), ...);
    return keys;
}

static void CheckTexts(std::vector<std::string>& mistakes) {
    Keys keys = KeysOfAll<BuildingData, CharacterData, WeaponData, SkillData, HeroData, FactionData, RunData,
                          FtueBubbleData>();
    CollectKeys(GlobalSettingsData::Instance(), keys);
    CollectKeys(Database::Settings<CurrencySettingsData>(), keys);
    for (const std::string& language : Texts::Languages()) {
        for (const std::string& key : keys) {
            if (!Texts::Contains(language, key))
                mistakes.push_back(fmt::format("texts/{}.json: {}: missing", language, key));
        }
    }
}

std::vector<std::string> CheckContent() {
    std::vector<std::string> mistakes = Database::Mistakes();
    CheckTexts(mistakes);
    std::ranges::move(CheckZones(Folders::Content() / "zones"), std::back_inserter(mistakes));
    return mistakes;
}

}  // namespace keepfront
