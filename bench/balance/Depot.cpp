/*
 * Draws crates of random items by weights that shift with the rounds, and pays out a crate that
 * was chosen. Offer fills each crate item by item, and a blueprint or doctrine is drawn from the
 * whole database after what does not fit the run is struck out. Open hands over the currencies and
 * doctrines and counts the doctrines, which later draws look at. Blueprints are left to the
 * caller.
 */
#include "bench/balance/Depot.h"

#include "game/Services.h"
#include "game/data/BlueprintData.h"
#include "game/data/BuildingData.h"
#include "game/data/GlobalSettingsData.h"
#include "game/data/SkillData.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

static GameRoundService& Run() { return Services::GameRoundService(); }

std::vector<Crate> Depot::Offer(int32_t crates, int32_t items) {
    std::vector<Crate> offer(crates);
    for (Crate& crate : offer) {
        for (int32_t i = 0; i < items; i++) AddItem(crate);
    }
    return offer;
}

void Depot::AddItem(Crate& crate) {
    // Out of 100 draws, 42 bring a blueprint, 34 a doctrine, 12 supply and 8 reconnaissance. The
    // last 4 add nothing.
    int32_t drawn = random.Integer(100);
    if (drawn < 42) {
        const BlueprintData* blueprint = crate.blueprints.emplace_back(DrawBlueprint());
        crate.worth += static_cast<float>(blueprint->cost);
    } else if (drawn < 76) {
        // When no doctrine can be drawn the item is simply left out, so a crate may hold fewer
        // than asked for.
        if (const SkillData* doctrine = DrawDoctrine()) {
            crate.doctrines.push_back(doctrine);
            crate.worth += 70 * static_cast<float>(doctrine->rarityIndex);
        }
    } else if (drawn < 88) {
        // Repeated entries are the weights: 60 comes five times in nine, 100 three times and 160
        // once.
        constexpr float amounts[] = {60, 60, 60, 60, 60, 100, 100, 100, 160};
        float amount = amounts[random.Integer(std::size(amounts))];
        crate.supply += amount;
        crate.worth += amount;
    } else if (drawn < 96) {
        float amount = random.Integer(5) < 4 ? 6 : 12;
        crate.reconnaissance += amount;
        crate.worth += 5 * amount;
    }
}

template <class T>
static const T* DrawOne(Random& random, const RaritySettings& settings, const std::vector<const T*>& all) {
    auto weight = [&](const T* one) {
        const BlueprintRarityData& tier = settings.GetRarityData(one->rarityIndex - 1);
        // A tier that starts at -10 and gains 5 each round weighs nothing up to round 2 and 5 in
        // round 3, until the maximum holds it. Rarity counts from 1, the tiers from 0.
        return std::clamp(tier.startingWeight + tier.incrementPerWave * Run().roundIndex, 0,
                          settings.maximumRarityWeight);
    };
    int32_t total = 0;
    for (const T* one : all) total += weight(one);
    if (total == 0) return nullptr;
    int32_t drawn = random.Integer(total);
    // Walks along the weights until the drawn number is used up. With weights 5, 0 and 10, a 5
    // goes to 0, 0 and then -10, so the third is taken. What weighs nothing is never picked.
    return *std::ranges::find_if(all, [&](const T* one) { return (drawn -= weight(one)) < 0; });
}

const BlueprintData* Depot::DrawBlueprint() {
    auto all = Database::All<BlueprintData>();
    std::erase_if(all, [](auto* one) {
        bool isOurs =
            one->factionType == BlueprintData::AnyFaction || one->factionType == Run().currentFactionType;
        return !isOurs || !one->availableInBundles ||
               !one->GetBuildingData().gameplayUnlockConditions.empty();
    });
    return DrawOne(random, GlobalSettingsData::Instance().blueprintSettings, all);
}

const SkillData* Depot::DrawDoctrine() {
    auto all = Database::All<SkillData>();
    std::erase_if(all, [this](auto* one) {
        // Looking up a doctrine that the run does not have yet enters it with a count of 0.
        return one->skillType != SkillType::Regular || !one->availableInBundles || one->rarityIndex < 1 ||
               !one->gameplayUnlockConditions.empty() || !one->IsAvailable() ||
               doctrines[one] >= one->copyAllowed;
    });
    return DrawOne(random, GlobalSettingsData::Instance().doctrineSettings, all);
}

void Depot::Open(const Crate& crate) {
    CurrenciesService& currencies = Services::CurrenciesService();
    currencies.Add(CurrencySpace::Live, CurrencyType::Supply, crate.supply);
    currencies.Add(CurrencySpace::Live, CurrencyType::Reconnaissance, crate.reconnaissance);
    for (const SkillData* doctrine : crate.doctrines) {
        doctrines[doctrine]++;
        Run().AddPublicSkill(*doctrine);
    }
}

}  // namespace keepfront
