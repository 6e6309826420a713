// What a frame of a great wave costs.

#include "engine/Program.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/TrailRenderer.h"
#include "framework/pool/PoolManager.h"
#include "game/Services.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/SectionPatternPathsManager.h"
#include "game/boot/SaveComponents.h"
#include "game/data/CharacterPool.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/zones/ZoneRootData.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/CurrenciesService.h"
#include "presentation/characters/CharacterShield.h"
#include "presentation/effects/BulletRay.h"
#include "presentation/effects/VisualEffectController.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"
#include "ui/toolkit/views/ViewManager.h"

#include <benchmark/benchmark.h>
#include <ctime>
#include <filesystem>
#include <malloc.h>

namespace keepfront {
namespace {

// Seconds of game time for each frame, so the 600 timed frames of the first benchmark make its ten
// seconds. Some benchmarks below pass twice as much.
constexpr float FrameTime = 1.0f / 60;

// For saves. Others may measure at the same time.
std::filesystem::path NewFolder() {
    // mkdtemp writes the chosen letters over the six X in place, so it needs a string that may be
    // changed, not a constant.
    std::string name = (std::filesystem::temp_directory_path() / "keepfront-bench-XXXXXX").string();
    return mkdtemp(name.data());
}

// Starts the routine and turns whole frames of the program until it ends, so everything else that
// lives in a frame moves on as well. A routine that is over at once costs no frame, and one that
// never ends would hang here.
void Wait(Routine routine) {
    for (RoutineHandle running = Routines::Start(std::move(routine)); running.IsRunning();)
        Program::Frame(FrameTime);
}

// Four straight roads of seven zones each lead to the headquarters.
void MakeBoard() {
    const ZoneFactory& factory = ZoneFactory::Instance();
    ZoneManager& board = *ZoneManager::Instance();
    auto place = [&](Zone& zone, const NormalizedZonePos& pos) {
        board.GetZoneBasementByNormalizedPos(pos).RegisterZone(zone, true, false);
        zone.LoadTilePathFromPattern();
    };
    place(*factory.InstantiateHeadQuarterZone(nullptr,
                                              ZoneRootData::Load().GetHqSectionPattern(HQId("HQ01_NESW"))),
          {0, 0});
    for (int32_t i = 1; i <= 7; i++) {
        // One zone at distance i on either side of both axes, so the loops lay 4 * 7 = 28 zones
        // round the headquarters at {0, 0}.
        for (const NormalizedZonePos& pos : {NormalizedZonePos(0, i), {0, -i}, {i, 0}, {-i, 0}}) {
            Zone* zone = factory.InstantiateZone(ZoneId("ZoneL1_001"));
            // Where X is 0 the road has to run north, elsewhere it must not. A zone that lies the
            // wrong way is turned once, and that before place() loads its tile path.
            if (zone->IsPathToNorth() != (pos.X == 0)) zone->RotateToRight();
            place(*zone, pos);
        }
    }
    board.ApplyMargin();
    PathsManager& paths = *PathsManager::Instance();
    // The paths are made by a routine, so it has to run to its end before there is something
    // complete to sort.
    Wait(paths.CreateAllPaths());
    paths.SortPaths();
}

// One pool for every bullet and area id in the data, and one for the foes. AddFoes takes from that
// last one by the same key, so the pools have to be there first.
void MakePools(int foes) {
    for (auto& pool : EnumItems<BulletPoolDataId>())
        PoolManager::CreatePool<BulletEntity>(0, "shots/Slug", pool.value, nullptr);
    for (auto& pool : EnumItems<AreaOfEffectPoolDataId>())
        PoolManager::CreatePool<AreaOfEffect>(0, "shots/Area", pool.value, nullptr);
    PoolManager::CreatePool<CharacterEntity>(foes, "characters/Foe", PoolOf("F01"), nullptr);
}

void AddFoes(int count, const CharacterData& kind) {
    const PathsManager& paths = *PathsManager::Instance();
    for (int i = 0; i < count; i++) {
        PoolManager::Acquire<CharacterEntity>(PoolOf("F01"), [&](CharacterEntity* foe) {
            // The foes go to the paths in turn, so each path gets about the same number.
            const auto& path = paths.Paths[i % paths.Paths.size()];
            // Spreads the foes evenly from tile 12 on. With 50 tiles steps is 37, so foe 1500 of
            // 3000 starts at 12 + 37 * 0.5 = 30.5, and the last one stays just short of 49, the
            // last tile.
            float from = 12, steps = static_cast<float>(path->Tiles.size()) - from - 1;
            foe->SetData(kind);
            foe->Initialize(path, from + steps * static_cast<float>(i) / static_cast<float>(count), nullptr,
                            i);
            EntityManager::Instance()->AddEntity(*foe);
        });
    }
}

// Of all kinds, beside the roads.
void AddTowers(int count) {
    SceneObject::Create("Factory")->Add<EntityFactory>();
    std::vector<const BuildingData*> kinds = Database::All<BuildingData>();
    // Keeps what has a weapon, uses the common tower template and covers one tile at most, because
    // each tower below is given a single tile.
    std::erase_if(kinds, [](const BuildingData* one) {
        return one->weaponSlots.empty() || one->templateAddress != "buildings/Tower" ||
               one->sizeWidth * one->sizeHeight > 1;
    });
    for (int i = 0; i < count; i++) {
        // Eight towers share each step outwards: four arms, first on one side of the road and then
        // on the other. Tower 13 gets along = 11, beside = -1 and tiles[1], which is {-1, -11}.
        // After 25 steps the tiles repeat, so there is room for 200 towers.
        int32_t along = 10 + i / 8 % 25, beside = i % 8 < 4 ? 1 : -1;
        GlobalizedTilePos tiles[] = {{beside, along}, {beside, -along}, {along, beside}, {-along, beside}};
        TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(tiles[i % 4]);
        // The kinds are taken in turn, so a count of at least kinds.size() brings every kind onto
        // the board.
        EntityFactory::Instance().InstantiateRegularTower(kinds[i % kinds.size()]->name, nullptr, true,
                                                          nullptr, [&](BuildingEntity& tower) {
                                                              tower.PlaceIt(*tile, false, false);
                                                              EntityManager::Instance()->AddEntity(tower);
                                                          });
    }
}

// Ten seconds of a wave: so many foes, and so many towers that fire at them.
void AFrameOfAGreatWave(benchmark::State& state) {
    const std::filesystem::path folder = NewFolder();
    Program::Begin();
    Time::Hold();
    // Has to come before the save system starts, so that it works in this benchmark's own folder.
    Folders::SetData(folder);
    SaveSystem::Initialize(CreateSaveComponents());
    // One service after the other: each has finished its creation before the next begins, as a
    // later one may lean on an earlier one.
    for (auto create : Services::InOrder()) Wait(create());
    Program::Frame(FrameTime);
    Wait(SectionPatternPathsManager::Instance()->TryCreatePatternsCaching());
    // The foes are placed by hand and no swarm is sent, so whoever asks is simply told yes.
    RunningGame::Get().isSwarmReady = [] { return true; };
    CharacterData kind;
    kind.name = "F01";
    kind.isEnemy = true;
    kind.speed = 0.8f;
    // So much health keeps the towers from thinning out the foes, and the late frames carry about
    // the same load as the early ones.
    kind.health = 1000000;
    // The order matters: foes need the paths of the board and their pool, and towers need the
    // tiles of its zones.
    MakeBoard();
    MakePools(static_cast<int>(state.range(0)));
    AddFoes(static_cast<int>(state.range(0)), kind);
    AddTowers(static_cast<int>(state.range(1)));
    EntityManager::Instance()->StartTheEntityUpdater();
    // One second of play goes by untimed, so that the start of the fight does not count.
    for (int i = 0; i < 60; i++) Program::Frame(FrameTime);
    for (auto _ : state) Program::Frame(FrameTime);
    // Read before Program::End, while the routines of the fight are still running.
    state.counters["routines"] = Routines::Count();
    Program::End();
    std::filesystem::remove_all(folder);
}
// The first number is the foes, the second the towers. Both together, then each side alone, shows
// which of them the time goes to. The number of iterations is fixed because the fight goes on from
// frame to frame, and a longer measurement would see another part of it.
BENCHMARK(AFrameOfAGreatWave)
    ->Args({3000, 100})
    ->Args({3000, 0})
    ->Args({0, 100})
    ->Iterations(600)
    ->Unit(benchmark::kMicrosecond);

// -- whole waves of a run ----------------------------------------------------------------

// A run in its 16th round, which never ends and brings no new zone, with 30 towers of the usual kinds.
struct Run {
    const std::filesystem::path folder = NewFolder();
    // Optional, because the player can only be made after Program::Begin, in the body of the
    // constructor.
    std::optional<RunPlayer> player;

    Run() {
        Program::Begin();
        Time::Hold();
        Folders::SetData(folder);
        player.emplace("GREENS");
        player->Prepare();
        // The first Prepare above belongs to round 1. Each of the 15 passes skips one wave and
        // prepares the next round, which ends in round 16.
        for (int round = 1; round < 16; round++) {
            player->SkipWave();
            player->Prepare();
        }
        for (int i = 0; i < 30; i++) Build(i);
    }

    ~Run() {
        Program::End();
        std::filesystem::remove_all(folder);
    }

    // Tries the places in the order the player ranks them and stops at the first that takes the
    // tower. When none does, nothing is built, so 30 towers are the most a run can have. The
    // supply is set anew for each tower, so earlier ones do not use up the money.
    void Build(int number) {
        const char* kinds[] = {"BPCB01", "BPCB02", "BPCB04", "BPCB07", "BPCB13", "BPCB10"};
        const BlueprintData& blueprint = *BlueprintData::ResourceLoad(kinds[number % 6]);
        Services::CurrenciesService().Set(CurrencyType::Supply, 1000);
        for (const GlobalizedTilePos& place : player->BestPlaces(blueprint.GetBuildingData())) {
            if (player->Build(blueprint, place)) return;
        }
    }

    // Answers how many seconds of game time it takes.
    double Fight() {
        // Refilled before every wave, so that damage does not add up over many waves and end the
        // run.
        EntityManager::Instance()->GetHQEntity()->hp = 1e6f;
        double start = Time::Now();
        player->Game().SendWave();
        // The wave need not be in progress right after SendWave. Without this first wait the
        // second one could return at once, and the fight would seem to take no time.
        player->WaitUntil([] { return Services::GameRoundService().isWaveInProgress; });
        player->WaitUntil([] { return !Services::GameRoundService().isWaveInProgress; });
        double duration = Time::Now() - start;
        // Takes back the step to the next round, so that every call fights the same round and the
        // iterations can be compared.
        Services::GameRoundService().roundIndex--;
        player->Prepare();
        return duration;
    }
};

void ARegularWave(benchmark::State& state) {
    Run run;
    double seconds = 0;
    for (auto _ : state) seconds += run.Fight();
    // A rate is divided by the measured seconds: 300 seconds of game time fought in 10 give 30.
    state.counters["times faster than real time"] = {seconds, benchmark::Counter::kIsRate};
}
BENCHMARK(ARegularWave)->Iterations(10)->Unit(benchmark::kMillisecond);

// What flies about, bursts and shines while both sides fight.
bool IsEffect(const Component* one) {
    return dynamic_cast<const VisualEffectController*>(one) || dynamic_cast<const TrailRenderer*>(one) ||
           dynamic_cast<const BulletRay*>(one) || dynamic_cast<const LineRenderer*>(one) ||
           dynamic_cast<const ParticleSystem*>(one) || dynamic_cast<const CharacterShield*>(one);
}

// Milliseconds of all cores together for a frame in the thick of the 43rd wave, so many pixels wide: by turns
// half a second without effects and sounds, and half a second with all of them. Where the picture is drawn in
// software, the narrow one tells more.
void AFrameSeenAndHeard(benchmark::State& state) {
    Run run;
    const int width = static_cast<int>(state.range(0));
    // Keeps the picture at 16 to 9: a width of 64 gives 36 rows, and 640 gives 360.
    Window::Open(WindowKind::Offscreen, {width, width * 9 / 16});
    Quality::SetLevel(QualityLevel::High);
    Services::GameRoundService().roundIndex = 43;
    EntityManager::Instance()->GetHQEntity()->hp = 1e6f;
    run.player->Game().SendWave();
    // 400 frames of a thirtieth of a second bring the wave a good 13 seconds on before anything is
    // measured.
    for (int i = 0; i < 400; i++) Program::Frame(FrameTime * 2);

    // References rather than plain pointers, because an effect may be gone by the time it should
    // be shown again.
    std::vector<Ref<Drawable>> hidden;
    auto frame = [&](bool isWhole) {
        // Without effects, the search is repeated before every frame, since the fight keeps making
        // new ones. It ends before the clock starts, so its cost is not counted.
        for (Drawable* one : isWhole ? std::vector<Drawable*>() : World::FindAll<Drawable>()) {
            if (!IsEffect(one)) continue;
            one->SetEnabled(false);
            hidden.emplace_back(one);
        }
        std::clock_t start = std::clock();
        Program::Frame(FrameTime * 2);
        // Waits for the drawing to be done, so that its work falls before the second reading of
        // the clock. std::clock counts the processor time of all threads of the process.
        Window::Current().GetRenderer().Finish();
        return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    };
    auto average = [&](bool isWhole) {
        constexpr int Frames = 15;  // and as many before, until trails are as long as ever
        if (isWhole) {
            // The exchange leaves the list empty for the next turn. Effects that ended while
            // hidden are passed over.
            for (Ref<Drawable>& one : std::exchange(hidden, {})) {
                if (one) one->SetEnabled(true);
            }
            // The samples are thrown away. The recorder only gives the mixer work to do, and
            // nullptr below takes it off again.
            AudioMixer::Instance().Record([](std::span<const float>) {});
        } else {
            AudioMixer::Instance().Record(nullptr);
        }
        for (int i = 0; i < Frames; i++) frame(isWhole);
        double spent = 0;
        for (int i = 0; i < Frames; i++) spent += frame(isWhole);
        return spent / Frames;
    };
    double with = 0, without = 0, foes = 0;
    // The two kinds take turns within each iteration, so a wave that grows or shrinks weighs on
    // both alike. The benchmark's own time covers both, so only the counters tell them apart.
    for (auto _ : state) {
        without += average(false);
        with += average(true);
        foes += static_cast<double>(EntityManager::Instance()->GetAllCharactersEntity(true).size());
    }
    state.counters["foes"] = {foes, benchmark::Counter::kAvgIterations};
    state.counters["without"] = {without, benchmark::Counter::kAvgIterations};
    state.counters["with"] = {with, benchmark::Counter::kAvgIterations};
}
BENCHMARK(AFrameSeenAndHeard)->Arg(64)->Arg(640)->Iterations(10)->Unit(benchmark::kMillisecond);

// What the HUD adds to the frames of a wave: the program's own work, and with the drawing.
void AFrameWithHud(benchmark::State& state) {
    Run run;
    bool hasHud = state.range(0), isDrawn = state.range(1);
    EntityManager::Instance()->GetHQEntity()->hp = 1e6f;
    if (hasHud) {
        for (int32_t view : {ViewId::GameHUD, ViewId::PersistentGameHUDView})
            ViewManager::Instance().AddView(view);
    }
    run.player->Game().SendWave();
    for (int i = 0; i < 900; i++) Program::Frame(FrameTime);
    // Opened only now, so the fifteen seconds of play above go by without this window.
    if (isDrawn) Window::Open(WindowKind::Offscreen, {1280, 720});
    state.counters["foes"] =
        static_cast<double>(EntityManager::Instance()->GetAllCharactersEntity(true).size());
    // Untimed, so that what the first pictures have to set up stays out of the measurement.
    for (int i = 0; i < 3; i++) Program::Frame(FrameTime);
    for (auto _ : state) {
        Program::Frame(FrameTime);
        Window::Current().GetRenderer().Finish();
    }
    state.SetLabel(fmt::format("{} HUD, {}", hasHud ? "with" : "without", isDrawn ? "drawn" : "not drawn"));
}
// All four pairs of with or without HUD and drawn or not. The processor time is that of the whole
// process, so work on other threads counts too.
BENCHMARK(AFrameWithHud)
    ->ArgsProduct({{0, 1}, {0, 1}})
    ->Iterations(100)
    ->Unit(benchmark::kMicrosecond)
    ->MeasureProcessCPUTime();

// What is in use after the first waves, and after all of them.
void TwoHundredWaves(benchmark::State& state) {
    // uordblks counts the bytes that malloc has handed out and not got back, so memory that is
    // free but still held by the process does not show.
    auto megabytes = [] { return static_cast<double>(mallinfo2().uordblks) / 1e6; };
    Run run;
    // These waves let pools and caches fill up first. As Fight repeats one round, growth between
    // the two figures is what waves leave behind, not the result of harder rounds.
    for (int wave = 0; wave < 20; wave++) run.Fight();
    state.counters["MB at first"] = megabytes();
    for (auto _ : state) run.Fight();
    state.counters["MB at last"] = megabytes();
    state.counters["objects"] = World::ObjectCount();
}
BENCHMARK(TwoHundredWaves)->Iterations(200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace keepfront
