#pragma once

#include "engine/scene/Template.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/fighters/BulletData.h"
#include "game/entities/GameEntity.h"
#include "game/entities/PooledEntity.h"

namespace keepfront {

class CharacterEntity;
struct AreaOfEffectSavedData;

// Does the damage of a shot, a mine or a burst: to whom it was meant for, and to foes around.
class AreaOfEffect final : public GameEntity, public PooledEntity {
public:
    // Lets one of this kind burst where the source is. `prepare` gives it its source and its values.
    static void Burst(GameEntity& source, AreaOfEffectPoolDataId poolId,
                      std::function<void(AreaOfEffect&)> prepare);

    Event<ITargetTransform*, GameEntity*> OnSpawn;    // its target and its source, when the damage is done
    Event<GameEntity&, float, GameEntity*> OnDamage;  // whom, how much, its source
    std::string bulletImpactSoundEventId;             // none: it is silent
    FIELDS(OnSpawn, OnDamage, bulletImpactSoundEventId)

    const AreaOfEffectData* data = nullptr;
    GameEffectValue size, damage, damageRate;
    int32_t maxTarget = 0;  // the one it is meant for included; without limit below 0

    // Its target is an entity, a place, or nothing.
    void SetSourceEntity(GameEntity& source, GameEntity* targetedEntity,
                         std::optional<TargetTransform> targetTransform);
    void SetData(const AreaOfEffectData& data);  // or the values of another one
    void SetFigures(const AreaOfEffectData& data);
    void CopyDataFrom(const AreaOfEffect& other);
    void SetCopyCount(int32_t count);  // for how many shots it stands
    void InitializeAndProcessEffect();
    float GetActualDamage();
    float Radius() const;  // in tiles; 0: it hits no area

    AreaOfEffectSavedData GenerateSavedData() const;
    void RestoreSavedData(const AreaOfEffectSavedData& saved);

    const std::string& GetEntityType() const override;
    void CleanUp() override;
    void Allocate() override { EntityInit(); }
    void Deallocate() override { CleanUp(); }

    bool IsMatchFilter(const GameEffectFilters& filter) override;
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    GameEffectTypes GetSupportedGameEffectTypes() const override;
    void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) override;
    void RevertGameEffect(GameEffect& effect, int32_t entityId) override;

private:
    Ref<GameEntity> sourceEntity, targetedEntity;
    std::optional<TargetTransform> targetTransform;
    int32_t areas = 0;  // from its data, and from effects that give it one

    void ApplyDamages(float damage);
    void ApplyDamageTo(GameEntity& entity, float damage);
    std::vector<Ref<CharacterEntity>> GetAffectedEntities() const;
};

}  // namespace keepfront
