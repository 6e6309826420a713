#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "game/data/fighters/BulletData.h"
#include "game/entities/GameEntity.h"

namespace keepfront {

class BulletEntity;
class CharacterEntity;

// Lies where a bullet has fallen and bursts under the first foe.
class LandMineEntity final : public GameEntity {
public:
    float activationDelay = 0.2f;        // seconds of game time
    float triggerRadius = 0.6f;          // tiles: it reaches whoever walks at the edge of the road
    Ref<ParticleSystem> particleSystem;  // shows that it is armed
    FIELDS(activationDelay, triggerRadius, particleSystem)

    bool IsPinnedTrigger = false;
    float PinnedSpeedModifier = 0;  // percent
    float PinnedTimeLength = 0;     // seconds

    void SetData(const BulletEntity& bullet);

    const std::string& GetEntityType() const override { return entityType; }
    bool IsBuildingEntity() const override { return true; }
    void LiveStatsAdd(LiveStatType type, float value, GameEntity& reportedByThisEntity) override;
    bool IsMatchFilter(const GameEffectFilters&) override { return false; }
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    void EntityInit() override;

private:
    std::string entityType;
    const AreaOfEffectData* areaOfEffectData = nullptr;

    Routine Activate();
    CharacterEntity* FindVictim() const;
    void SpawnAreaOfEffect(CharacterEntity& victim);
};

// On a bullet: it leaves a mine where it lands.
class LandMineSpawner : public Component {
public:
    Ref<Template> landMine;
    FIELDS(landMine)

    void SpawnTheLandMine();
    ACTIONS(SpawnTheLandMine)
};

}  // namespace keepfront
