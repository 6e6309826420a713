#pragma once

#include "game/entities/EntityWithBasicStuff.h"

namespace keepfront {

class CharacterEntity;
class OnDemandRangeProjector;
class WeaponData;
class WeaponSlot;
struct WeaponSlotData;

// An entity that carries weapons: a building or a character.
class EntityWithWeaponSlots : public EntityWithBasicStuff {
public:
    std::vector<Ref<WeaponSlot>> weaponSlots;
    FIELDS(weaponSlots)

    float rotationAngle = 0;                // 0, 90, 180 or 270 degrees
    int32_t sizeWidth = 1, sizeHeight = 1;  // in tiles
    int32_t Elevation();                    // of the tile below it, in steps

    // Mounts the weapons that the data names.
    void SetData(const std::vector<WeaponSlotData>& weaponSlotDatas, int32_t width, int32_t height);
    // Takes over everything that data and effects have made of a character of the same kind.
    virtual void CopyDataFrom(CharacterEntity& other);
    void SetWeaponStats(const std::vector<std::shared_ptr<LiveStats>>& weaponStats,
                        const std::vector<std::shared_ptr<ChildLiveStats>>& weaponChildStats);

    // Tells that an effect has switched a weapon on or off.
    void WeaponEnabled(WeaponSlot& slot, bool enable);

    // The ranges of the weapons, drawn on the ground: of those that ask for it, or of all.
    void EnableWeaponsRangeDisplay(bool isEnable, bool forceDisplay);
    void ReleaseAllPreviewWeaponRangeDisplay();
    void RefreshRangeProjectors();
    // It has weapons, and from where it stands no foe comes within the reach of any.
    bool IsOutOfReach() const;

    virtual void UpdateVisualState() = 0;
    virtual void ApplyVisualOffset() = 0;
    virtual void UpdateQuickCancelButtonRotation() {}

    void EntityInit() override;
    void EntityStart() override { ApplyVisualOffset(); }
    void CleanUp() override;
    void EntityStarted() override;
    void EntityStopped() override;

    GameEntity& GetClosestRelevantParent() override { return *this; }
    void PlacementRefreshed() override;
    void RotateToRight(bool updateVisualState) override;

    void VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit) override;

private:
    OrderedMap<WeaponSlot*, Ref<OnDemandRangeProjector>> onDemandRangeProjectors;

    bool HasSlot(size_t index, const WeaponData& data);
    void Prepare(WeaponSlot& slot, int32_t slotId, int32_t angleRange, bool enable);
};

}  // namespace keepfront
