#include "engine/Program.h"
#include "game/Services.h"
#include "game/rules/GameEffectHandler.h"
#include "game/rules/GameEffectsService.h"

#include <benchmark/benchmark.h>

namespace keepfront {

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
    Program::Frame(0.1f);
    auto& service = ServiceHub::GetService<GameEffectsService>();

    auto data = std::make_shared<GameEffectData>();
    data->name = "Wide";
    data->gameEffectType = GameEffectType::MaxDistanceRange;
    data->gameEffectTarget = GameEffectTarget::AllBuildings;
    data->mathEffects = {{.value = 5}};
    for (int i = 0; i < 50; i++) service.AddEffect(std::make_shared<GameEffect>(nullptr, nullptr, data));
    {
        std::vector<Tower> towers(1000);
        for (auto _ : state) {
            auto effect = std::make_shared<GameEffect>(nullptr, nullptr, data);
            service.AddEffect(effect);
            service.RemoveEffect(*effect);
        }
    }
    Program::End();
}
BENCHMARK(ApplyAndRevertAnEffect)->Unit(benchmark::kMicrosecond);

}  // namespace keepfront
