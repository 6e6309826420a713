#pragma once

#include "engine/core/Object.h"
#include "engine/core/Ordered.h"
#include "engine/core/Routine.h"
#include "game/rules/IGameEffectHandlable.h"

#include <memory>
#include <vector>

namespace keepfront {

enum class ScaleType : int32_t;

// The books of one receiver of game effects: how often each effect is in force on it. It applies what is
// missing, reverts what is too much, and waits for effects that come later or again and again.
class GameEffectHandler {
public:
    explicit GameEffectHandler(IGameEffectHandlable& parent) : parent(parent) {}
    // For a parent that was copied from another one, together with what effects have made of it.
    GameEffectHandler(IGameEffectHandlable& parent, const GameEffectHandler& other)
        : parent(parent), applied(other.applied) {}
    ~GameEffectHandler();

    IGameEffectHandlable& parent;

    // From now on effects reach it; with `update` also those already in force.
    void RegisterModifier(bool update);
    void UnregisterModifier();
    // Reverts everything and unregisters.
    void Clear();

    // Known effects may apply no time at all.
    bool IsGameEffectApplied(const GameEffect& effect) const { return applied.Contains(&effect); }
    std::vector<std::shared_ptr<GameEffect>> GetAppliedGameEffects(bool onlyInForce) const;
    // What is missing, or less than 0 when there is too much.
    int32_t GetGameEffectApplyCount(const GameEffect& effect, const RunAhead& run);

    // What the service tells.
    void OnGameEffectAdd(GameEffect& effect) { Update(effect, true); }
    void OnGameEffectRemove(GameEffect& effect);
    void OnGameEffectScaleUpdate(GameEffect& effect) { Update(effect, true); }
    void OnGameEffectBuildingPlaceScaleUpdate(GameEffect& effect) { Update(effect, false); }
    void OnGameEffectBuildingRemoveScaleUpdate(GameEffect& effect, const GameEntity* building);
    void OnGameEffectLiveUpdate(GameEffect& effect, GameEntity* involvedEntity);
    void ResetGameEffectTimer();
    void MarkEffectAsExpired(GameEffect& effect) { StopWaiting(&effect); }

    void UpdateChildOfanotherBuildingEffect();
    void UpdateAllScalableGameEffects(ScaleType type);
    // The two steps together apply everything afresh, after the parent has changed.
    void RecalculateCleanUpStep();
    void RecalculateUpdateStep();

private:
    friend class GameEffectsService;
    int32_t slot = -1;  // in the service's list

    struct Applied {
        std::shared_ptr<GameEffect> effect;
        int32_t count = 0;
        int32_t unmade = 0;              // of these: the parent wasn't ready for them
        std::vector<int32_t> buildings;  // to which applications belong, where they do
    };
    OrderedMap<const GameEffect*, Applied> applied;

    // An effect that applies after its delay.
    struct Waiting {
        std::shared_ptr<GameEffect> effect;
        bool isLive = false;  // triggered by an event
        Ref<GameEntity> involvedEntity;
        int32_t missing = 0;
        float delay = 0;  // seconds left
        bool isStopped = false;
        RoutineHandle routine;
    };
    std::vector<std::shared_ptr<Waiting>> waiting;

    void Update(GameEffect& effect, bool withDelay);
    void Change(GameEffect& effect, int32_t missing);
    void Revert(Applied& books, int32_t times);
    void RevertAll(GameEffect& effect);
    GameEntity* NextBuilding(GameEffect& effect);
    std::vector<int32_t> BuildingsToRevert(GameEffect& effect, std::vector<int32_t>& buildings,
                                           int32_t count);

    void Wait(Waiting work, Routine (GameEffectHandler::*routine)(std::shared_ptr<Waiting>));
    Routine ChangeLater(std::shared_ptr<Waiting> own);
    Routine ApplyLater(std::shared_ptr<Waiting> own);
    void ApplyLive(const Waiting& work);
    static Routine Delay(Waiting& own);
    void StopWaiting(const GameEffect* effect = nullptr);  // or all
};

}  // namespace keepfront
