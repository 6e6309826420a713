#pragma once

#include "game/board/places/Footprint.h"
#include "game/entities/buildings/EntityWithUpgrades.h"
#include "game/saved/BuildingSavedData.h"

#include <functional>

namespace keepfront {

// What stands on the tiles of the board. While the player looks for a place for a building, a second one, the
// preview, stands for it.
class BuildingEntity : public EntityWithUpgrades {
public:
    Ref<SceneObject> rootAnchor, hintAnchor;                // what one sees of it; what lies above it
    std::vector<Ref<SceneObject>> buildingEntityColliders;  // where the pointer finds it
    int32_t minimumHeightAllowed = 1, maximumHeightAllowed = 4;
    float dieTimeout = 0.5f;  // seconds of game time
    FIELDS_OF(EntityWithUpgrades, rootAnchor, hintAnchor, buildingEntityColliders, minimumHeightAllowed,
              maximumHeightAllowed, dieTimeout)

    virtual void SetData(const BuildingData& data, bool applyGameEffects);
    void SetFigures(const BuildingData& data);
    Event<> OnInitiliazed;
    bool IsDataType(const std::string& type) const { return data && data->name == type; }
    bool CollideWithFoes() const { return data->collideWithFoes; }
    bool CollideWithAircraft() const { return data->collideWithAircraft; }
    virtual BuildingType Kind() const { return BuildingType::Regular; }

    // -- its place ----------------------------------------------------------------------

    Vector2 buildingSize{1};                   // in tiles
    std::vector<TileBasement*> tileBasements;  // that it covers, the root first
    bool IsBuildingPreview = false;
    Footprint GetFootprint() const;  // where its root tile is now

    void SetRotation(float yAngle);
    virtual bool ValidatePlacement();
    Event<bool, bool> OnUpdateVisualsState;  // it is a preview, and its place is valid
    // Whoever asks has found the place valid.
    virtual void PlaceIt(TileBasement& parentTileBasement, bool willSave, bool playAnimation);
    Event<BuildingEntity&> OnBuildingPlaced;
    // Whoever shows how it is built calls back at the end; until then nobody can click it.
    Event<std::function<void()>, bool> OnShowBuildingPlacement;

    Transform& HintAnchor() { return hintAnchor ? hintAnchor->transform : GetTransform(); }

    // -- the player's pointer -------------------------------------------------------------

    bool isInteractable = true;
    void SetClickable(bool isClickable);
    void MakeCollidersBigger();  // of the preview, for fingers

    bool isSelected = false, isHighlightedAsAdjacent = false;
    virtual void SetSelected(bool isSelected);
    void SetHovered(bool isHovered);
    void SetAdjacent(bool isAdjacent, uint32_t mark);
    uint32_t RenderingLayers() const { return marks; }  // by which outlines choose
    Event<bool> OnBuildingSelected;
    // The player begins or ends to look at an upgrade of its; level and item.
    Event<bool, const BuildingUpgradeItemData&, int32_t, int32_t> OnBuildingUpgradeInspected;

    // -- its health -------------------------------------------------------------------------

    GameEffectValue maxHp;
    float armor = 0;  // in percent, against those who run into it
    float MaxHp() const { return maxHp.Value(); }
    virtual float GetProcessedArmor();  // as much of it as counts

    // Who strikes may be nobody. Bullets and others are told apart.
    Event<BuildingEntity&, float, GameEntity*> OnDamageEvent;
    Event<BuildingEntity&, GameEntity*> OnDieEvent, OnCollisionDieEvent;
    Event<BuildingEntity&> OnRebornEvent;

    void ApplyDamageOnHealth(float damage, GameEntity* sourceEntity, float ratio,
                             bool fromCollision) override;
    void CollisionHit(GameEntity& collidedEntity) override;
    void Dead(GameEntity* sourceEntity, bool isPathDone) override;
    void Reborn();

    // -- as an entity --------------------------------------------------------------------------

    float GetDamageDoneThisWave();  // with what its children have done
    std::vector<BuildingEntity*> GetAdjacentBuildings();

    bool IsBuildingEntity() const override { return true; }
    GlobalizedTilePos GetRootStartTilePos() override;
    GlobalizedTilePos GetRootEndTilePos() override;
    void SetSaveDataID(int64_t id) override;
    void LiveStatsAdd(LiveStatType type, float value, GameEntity& reportedByThisEntity) override;
    void UpdateVisualState() override;
    void PreviewMoved() override;
    void PreviewLeft() override { EnableWeaponsRangeDisplay(true, true); }
    int32_t Reach() const { return RoundToInt(std::max(buildingSize.x, buildingSize.y)); }
    void ApplyVisualOffset() override;
    void EntityAddedToWorld() override;
    void EntityRemovedFromWorld() override;
    void CleanUp() override;

    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    bool IsMatchFilter(const GameEffectFilters& filter) override;
    bool WouldFeel(const GameEffect& effect) const override;
    void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) override;
    void RevertGameEffect(GameEffect& effect, int32_t entityId) override;

protected:
    virtual void DeadComplete() {}  // it lies there until it is reborn
    bool IsAround(const GlobalizedTilePos& tile, const RangeFloat& distance) override;

private:
    bool hasDefaultEffects = false;
    uint32_t marks = 1;

    void Occupy(TileBasement& parentTileBasement);
    void Announce();
    void WriteRecord();
    Routine AddDefaultGameEffect();
    void Mark(uint32_t renderingLayers);
    void ApplyHpBonus(GameEffect& effect);
    void ApplyHpRepair(GameEffect& effect, float minimumHPKept);
    void SetMaxHp(const GameEffectValue& value);
    void Repair(float change, float least);
    void SetSwitch(const GameEffectData& definition, bool isReverted);
};

}  // namespace keepfront
