#pragma once

#include "game/rules/GameEffectTypes.h"

#include <cstdint>
#include <vector>

namespace keepfront {

class GameEffect;
class GameEntity;
struct RunAhead;

// What game effects change: an entity, a card, a service. It owns a GameEffectHandler, which keeps the books
// and asks it whether it is meant, how often, and to apply or revert an effect once.
class IGameEffectHandlable {
public:
    virtual ~IGameEffectHandlable() = default;

    // To whom it belongs; 0 for what belongs to no entity.
    virtual int32_t GetSelfId() const { return 0; }
    virtual GameEffectTypes GetSupportedGameEffectTypes() const = 0;

    // `involvedEntity` is the one of the event that triggered the effect, or nothing.
    virtual bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) = 0;
    virtual bool IsGameEffectReady() const { return true; }
    // Whether one more application would change anything: some values have an end.
    virtual bool WouldFeel(const GameEffect&) const { return true; }

    virtual void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) = 0;
    // `entityId` names the building whose application is taken back, where each belongs to one.
    virtual void OnGameEffectRevert(GameEffect& effect, int32_t entityId) = 0;

    // How often the effect applies in such a run. Entities count what is around them; for all others the run
    // decides.
    virtual int32_t GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run);
    virtual std::vector<GameEntity*> GetGameEffectScaleEntities(const GameEffect&) { return {}; }
};

}  // namespace keepfront
