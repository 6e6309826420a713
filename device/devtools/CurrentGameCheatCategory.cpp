/*
 * Fills the category with cheats for currencies, blueprints, doctrines, the round and the win. The
 * constructor pairs each name with a callback and its starting parameter, if it has one. All are
 * triggers by default, so a callback runs only when its button asks for it, and it fetches the
 * game's services at that moment. The lists of options, in contrast, are read from the database
 * once, during construction.
 */
#include "device/devtools/CurrentGameCheatCategory.h"

#include "game/Services.h"
#include "game/data/Database.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

// The screen doesn't run after the rules, but has the money at once.
static auto Add(CurrencyType type) {
    // The returned function keeps the currency type, so one body serves three cheats.
    return [type](const IntParameter& amount) {
        for (CurrencySpace space : {CurrencySpace::Display, CurrencySpace::Live})
            Services::CurrenciesService().Add(space, type, static_cast<float>(amount.CurrentValue()));
    };
}

static std::vector<std::string> GetBlueprintOptions() {
    std::vector<std::string> names;
    for (const BlueprintData* one : Database::All<BlueprintData>()) names.push_back(one->name);
    return names;
}

static std::vector<std::string> GetDoctrineOptions() {
    std::vector<std::string> names;
    for (const SkillData* one : Database::All<SkillData>()) {
        // Leaves out skills that bundles can't contain. The name is also what AddDoctrine searches
        // by.
        if (one->availableInBundles) names.push_back(one->name);
    }
    return names;
}

static void AddBlueprint(const StringListParameter& chosen) {
    // The options hold only names, so the data is looked up again; if none is found, nothing is
    // added.
    if (auto* data = Database::Find<BlueprintData>(chosen.CurrentValue()))
        Services::BlueprintsService().AddBlueprint(*data);
}

static void AddDoctrine(const StringListParameter& chosen) {
    if (auto* data = Database::Find<SkillData>(chosen.CurrentValue()))
        Services::SkillService().GainDoctrine(*data);
}

static void SetRound(const IntParameter& round) {
    // Entered values below 1 ask for round 1, so 0 and -2 do the same.
    Services::GameRoundService().SetRound(std::max(round.CurrentValue(), 1));
    Views::Close(ViewId::CheatsView);
}

static void WinGame() {
    Services::GameRoundService().PutCurrentIndexToLastIndex = true;
    Views::Close(ViewId::CheatsView);
}

CurrentGameCheatCategory::CurrentGameCheatCategory() {
    using Number = Cheat<IntParameter>;
    using Choice = Cheat<StringListParameter>;
    // Starts at 0 with steps of 50: three steps up make 150, and each press of the button adds
    // that amount again.
    Cheats.push_back(std::make_unique<Number>("Add Supply", Add(CurrencyType::Supply), IntParameter(0, 50)));
    Cheats.push_back(
        std::make_unique<Number>("Add Recon", Add(CurrencyType::Reconnaissance), IntParameter(0, 50)));
    Cheats.push_back(std::make_unique<Number>("Add Discovery", Add(CurrencyType::Tech), IntParameter(0, 50)));
    Cheats.push_back(
        std::make_unique<Choice>("Give Blueprint", AddBlueprint, StringListParameter(GetBlueprintOptions())));
    Cheats.push_back(
        std::make_unique<Choice>("Give Doctrine", AddDoctrine, StringListParameter(GetDoctrineOptions())));
    Cheats.push_back(std::make_unique<Number>("Set round", SetRound, IntParameter(1, 1)));
    // Without parameters, the row shows just the name and the button.
    Cheats.push_back(std::make_unique<Cheat<>>("Auto win after next round", WinGame));
}

}  // namespace keepfront
