#pragma once

#include "engine/render/TrailRenderer.h"
#include "engine/scene/Template.h"
#include "game/data/fighters/BulletData.h"
#include "game/entities/GameEntity.h"
#include "game/entities/PooledEntity.h"

namespace keepfront {

class AreaOfEffect;
class Weapon;
struct BulletSavedData;

// A shot on its way. It collides with nothing: where it arrives, its area of effect does the damage. Each
// weapon also keeps a dummy that never flies. Effects on bullets change the dummy, and every shot copies its
// values.
class BulletEntity final : public GameEntity, public PooledEntity {
public:
    Event<BulletEntity&> OnSpawnEvent, OnHitEvent;
    Event<const Vector3&> OnBulletHitPosition;

    bool addRandomDestinationOffset = false;
    Vector2 randomDestinationOffsetRange{-0.3f, 0.3f};  // tiles beside its target
    Ref<SceneObject> visualObject;                      // what one sees of it
    Ref<TrailRenderer> trailRenderer;
    FIELDS(OnSpawnEvent, OnHitEvent, addRandomDestinationOffset, randomDestinationOffsetRange, visualObject,
           trailRenderer)

    const BulletData* bulletData = nullptr;
    Ref<Weapon> parentWeapon;
    Ref<SceneObject> slotTransform;    // the place of the weapon,
    Ref<SceneObject> weaponTransform;  // and the barrel that it left
    float speed = 0;                   // tiles a second
    bool antiAircraft = false, isArmorBreak = false;
    bool IsAntiShield() const { return bulletData->IsAntiShield(); }

    // What its hits do to the speed of whom they hit.
    bool isPinnedTrigger = false;
    float pinnedSpeedModifier = 0;  // percent
    float pinnedTimeLength = 0;     // seconds

    // -- set-up ----------------------------------------------------------------------

    void SetData(const BulletData& data, Transform& slotTransform, Transform& weaponTransform, Weapon& weapon,
                 int32_t bulletsCount, bool isDummy);
    void SetFigures(const BulletData& data);
    void CopyDataFrom(const BulletEntity& other, Transform& slotTransform, Transform& weaponTransform,
                      Weapon& weapon, int32_t bulletsCount, bool isDummy);
    bool isDummy = false;
    bool IsOriginalCopy = false;  // a dummy with an area of its own, not a copy of another weapon's
    int32_t bulletsCount = 0;     // its place in the magazine
    int32_t copyCount = 1;        // for how many shots it stands
    void OnSpawn() { OnSpawnEvent(*this); }  // when all is set
    void ToggleTrail(bool emitting);

    // -- flight ------------------------------------------------------------------------

    // What it flies at: an entity, or else a place.
    Ref<GameEntity> targetedEntity;
    std::optional<TargetTransform> targetTransform;
    Vector3 currentGoal{0};
    bool isAoeActive = true;
    void DisableAoe() { isAoeActive = false; }  // it does its work in another way
    Ref<AreaOfEffect> aoe;                      // where it has hit
    Ref<AreaOfEffect> dummyAoe;                 // from which that copies its values

    bool NeedUpdate() const override { return true; }
    void EntityUpdate(float timeSpent) override;

    // -- as an entity ------------------------------------------------------------------

    BulletSavedData GenerateSavedData() const;
    void RestoreSavedData(const BulletSavedData& saved);

    const std::string& GetEntityType() const override { return bulletData->name; }
    void SetIntensity(int32_t value) override;

    void EntityInit() override;
    void CleanUp() override;
    void Allocate() override { EntityInit(); }
    void Deallocate() override { CleanUp(); }

    bool IsMatchFilter(const GameEffectFilters& filter) override;
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool WouldFeel(const GameEffect& effect) const override;
    void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) override;
    void RevertGameEffect(GameEffect& effect, int32_t entityId) override;
    void VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit) override;

private:
    static constexpr float MINIMUM_PINNED_SPEED_MODIFIER = -90;

    Vector3 randomDestinationOffset{0};

    void SetOrigin(Transform& slot, Transform& barrel, Weapon& weapon, int32_t count, bool dummy);
    void Hit();
    void SpawnAreaOfEffect();
    void SpawnDummyAreaOfEffect();
    int32_t SlotId() const;
    void SetPinnedSpeedModifier(const GameEffect& effect, float value);
};

}  // namespace keepfront
