/*
 * Fills a registry with the data the Database already holds; the path given to LoadAsset plays no
 * part. Settings become the roots, then the items of each listed class go one after another into a
 * single list. The registry points at the Database's own objects and copies none, so filling an
 * item through it changes the Database's item too.
 */
#include "dormant/data/ManagedDataResources.h"

#include "game/data/Database.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/AchievementData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/BundleData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/FtueBubbleData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/BundleSettingsData.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"

namespace keepfront {

template <class... T>
static void AddDefinitions(ManagedDataResources& registry) {
    auto add = [&](const ManagedSubData& item) {
        registry.subDataObjects.push_back(const_cast<ManagedSubData*>(&item));  // a newer version may fill it
    };
    (std::ranges::for_each(Database::All<T>(), [&](const T* item) { add(*item); }), ...);
}

std::unique_ptr<ManagedDataResources> ManagedDataResources::LoadAsset(const std::string&) {
    auto registry = std::make_unique<ManagedDataResources>();
    registry->dataObjects = {&Database::Settings<GlobalSettingsData>(),
                             &Database::Settings<CurrencySettingsData>(),
                             &Database::Settings<BundleSettingsData>()};
    // The order of these classes is the order of the list. Buildings stand before weapons, so when
    // both share an id, a search that takes the first match meets the building.
    AddDefinitions<BuildingData, CharacterData, WeaponData, BulletData, SkillData, HeroData, FactionData,
                   BlueprintData, RunData, FtueBubbleData, BundleData, AchievementData>(*registry);
    return registry;
}

void ManagedDataResources::Cleanup() {
    // A reference tests false once its object is gone; the others keep their order.
    std::erase_if(dataObjects, [](const auto& root) { return !root; });
    std::erase_if(subDataObjects, [](const auto& item) { return !item; });
}

}  // namespace keepfront
