#pragma once

#include "game/data/ids/CurrencyType.h"
#include "game/entities/GameEntity.h"

namespace keepfront {

class RecurringTransaction;
class TilePath;

// An entity that has an income, hands effects on to others, and may send out characters.
class EntityWithBasicStuff : public GameEntity {
public:
    EntityWithBasicStuff();
    ~EntityWithBasicStuff() override;

    Event<GameEntity&> OnSpawnCharactersEvent;  // before an effect sends out any

    std::vector<std::unique_ptr<RecurringTransaction>> recurringTransactions;
    int64_t GetProductions(GameplayEvent gameplayEvent, CurrencyType type, const RunAhead& run) const;

    void CleanUp() override;

    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) override;
    void RevertGameEffect(GameEffect& effect, int32_t entityId) override;

protected:
    // A character sends them from where it is itself.
    virtual void SpawnCharacterEffect(const CharacterEffectData& characterEffect,
                                      std::shared_ptr<TilePath> sourcePath, float sourceDotIndex);

    void ApplyExternalGameEffects(GameEffect& effect, GameEntity* involvedEntity);
    void RevertExternalGameEffects(GameEffect& effect, int32_t entityId);
};

}  // namespace keepfront
