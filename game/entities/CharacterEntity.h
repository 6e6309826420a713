#pragma once

#include "framework/pool/IPoolable.h"
#include "game/data/CharacterData.h"
#include "game/entities/EntityWithWeaponSlots.h"
#include "game/rules/GameEffectValue.h"

namespace keepfront {

class Collider;

// A unit of a wave: a foe on its way to the headquarters, or an ally who marches out against them.
class CharacterEntity : public EntityWithWeaponSlots, public IPoolable {
public:
    const CharacterData* characterData = nullptr;
    bool IsEnemy() const { return characterData->isEnemy; }
    bool IsAircraft() const { return characterData->isAirCraft; }
    bool IsArmor() const { return characterData->isArmor; }
    bool IsAntiPinned() const { return characterData->isAntiPinned; }
    bool IsDirectToHQ() const { return characterData->isDirectToHQ; }

    // -- its set-up, in this order ---------------------------------------------------

    virtual void SetData(const CharacterData& data) = 0;  // or CopyDataFrom another one
    virtual bool WeaponsAreReady() const = 0;
    virtual void ApplyTensionBonus() = 0;  // foes only
    float supplyValueOnKill = 0;
    virtual void Initialize(std::shared_ptr<TilePath> path, float spawnDotIndex, GameEntity* parentEntity,
                            int32_t index) = 0;
    virtual void ResetLifeBar() = 0;

    // -- where it goes ------------------------------------------------------------------

    std::shared_ptr<TilePath> path;
    int32_t dotIndex = 0;  // of the path's tile for which it heads; the headquarters is at 0
    GlobalizedTilePos currentTilePos;
    GameEffectValue speed;  // tiles a second

    bool isPinned = false;
    float pinnedSpeedModifier = 0;  // percent
    float Speed() const { return speed.Value() * (1 + pinnedSpeedModifier / 100); }
    virtual void SetSpawning(bool isSpawning) = 0;  // while it comes out of something it doesn't move

    // How far it gets between two moments. The way it walks may replace this when it spawns.
    std::function<float(double time, float deltaTime)> getVelocity;

    Event<CharacterEntity&, GameEntity*> OnSpawn;           // its parent
    Event<const Vector3&, const Vector3&, float> OnUpdate;  // position, direction, seconds
    Event<bool> OnSetMoving, OnSetPinned, OnSetCamouflage;

    // -- how it fights --------------------------------------------------------------------

    GameEffectValue maxHp;
    float maxShield = 0;
    float MaxHp() const { return maxHp.Value(); }

    bool isCamouflage = false;
    virtual void SetIsCamouflage(bool isCamouflage) = 0;
    virtual void TryToPinned(bool isPinnedTrigger, float pinnedSpeedModifier, float pinnedTimeLength) = 0;
    virtual bool IsEnemyTargeted() const = 0;  // by one of its weapons

    // It, who did it, and how much.
    Event<CharacterEntity&, GameEntity*, float> OnShieldDamage, OnDamage, OnCollisionDamage;
    Event<CharacterEntity&, GameEntity*> OnDie, OnCollisionDie;
    Event<> OnResetAnimation;

    // -- as an entity ------------------------------------------------------------------------

    const std::string& GetEntityType() const override { return characterData->name; }
    bool IsAllyCharacter() const override { return characterData && !IsEnemy(); }
    bool NeedUpdate() const override { return true; }
    void UpdateVisualState() override {}
    void ApplyVisualOffset() override {}
};

}  // namespace keepfront
