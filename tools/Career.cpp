// Tells what a player opens who wins every second run, when his runs go as bench/balance/Targets.h wants them
// to: career [RUNS]. Nothing is fought: the runs only say what unlocks count.

#include "bench/balance/Targets.h"
#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/boot/SaveComponents.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/meta/unlockables/UnlockablesService.h"

#include <fmt/format.h>
#include <unistd.h>

using namespace keepfront;
using Tell = GameplayUnlockMessages;

static UnlockablesService& Unlocks() { return ServiceHub::GetService<UnlockablesService>(); }

// Plays runs as bare messages to the unlocks service. What it announces comes back through
// OnDisplayFeatures and is gathered until Print shows and empties it.
class Career {
public:
    // The handler keeps a pointer to this object, and the service must exist already, so main
    // creates the career after all services.
    Career() {
        Unlocks().OnDisplayFeatures += [this](auto& features) {
            for (auto& feature : features) opened[feature.type].push_back(NameOfFeature(feature));
        };
    }

    void Play(bool isWinning) {
        const std::string hero = ChooseHero();
        // Tries the level above the highest one unlocked, within 1 to 6.
        const int32_t level = std::clamp(Unlocks().MaxDifficultyUnlocked() + 1, 1, 6);
        // A lost run ends after two thirds of its waves, rounded down: 13 of 20.
        const int32_t waves = WavesOf(level), last = isWinning ? waves : waves * 2 / 3;
        // Clears progress that counts within one run only, so it must come before the first wave.
        Unlocks().ResetByExpeditionConditionsProgress();
        for (int32_t wave = 1; wave <= last; wave++) PlayWave(hero, wave);
        if (isWinning) {
            wins[hero]++;
            if (level < 6) Unlocks().UnlockDifficultyLevel(level);
            if (level >= 4) Unlocks().UnlockEndlessMode();
            Tell::ExpeditionWon(hero, level);
        } else {
            Tell::ExpeditionLost();
        }
        Tell::ExpeditionEnded({});
        Unlocks().DisplayUnlockedFeatures(true);
    }

    void Print(int run) {
        fmt::print("\nAfter {} runs:\n", run);
        for (auto& [type, names] : opened) fmt::print("  {:24}{}\n", NameOf(type), fmt::join(names, ", "));
        opened.clear();
    }

private:
    std::map<UnlockType, std::vector<std::string>> opened;
    std::map<std::string, int> wins;
    // The fixed seed gives the same draws each time the program is run.
    Random random{1};
    // Fractions are carried from wave to wave, and from run to run. With 0.68 doctrines a wave,
    // the second wave reaches 1.36: one is reported and 0.36 stays.
    float towers = 0, doctrines = 0, neutrals = 0;  // due, but not there yet

    static std::string NameOfFeature(const FeatureUnlockViewData& feature) {
        if (auto* hero = Database::Find<HeroData>(feature.key)) return hero->heroNameLocString.Text();
        if (auto* skill = Database::Find<SkillData>(feature.key)) return skill->skillTitleLocString.Text();
        // Cuts the upgrade suffix so that the building behind it can be found. Without a suffix,
        // find returns npos and the whole key is kept.
        auto building = feature.key.substr(0, feature.key.find(BuildingData::ADVANCE_UPGRADE_SUFFIX));
        if (auto* data = Database::Find<BuildingData>(building)) return data->buildingNameLocString.Text();
        return feature.key;
    }

    static int32_t WavesOf(int32_t level) {
        // The run data has to be set for the level before it is read. This changes the global
        // settings, not a copy.
        GlobalSettingsData::Instance().SetRunData(level);
        return GlobalSettingsData::Instance().runData->regularWaveCount;
    }

    // Somebody with whom he hasn't won yet, the newest first.
    std::string ChooseHero() {
        std::vector<std::string> open;
        for (auto& hero : GlobalSettingsData::Instance().heroesSettings.heroesOrder) {
            if (Unlocks().IsHeroUnlocked(hero)) open.push_back(hero);
        }
        // Picks the fewest wins, and the first in the order among equals. A hero not yet in the
        // map counts 0. At least one hero must be unlocked, or there is nothing to point to.
        return *std::ranges::min_element(open, {}, [&](auto& hero) { return wins[hero]; });
    }

    // By how much the wanted figure grows in this wave.
    static float NewTowers(int32_t wave) {
        // Finds the stretch between two targets that holds this wave and spreads its growth
        // evenly. From 12 towers at wave 10 to 17 at wave 20, each wave adds 0.5. Past the last
        // target it is 1.
        for (size_t i = 1; i < Targets::waves.size(); i++) {
            const Targets::Wave &from = Targets::waves[i - 1], &to = Targets::waves[i];
            if (wave <= to.number)
                return (to.towers - from.towers) / static_cast<float>(to.number - from.number);
        }
        return 1;
    }

    void PlayWave(const std::string& hero, int32_t wave) {
        constexpr float doctrinesInCrate = 0.68f, neutralsInWave = 0.2f, repairInWave = 10, foesInWave = 45;
        // The first wave brings 3 towers at once. The loop reports the whole ones and leaves the
        // fraction for later.
        for (towers += wave == 1 ? 3 : NewTowers(wave); towers >= 1; towers--)
            Tell::BuildingPlaced(Draw(hero, wave));
        for (doctrines += doctrinesInCrate; doctrines >= 1; doctrines--) Tell::DoctrineGained("D1_01");
        for (neutrals += neutralsInWave; neutrals >= 1; neutrals--) Tell::NeutralBuildingDiscovered("NB01");
        // After wave 10 each fifth foe is an F06, which makes 9 of 45.
        for (int foe = 0; foe < static_cast<int>(foesInWave); foe++)
            Tell::EnemyDestroyed(wave > 10 && foe % 5 == 0 ? "F06" : "F01");
        Tell::HQRepaired(repairInWave);
        if (wave % 2 == 0) Tell::CurrencyChanged(CurrencyType::Tech, -1);
        if (wave % 10 == 0) Tell::ZoneRerolled();
        Tell::WaveEnded(hero, wave - 1);
    }

    // The first wave draws from the faction's starting blueprints alone. Later ones draw from
    // unlocked cards that are available in bundles and belong to the faction or to any.
    std::string Draw(const std::string& hero, int32_t wave) {
        const std::string& faction = HeroData::ResourceLoad(hero).factionType;
        const auto& settings = GlobalSettingsData::Instance().blueprintSettings;
        std::vector<std::string> cards;
        for (auto& card : FactionData::ResourceLoad(faction)->startingBlueprints)
            if (wave == 1) cards.push_back(card->towersType);
        for (const BlueprintData* card : Database::All<BlueprintData>()) {
            bool isOurs = card->factionType == BlueprintData::AnyFaction || card->factionType == faction;
            if (wave == 1 || !isOurs || !card->availableInBundles ||
                !Unlocks().IsBuildingUnlocked(card->towersType))
                continue;
            const BlueprintRarityData& tier = settings.GetRarityData(card->rarityIndex - 1);
            // A falling weight stops at 0: 10 at the start and -1 per wave would give -2 in wave
            // 12. Cast to size_t, a negative number would become a huge count.
            int32_t weight = std::max(tier.startingWeight + tier.incrementPerWave * wave, 0);
            // A card is listed as often as it weighs, so an even draw favours it: with weights of
            // 30 and 10, the first comes three times out of four.
            cards.insert(cards.end(), static_cast<size_t>(weight), card->towersType);
        }
        return cards[static_cast<size_t>(random.Integer(static_cast<int32_t>(cards.size())))];
    }
};

int main(int count, char** arguments) {
    // Text that isn't a number becomes 0 and ends in the usage message.
    const int runs = count > 1 ? std::atoi(arguments[1]) : 40;
    if (runs < 1) {
        fmt::print(stderr, "usage: career [RUNS]\n");
        return 2;
    }
    // The process ID keeps programs that run side by side out of each other's saves. The folder
    // must be set before the save system starts, and is removed at the end.
    const std::filesystem::path saves =
        std::filesystem::temp_directory_path() / fmt::format("keepfront-career-{}", getpid());
    Program::Begin();
    Time::Hold();
    Folders::SetData(saves);
    SaveSystem::Initialize(CreateSaveComponents());
    for (auto create : Services::InOrder()) {
        // Each service is finished before the next is started, as a later one may need it.
        RoutineHandle creating = Routines::Start(create());
        while (creating.IsRunning()) Program::Frame();
    }
    Career career;
    for (int run = 1; run <= runs; run++) {
        // Odd runs are lost and even ones won, so the career begins with a defeat.
        career.Play(run % 2 == 0);
        if (run == 1 || run == 3 || run % 10 == 0 || run == runs) career.Print(run);
    }
    Program::End();
    std::filesystem::remove_all(saves);
}
