#pragma once

#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

class TilePath;

// The headquarters. Its armour grows while it falls, it sends out the player's allies, and its end is the end
// of the run.
class HQEntity : public BuildingEntity {
public:
    float delayBetweenGrenadierWave = 25;  // seconds of game time between two groups of allies
    float rateOfSpawningGrenadier = 1;     // pairs that leave in a second
    FIELDS_OF(BuildingEntity, delayBetweenGrenadierWave, rateOfSpawningGrenadier)

    // In a run that goes on: effects have shaped these already.
    void OverrideHP(float hpValue, const GameEffectValue& maxHpValue);
    float GetArmorBoost() const;
    float GetProcessedArmor() override;

    // The step of a path at which those begin whom it sends out: outside its walls.
    static constexpr float FirstStepOutside = 2;
    // How much of the time between two groups has gone.
    Event<float> OnUpdateAllyWaveTime;
    static std::vector<std::string> AllyTypes();  // who leaves with the next one

    BuildingType Kind() const override { return BuildingType::HQ; }
    void SetData(const BuildingData& data, bool applyGameEffects) override;
    void PlaceIt(TileBasement& parentTileBasement, bool willSave, bool playAnimation) override;
    void CollisionHit(GameEntity& collidedEntity) override;
    void ApplyDamageOnHealth(float damage, GameEntity* sourceEntity, float ratio,
                             bool fromCollision) override;
    void Dead(GameEntity* sourceEntity, bool isPathDone) override;

    bool NeedUpdate() const override { return true; }
    void EntityUpdate(float timeSpent) override;
    void OnWaveBeginMessage() override;

    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    bool IsMatchFilter(const GameEffectFilters& filter) override;
    void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) override;
    void RevertGameEffect(GameEffect& effect, int32_t entityId) override;

protected:
    void DeadComplete() override { MarkForRemoval(); }

private:
    // Allies of one kind who still have to leave.
    struct AllyWave {
        std::string characterType;
        std::shared_ptr<TilePath> pathToUse;
        int32_t population = 0, currentPopulation = 0;
        float currentTime = 0;  // since the last of them
    };
    std::vector<std::vector<AllyWave>> allyWaves;  // each group leaves kind by kind
    float alliesWaveTime = 0;

    static void CoverGround(const GlobalizedTilePos& middle);
    void CreateAllyWave();
    static std::shared_ptr<TilePath> GetPathWithMoreHPs();
    void UpdateAllySpawnTime(float timeSpent);
    void SpawnAllyCharacter(AllyWave& wave);
};

}  // namespace keepfront
