#pragma once

#include "game/entities/PooledEntity.h"
#include "game/entities/units/PathFollower.h"

namespace keepfront {

// A unit of a wave: a foe on its way to the headquarters, or an ally who marches out against them.
class CharacterEntity : public PathFollower, public PooledEntity {
public:
    bool IsArmor() const { return characterData->isArmor; }
    bool IsAntiPinned() const { return characterData->isAntiPinned; }
    bool IsOldOne() const { return std::ranges::count(labels, EntityLabel::FoeTier6) > 0; }

    Ref<SceneObject> weaponTargetSlot;  // where others aim; without one at its feet
    float dieTimeout = 0.6f;            // seconds for which the dead lie there
    FIELDS_OF(PathFollower, weaponTargetSlot, dieTimeout)

    // -- its set-up, in this order -------------------------------------------------------

    void SetData(const CharacterData& data);  // or a copy of another one of its kind
    void SetFigures(const CharacterData& data);
    void CopyDataFrom(CharacterEntity& other) override;
    bool WeaponsAreReady() const;
    void ApplyTensionBonus();  // foes only
    float supplyValueOnKill = 0;
    void Initialize(std::shared_ptr<TilePath> path, float spawnDotIndex, GameEntity* parentEntity,
                    int32_t index);

    Event<CharacterEntity&, GameEntity*> OnSpawn;  // its parent
    Event<> OnResetAnimation;                      // it comes from its pool, as new

    // -- how it fights ---------------------------------------------------------------------

    GameEffectValue maxHp;
    float maxShield = 0;
    float MaxHp() const { return maxHp.Value(); }

    bool isCamouflage = false;
    void SetIsCamouflage(bool isCamouflage);
    Event<bool> OnSetCamouflage;

    // It, who did it, and how much.
    Event<CharacterEntity&, GameEntity*, float> OnShieldDamage, OnDamage, OnCollisionDamage;
    Event<CharacterEntity&, GameEntity*> OnDie, OnCollisionDie;
    // Whatever killed it, also nobody: once in each life, when all else about its death is done.
    Event<CharacterEntity&, GameEntity*> OnDead;

    void TryToPinned(bool isPinnedTrigger, float pinnedSpeedModifier, float pinnedTimeLength);
    void CollisionHit(GameEntity& collidedEntity) override;
    float ApplyAircraftDamageModifier(float damage, GameEntity* sourceEntity) override;
    float ApplyDamageOnShield(float damage, GameEntity* sourceEntity, float ratio) override;
    float ApplyArmorDamageModifier(float damage, GameEntity* sourceEntity) override;
    void ApplyDamageOnHealth(float damage, GameEntity* sourceEntity, float ratio,
                             bool fromCollision) override;
    void Dead(GameEntity* sourceEntity, bool isPathDone) override;

    // -- as an entity ------------------------------------------------------------------------

    const std::string& GetEntityType() const override { return characterData->name; }
    bool IsAllyCharacter() const override { return characterData && !IsEnemy(); }
    Transform* GetTargetCenterOfMassTransform() override;
    void LiveStatsAdd(LiveStatType type, float value, GameEntity& reportedByThisEntity) override;
    void UpdateVisualState() override {}
    void ApplyVisualOffset() override {}

    void EntityInit() override;
    void Allocate() override;
    void Deallocate() override;

    bool IsMatchFilter(const GameEffectFilters& filter) override;
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    GameEffectTypes GetSupportedGameEffectTypes() const override;
    void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) override;
    void RevertGameEffect(GameEffect& effect, int32_t entityId) override;

protected:
    void SpawnCharacterEffect(const CharacterEffectData& characterEffect,
                              std::shared_ptr<TilePath> sourcePath, float sourceDotIndex) override;
    void CollisionTest() override;
    void BuildingsCollisionTest(const GlobalizedTilePos& tile) override;

private:
    bool isDying = false;  // from the moment in which others hear of it

    void CharacterCollisionTest();
    void Repair(float change, float least);
    void DieFrom(GameEntity& sourceEntity);
    void PayForKill();
    void DeadComplete();
};

}  // namespace keepfront
