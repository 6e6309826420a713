/*
 * Times the effects of the rules from two sides: one effect that comes and goes among many
 * receivers, and one figure of a tower read while skills are in force. The first uses a minimal
 * receiver of its own, which the service reaches through its handler; the second prepares a whole
 * run with a player. Both begin the program first, and both keep what they build in an inner
 * block, so that it is gone before Program::End.
 */
#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/data/fighters/BuildingData.h"
#include "game/entities/Specimen.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/rules/GameEffectHandler.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/Skill.h"
#include "tools/RunPlayer.h"

#include <benchmark/benchmark.h>
#include <filesystem>

namespace keepfront {

// The least that can receive an effect: one value, which applying and reverting replace with the
// effect's result. The handler is built on *this, so a Tower should stay where it was made.
struct Tower final : IGameEffectHandlable {
    GameEffectValue range{4};
    GameEffectHandler handler{*this};

    Tower() { handler.RegisterModifier(true); }
    GameEffectTypes GetSupportedGameEffectTypes() const override {
        return {GameEffectType::MaxDistanceRange};
    }
    bool IsTargettedByGameEffect(const GameEffect&, GameEntity*) override { return true; }
    void OnGameEffectApply(GameEffect& effect, GameEntity*) override { range = effect.GetValue(range); }
    void OnGameEffectRevert(GameEffect& effect, int32_t) override { range = effect.RevertValue(range); }
};

// An effect applied to 1,000 receivers that already have 50 others, and taken back.
static void ApplyAndRevertAnEffect(benchmark::State& state) {
    Program::Begin();
    Routines::Start(ServiceHub::CreateService<GameEffectsService>());
    // The routine gets a frame to run before GetService asks for the service.
    Program::Frame(0.1f);
    auto& service = ServiceHub::GetService<GameEffectsService>();

    auto data = std::make_shared<GameEffectData>();
    data->name = "Wide";
    data->gameEffectType = GameEffectType::MaxDistanceRange;
    data->gameEffectTarget = GameEffectTarget::AllBuildings;
    data->mathEffects = {{.value = 5}};
    // All 50 share one data object. They are added before the towers exist, so a tower can meet
    // them only once it registers.
    for (int i = 0; i < 50; i++) service.AddEffect(std::make_shared<GameEffect>(nullptr, nullptr, data));
    {
        // Sized once and never grown, so no tower moves in memory.
        std::vector<Tower> towers(1000);
        for (auto _ : state) {
            // A new effect for each round, whose making is counted too. After its removal the
            // service is back at the 50 from above.
            auto effect = std::make_shared<GameEffect>(nullptr, nullptr, data);
            service.AddEffect(effect);
            service.RemoveEffect(*effect);
        }
    }
    Program::End();
}
BENCHMARK(ApplyAndRevertAnEffect)->Unit(benchmark::kMicrosecond);

// What a card tells of a tower while so many doctrines are owned.
static void ReadTheFiguresOfANewTower(benchmark::State& state) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "keepfront-figures";
    Program::Begin();
    Time::Hold();
    Folders::SetData(folder);
    {
        RunPlayer player("GREENS");
        player.Prepare();
        std::vector<std::unique_ptr<Skill>> owned;
        for (const SkillData* one : Database::All<SkillData>()) {
            // Takes skills whose name starts with D until the wanted number is reached; the rest
            // are passed over. With 0 none is taken, and if there are fewer than asked for, all of
            // them are.
            if (std::ssize(owned) == state.range(0) || !one->name.starts_with("D")) continue;
            owned.push_back(std::make_unique<Skill>(*one));
            owned.back()->ApplyEffects();
        }
        const BuildingData& tower = BuildingData::ResourceLoadRegular("CB19");
        // A new specimen each time, so the figure includes making it.
        for (auto _ : state) benchmark::DoNotOptimize(Specimen().Make(tower).MaxHp());
        // Taken back while the skills, the player and the program are still there.
        for (auto& one : owned) one->RevertEffects();
    }
    Program::End();
    std::filesystem::remove_all(folder);
}
BENCHMARK(ReadTheFiguresOfANewTower)->Arg(0)->Arg(60)->Unit(benchmark::kMicrosecond);

}  // namespace keepfront
