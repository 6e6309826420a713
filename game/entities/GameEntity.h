#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/board/places/GlobalizedTilePos.h"
#include "game/data/effects/GameEffectData.h"
#include "game/entities/weapons/ITargetTransform.h"
#include "game/rules/IGameEffectHandlable.h"
#include "game/rules/IGameEffectOwner.h"
#include "game/saved/LiveStats.h"

namespace keepfront {

class BuildingEntity;
class GameEffectHandler;
class IGameEffectParent;
class TileBasement;

// Something on the board: a building, a character, a weapon, a shot. It can be damaged and die, it counts
// what it has done, and game effects change it. Entities belong to each other: a bullet to its weapon, the
// weapon to its tower.
class GameEntity : public Component,
                   public ITargetTransform,
                   public IGameEffectHandlable,
                   public IGameEffectOwner {
public:
    GameEntity();
    ~GameEntity() override;

    Event<GameEntity&> OnDestroyEvent;  // once, when it is marked for deletion

    // -- who it is ---------------------------------------------------------------

    const int32_t selfId = InstanceId();  // as long as the program runs
    int64_t savedDataId = 0;              // in the save of the run; 0 is none
    std::vector<EntityLabel> labels;

    Ref<GameEntity> parent;
    Ref<GameEntity> originalParent;  // the first it ever had: it stays when the parent is taken away

    void SetParent(GameEntity* newParent);
    GameEntity& GetRootParent();
    GameEntity& GetOriginalRootParent();
    // The building or character to which it belongs.
    virtual GameEntity& GetClosestRelevantParent();
    std::string GetFullName() const;

    // The name under which its root counts what it does; empty for none.
    virtual const std::string& GetEntityType() const = 0;
    virtual bool IsBuildingEntity() const { return false; }
    virtual bool IsAllyCharacter() const { return false; }
    virtual void SetSaveDataID(int64_t id) { savedDataId = id; }

    // -- where it is ---------------------------------------------------------------

    Ref<TileBasement> rootTileBasement;  // the tile that carries it
    TileBasement* RootTileBasement();    // or that carries the building to which it belongs
    GlobalizedTilePos GetRootGlobalizedTilePos();

    // The corners of what it covers.
    virtual GlobalizedTilePos GetRootStartTilePos();
    virtual GlobalizedTilePos GetRootEndTilePos();
    virtual void PlacementRefreshed() {}
    // The player is about to place it, and holds it over a tile now, or no longer.
    virtual void PreviewMoved() {}
    virtual void PreviewLeft() {}
    virtual void RotateToRight(bool /*updateVisualState*/) {}

    Transform* GetTargetRootTransform() override { return &GetTransform(); }
    Transform* GetTargetCenterOfMassTransform() override { return &GetTransform(); }

    // -- its life --------------------------------------------------------------------

    bool dataInitialized = false;  // until then no effect reaches it
    bool IsDead = false, IsTargetable = true;
    bool markForRemoval = false, markForDeletion = false;
    static constexpr float deletionCountDown = 4;  // seconds of game time from the mark to the end

    // When it is made, and again each time it comes from its pool. Health comes with the data.
    virtual void EntityInit();
    virtual void EntityStart() {}  // before its first frame
    virtual void CleanUp();        // when it goes

    // Coming and going may each be told twice.
    virtual void EntityAddedToWorld() {}
    virtual void EntityRemovedFromWorld() {}
    // With the wave's frame loop.
    virtual void EntityStarted() {}
    virtual void EntityStopped() {}

    // Whether it moves by itself: then it gets a PreUpdate and an EntityUpdate in each frame of a wave.
    virtual bool NeedUpdate() const { return false; }
    virtual void PreUpdate() { alreadyCollidedWith.clear(); }
    void EntityUpdateManagement(float timeSpent);
    virtual void EntityUpdate(float /*timeSpent*/) {}

    // It leaves the game at the end of this pass, and is destroyed, or back in its pool, a little later.
    void MarkForRemoval();
    void MarkForDeletion(bool alreadyDestroyed = false);

    // -- damage ------------------------------------------------------------------------

    float hp = 1, shield = 0;

    // In percent. Who strikes brings them along; only against armour the target's own count as well.
    float aircraftModifier = 0, antiAircraftModifier = 0;
    float armorModifier = 0, armorBreakModifier = 0;
    float shieldModifier = 0, antiShieldModifier = 0;
    void SetDefaultModifiers();  // those of the settings; shieldModifier has none
    void CopyModifiers(const GameEntity& other);

    // Through aircraft, shield and armour to the health. `ratio` only counts against shields.
    void ApplyDamage(float rawDamage, GameEntity* sourceEntity, float ratio, bool fromCollision);
    virtual float ApplyAircraftDamageModifier(float damage, GameEntity*) { return damage; }
    virtual float ApplyDamageOnShield(float damage, GameEntity* sourceEntity, float ratio);
    virtual float ApplyArmorDamageModifier(float damage, GameEntity*) { return damage; }
    virtual void ApplyDamageOnHealth(float damage, GameEntity* sourceEntity, float ratio, bool fromCollision);
    // Without a source when an effect kills it, or when its path is done.
    virtual void Dead(GameEntity* sourceEntity, bool isPathDone);

    // The two strike each other with the health they had before; once a frame for each pair.
    void CollisionWith(GameEntity& collidedEntity);
    virtual void CollisionHit(GameEntity& /*collidedEntity*/) {}

    // -- what it has done ------------------------------------------------------------------

    // Saves hold these very objects.
    std::shared_ptr<LiveStats> liveStats;
    std::shared_ptr<ChildLiveStats> childLiveStats;  // of a root: all that its children do

    virtual LiveStats& GetLiveStats() { return *liveStats; }
    virtual void SetStats(std::shared_ptr<LiveStats> stats, std::shared_ptr<ChildLiveStats> childStats);

    virtual void LiveStatsAdd(LiveStatType type, float value, GameEntity& reportedByThisEntity);
    void LiveStatsIncreaseCounters(LiveStatType type);  // closes a hit
    virtual void OnWaveBeginMessage();

    LiveStat& GetChildLiveStat(const std::string& entityType, LiveStatType type);
    bool IsChildLiveStatPresent(const std::string& entityType) const {
        return childLiveStats->Contains(entityType);
    }
    float GetAllChildLiveStatsThisWave(LiveStatType type,
                                       const std::vector<std::string>& excludeFilter) const;
    float GetAllChildLiveStatsThisGame(LiveStatType type) const;
    void LiveStatsIncreaseChildrenInstanceCounter(const std::string& characterId, LiveStatType type) {
        GetChildLiveStat(characterId, type).IncrementEntityInstances();
    }

    // -- game effects ------------------------------------------------------------------------

    int32_t intensity = 1;  // grows while a weapon stays on one target
    virtual void SetIntensity(int32_t value) { intensity = value; }

    using Effects = std::vector<std::shared_ptr<GameEffect>>;
    using Buildings = std::vector<BuildingEntity*>;

    // From now on effects reach it. A copy of another entity has what effects have made of that one.
    std::unique_ptr<GameEffectHandler> effectHandler;
    void GameEffectInitialize(GameEntity* other = nullptr);
    virtual void ClearGameEffectHandler(bool nullifyAlso);
    // Effects that it has from now on, and what they come from.
    void AddEffects(const GameEffectList& effects, const IGameEffectParent& source);

    // Its own, and those of its parts: its weapons, their bullets, what these do, and the prices of upgrades.
    using HandlerVisit = std::function<void(GameEffectHandler&)>;
    virtual void VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit);

    Effects GetAppliedGameEffects(bool onlyConfirmedEffect);
    Effects GetCompleteListOfAppliedGameEffects(bool onlyConfirmedEffect);
    virtual std::vector<const IGameEffectParent*> GetCompleteListOfAppliedGameEffectSources();

    // The first two steps together apply everything afresh, after the entity has changed.
    void RecalculateAllGameEffectsCleanUpStep();
    void RecalculeAllGameEffectsUpdateStep();
    void UpdateChildOfanotherBuildingEffect();
    void UpdateAllScalableGameEffects(ScaleType type);

    // Who is meant: IsTargettedByGameEffect asks all of these.
    virtual bool IsMatchFilter(const GameEffectFilters& filter) = 0;
    bool IsMatchFilters(const std::vector<GameEffectFilters>& filters, const GameEffect& effect);
    virtual bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect);
    bool IsTargetByLabels(const std::vector<EntityLabel>& wanted) const;
    // It stands on another building, which hands its effects on.
    bool IsChildOfAnotherBuilding();
    // Whether the event that triggered the effect concerns somebody whom the effect asks for.
    static bool IsGameEffectGameplayEventFiltered(const GameEffect& effect, GameEntity* involvedEntity);
    // How often an effect applies to what is no entity: a card, the odds of the board.
    static int32_t GetGameEffectScaleValueForOthers(const GameEffect& effect, const RunAhead& run);

    virtual void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity);
    virtual void RevertGameEffect(GameEffect& effect, int32_t entityId);
    // A flag without an effect that was taken back: as the other ones in force have it, or else the data.
    bool RemainingFlag(const GameEffect& reverted, bool inData, bool WeaponEffectData::*value,
                       int32_t slotId);

    // The buildings round it that an effect counts.
    Buildings GetBuildingsInDistanceRange(Buildings buildings, const GameEffect& effect);
    // On the tiles round it: once for each tile. The outermost ones have no corners.
    Buildings GetBuildingsAround(const RangeFloat& distance);

    int32_t GetSelfId() const override;
    GameEffectTypes GetSupportedGameEffectTypes() const override { return {GameEffectType::Destroy}; }
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override;
    bool IsGameEffectReady() const override { return dataInitialized; }
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override {
        RevertGameEffect(effect, entityId);
    }
    int32_t GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) override;
    std::vector<GameEntity*> GetGameEffectScaleEntities(const GameEffect& effect) override;
    std::string GetGameEffectOwnerId() const override { return GetFullName(); }

protected:
    void OnWake() final { EntityInit(); }
    void OnStart() final { EntityStart(); }
    void OnDestroy() override;

    virtual bool IsAround(const GlobalizedTilePos& /*tile*/, const RangeFloat& /*distance*/) { return true; }

    // What the entity has lost counts for whoever took it.
    void Credit(GameEntity* sourceEntity, LiveStatType type, float value);

private:
    std::vector<int32_t> alreadyCollidedWith;  // in this frame

    float* FieldOf(GameEffectType type);
    bool IsMeant(const GameEffect& effect, GameEffectTarget target, const std::vector<EntityLabel>& byLabels,
                 const std::vector<GameEffectFilters>& include,
                 const std::vector<GameEffectFilters>& exclude);
};

}  // namespace keepfront
