/*
 * Times saving in three ways: the part a frame has to bear, the save of a run that was really
 * played, and the whole way to the disk. The first and last use made-up data behind a save
 * component of their own. The other lets a player build for 15 rounds and then saves through the
 * game's services. Each works in a new temporary folder, which is removed after the program has
 * ended.
 */
#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "framework/save/SaveComponentTemplate.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/player/BlueprintData.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rules/CurrenciesService.h"
#include "tools/RunPlayer.h"

#include <benchmark/benchmark.h>

namespace keepfront {
namespace {

// One entry of the made-up document, with text, a vector, numbers and a list. FIELDS names the
// members that are saved.
struct BenchBuilding {
    std::string id = "CB01";
    Vector3 position{3.25f, 1, -7.5f};
    float health = 812.5f, range = 3.1f;
    int32_t level = 2;
    std::vector<std::string> upgrades{"Range", "Damage"};
    FIELDS(id, position, health, range, level, upgrades)
};

struct BenchRun : BaseSaveData {
    std::vector<BenchBuilding> buildings;
    FIELDS_OF(BaseSaveData, buildings)
};

// Ties BenchRun to a file name and a version. Both overrides are private, so they are reached
// through the base.
class BenchComponent : public SaveComponentTemplate<BenchRun> {
    std::string SaveFileName() const override { return "Run.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

// A run whose document is a little more than a megabyte.
class SavedRun {
public:
    SavedRun() {
        Program::Begin();
        std::string name = (std::filesystem::temp_directory_path() / "keepfront-bench-XXXXXX").string();
        // mkdtemp puts the unique name into the string's own buffer.
        folder = mkdtemp(name.data());
        Folders::SetData(folder);
        SaveSystem::Components components;
        components.push_back(std::make_unique<BenchComponent>());
        // The components are handed over before GetComponent can ask for one.
        SaveSystem::Initialize(std::move(components));
        auto& buildings = SaveSystem::GetComponent<BenchComponent>()->SaveData().buildings;
        for (int i = 0; i < 4100; i++) {
            BenchBuilding building;
            // Spreads the values, so the entries aren't all alike: entry 1 gets 7919 % 1000 / 8 =
            // 114.875, and no x is above 124.875.
            building.position.x = float(i * 7919 % 1000) / 8;
            // Entry 1 gets 4999 / 7, about 714.14, a number with many digits to write. The largest
            // product, 4099 * 104729, is about 429 million and fits into 32 bits.
            building.health = float(i * 104729 % 9973) / 7;
            buildings.push_back(building);
        }
    }
    ~SavedRun() {
        Program::End();
        std::filesystem::remove_all(folder);
    }

    // Marks the component as changed first, since the data itself stays the same from round to
    // round.
    void Request() {
        SaveSystem::GetComponent<BenchComponent>()->SetDirty();
        SaveSystem::RequestImmediateSave();
    }

private:
    std::filesystem::path folder;
};

// What the longest frame spends on a save of 1 MB: the rest happens beside the game.
static void SaveLongestFrame(benchmark::State& state) {
    SavedRun run;
    for (auto _ : state) {
        run.Request();
        SaveSystem::Update();
        state.PauseTiming();
        // Finishes the save while the clock stands still, so the next round doesn't meet one that
        // is under way.
        SaveSystem::Flush();
        state.ResumeTiming();
    }
    // Written once more after the loop, only to learn its size.
    state.counters["bytes"] =
        double(WriteText(SaveSystem::GetComponent<BenchComponent>()->SaveData(), true).size());
}
BENCHMARK(SaveLongestFrame)->Unit(benchmark::kMillisecond);

// What a grown run spends on its save before that is written; and at its end, when much is kept a second
// time.
static void SaveFrameOfARun(benchmark::State& state) {
    // Argument 0 is a save during the run, 1 the one at its end.
    const bool isItsEnd = state.range(0) > 0;
    Program::Begin();
    Time::Hold();
    std::string name = (std::filesystem::temp_directory_path() / "keepfront-bench-XXXXXX").string();
    const std::filesystem::path folder = mkdtemp(name.data());
    Folders::SetData(folder);
    {
        RunPlayer player("GREENS");
        player.Prepare();
        const BlueprintData& tower = RunPlayer::FirstBlueprint();
        for (int round = 0; round < 15; round++) {
            // Set anew in each round, so what was spent before doesn't matter.
            Services::CurrenciesService().Set(CurrencyType::Supply, 9999);
            // Asked for again each time, because the buildings of earlier rounds take up room. At
            // most four are used, which makes 60 after 15 rounds, and fewer if there are not
            // enough places.
            std::vector<GlobalizedTilePos> places = player.BestPlaces(tower.GetBuildingData());
            for (size_t i = 0; i < 4 && i < places.size(); i++) player.Build(tower, places[i]);
            player.SkipWave();
            player.Prepare();
        }
        auto& run = Services::ProgressDataService();
        for (auto _ : state) {
            run.Save();
            // At the end three backups follow the save, and they count towards the same round.
            if (isItsEnd) {
                Services::UnlockablesService().WritePlayerPrefsBackup();
                run.WritePlayerPrefsBackup();
                Services::SettingsDataService().WritePlayerPrefsBackup();
            }
        }
        state.counters["buildings"] = double(run.ProgressSaveData().Buildings.size());
    }
    Program::End();
    std::filesystem::remove_all(folder);
}
BENCHMARK(SaveFrameOfARun)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// Until the save is on disk.
static void SaveWhole(benchmark::State& state) {
    SavedRun run;
    for (auto _ : state) {
        run.Request();
        // Flush follows the request at once, without an Update between them, and the clock runs
        // until it returns.
        SaveSystem::Flush();
    }
}
// Real time, because the part done beside the game isn't in the CPU time of this thread.
BENCHMARK(SaveWhole)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace keepfront
