#pragma once

#include "game/data/BuildingData.h"
#include "game/entities/EntityWithWeaponSlots.h"
#include "game/rules/GameEffectValue.h"

namespace keepfront {

// What stands on the tiles of the board. While the player looks for a place for a building, a second one, the
// preview, stands for it.
class BuildingEntity : public EntityWithWeaponSlots {
public:
    const BuildingData* data = nullptr;
    std::string buildingType;  // the data's name
    bool IsDataType(const std::string& type) const { return data && data->name == type; }
    bool CollideWithFoes() const { return data->collideWithFoes; }
    bool CollideWithAircraft() const { return data->collideWithAircraft; }
    virtual void SetData(const BuildingData& data, bool applyGameEffects) = 0;

    // Its events: who strikes may be nobody.
    Event<BuildingEntity&> OnBuildingPlaced, OnRebornEvent;
    Event<BuildingEntity&, float, GameEntity*> OnDamageEvent, OnCollisionDamageEvent;
    Event<BuildingEntity&, GameEntity*> OnDieEvent, OnCollisionDieEvent;
    Event<> OnInitiliazed, OnUpdateEvent, OnFullyUpgradedEvent;

    // -- its place ----------------------------------------------------------------------

    Vector2 buildingSize{1};                   // in tiles
    std::vector<TileBasement*> tileBasements;  // that it covers, the root first
    bool IsBuildingPreview = false;
    bool isInteractable = true;
    virtual bool ValidatePlacement() = 0;  // where its root tile is now
    virtual void PlaceIt(TileBasement& parentTileBasement, bool willSave, bool playAnimation) = 0;
    virtual Transform& HintAnchor() = 0;  // above it: aircraft pass there

    // -- its value and its health --------------------------------------------------------

    GameEffectValue maxHp;
    float armor = 0;
    virtual float GetProcessedArmor() { return armor; }
    float MaxHp() const { return maxHp.Value(); }

    bool fullySet = false;  // it can no longer be taken back, only sold
    void FullySet() { fullySet = true; }

    const std::string& GetEntityType() const override { return buildingType; }
    bool IsBuildingEntity() const override { return true; }
};

}  // namespace keepfront
