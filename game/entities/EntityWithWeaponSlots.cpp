/*
 * Mounts weapons on an entity, hands on to them what happens to it, and draws their ranges.
 * SetData fills the slots from data, CopyDataFrom from another character; both go through HasSlot
 * and Prepare and then set dataInitialized, which lets effects reach the entity. EntityInit has to
 * run before either, as it resets that flag. Range drawings are borrowed from a pool, and
 * onDemandRangeProjectors remembers which slot holds which until they are given back.
 */
#include "game/entities/EntityWithWeaponSlots.h"

#include "engine/scene/Template.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "game/board/ZoneManager.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/fighters/WeaponSlotData.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/OnDemandRangeProjectorPool.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffectHandler.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

// -- set-up --------------------------------------------------------------------------

void EntityWithWeaponSlots::EntityInit() {
    GameEntity::EntityInit();
    for (size_t i = 0; i < weaponSlots.size(); i++) {
        Weapon& weapon = *weaponSlots[i]->weapon;
        weapon.SetParent(this);
        // CleanUp has left the weapon dead, and nothing else here would wake it together with its
        // carrier.
        if (weapon.IsDead) weapon.EntityInit();  // its carrier comes from the pool again
        // Searches just the slots before this one, so a slot listed twice is logged at its second
        // place; it stays in the list.
        if (std::find(weaponSlots.begin(), weaponSlots.begin() + i, weaponSlots[i]) !=
            weaponSlots.begin() + i)
            LogError(*this, "This weaponSlot with ({}) is reference more than once in WeaponSlots list of {}",
                     weapon.GetObject().name, GetFullName());
    }
}

// Templates may bring slots of their own along.
bool EntityWithWeaponSlots::HasSlot(size_t index, const WeaponData& data) {
    // A new slot goes to the end of the list, so callers must ask for the indices in rising order,
    // without gaps.
    if (index < weaponSlots.size()) return true;
    const Template* prefab = Template::Load(data.templateAddress);
    WeaponSlot* made = prefab ? prefab->Instantiate(&GetTransform())->Get<WeaponSlot>() : nullptr;
    if (made) weaponSlots.emplace_back(made);
    return made;
}

void EntityWithWeaponSlots::Prepare(WeaponSlot& slot, int32_t slotId, int32_t angleRange, bool enable) {
    slot.slotId = slotId;
    slot.AngleRange = angleRange;
    slot.SetVisible(enable);
    slot.weapon->enable = enable;
    slot.weapon->parentWeaponSlot = &slot;
    // Needed here as well as in EntityInit: a slot that HasSlot has just made was not in the list
    // then.
    slot.weapon->SetParent(this);
}

void EntityWithWeaponSlots::SetData(const std::vector<WeaponSlotData>& weaponSlotDatas, int32_t width,
                                    int32_t height) {
    sizeWidth = width;
    sizeHeight = height;
    for (size_t i = 0; i < weaponSlotDatas.size(); i++) {
        const WeaponSlotData& data = weaponSlotDatas[i];
        // Stops before dataInitialized is set, so no effect reaches an entity that lacks a slot.
        // The slots filled so far stay filled.
        if (!HasSlot(i, *data.weaponData))
            return LogError(*this, "Not enough weaponslots defined in {}. See its definition.",
                            GetObject().name);
        Prepare(*weaponSlots[i], static_cast<int32_t>(i), data.angleRange, data.enable);
        weaponSlots[i]->weapon->SetData(*data.weaponData);
    }
    SetDefaultModifiers();
    dataInitialized = true;
}

void EntityWithWeaponSlots::CopyDataFrom(CharacterEntity& other) {
    sizeWidth = other.sizeWidth;
    sizeHeight = other.sizeHeight;
    for (size_t i = 0; i < other.weaponSlots.size(); i++) {
        const WeaponSlot& original = *other.weaponSlots[i];
        const WeaponData* data = original.weapon->weaponData;
        // The first weapon without data ends the copying of slots, but the modifiers and effects
        // below are still taken over.
        if (!data || !HasSlot(i, *data)) break;
        Prepare(*weaponSlots[i], original.slotId, original.AngleRange, original.weapon->enable);
        weaponSlots[i]->weapon->CopyDataFrom(*original.weapon);
    }
    CopyModifiers(other);
    // Has to be set before the effects come in, as IsGameEffectReady answers with this flag.
    dataInitialized = true;
    GameEffectInitialize(&other);
}

void EntityWithWeaponSlots::SetWeaponStats(
    const std::vector<std::shared_ptr<LiveStats>>& weaponStats,
    const std::vector<std::shared_ptr<ChildLiveStats>>& weaponChildStats) {
    for (size_t i = 0; i < weaponSlots.size(); i++) {
        // Both lists must reach this far. With three weapons, three stats and two child stats, the
        // third weapon gets null for both.
        bool isSaved = i < weaponStats.size() && i < weaponChildStats.size();
        weaponSlots[i]->weapon->SetStats(isSaved ? weaponStats[i] : nullptr,
                                         isSaved ? weaponChildStats[i] : nullptr);
    }
}

void EntityWithWeaponSlots::CleanUp() {
    for (auto& slot : weaponSlots) {
        // The checks matter when the scene is torn down, as OnDestroy also leads here and the
        // parts may be gone already.
        if (slot && slot->weapon) slot->weapon->CleanUp();
    }
    EntityRemovedFromWorld();
    EntityWithBasicStuff::CleanUp();
}

// -- the wave ------------------------------------------------------------------------

static void RememberWeapon(const Weapon& weapon) {
    // The order counts: for a weapon that is switched off, See is not even called, so it is not
    // noted as seen.
    if (weapon.enable && ProgressSaveComponent::See(&ProgressSaveData::SeenWeapons, weapon.GetEntityType()))
        MessageRelay::Dispatch(GameplayUnlockEvent::OnSeeWeapon);
}

// Leaves weapon->enable alone. The caller must have set it before, or RememberWeapon would pass
// over a weapon just switched on.
void EntityWithWeaponSlots::WeaponEnabled(WeaponSlot& slot, bool enable) {
    slot.SetVisible(enable);
    if (enable) {
        RememberWeapon(*slot.weapon);
    } else {
        slot.weapon->HoldFire();
    }
}

void EntityWithWeaponSlots::EntityStarted() {
    for (auto& slot : weaponSlots) {
        RememberWeapon(*slot->weapon);
        slot->weapon->StartShooting();
    }
}

void EntityWithWeaponSlots::EntityStopped() {
    for (auto& slot : weaponSlots) slot->weapon->StopShooting();
}

// -- its place -------------------------------------------------------------------------

int32_t EntityWithWeaponSlots::Elevation() {
    if (rootTileBasement) return rootTileBasement->TileHeight();
    // Without a tile that carries it, the height is that of the tile below its present position.
    GlobalizedTilePos tile = GlobalizedTilePos::ConvertFromWorldPos(GetTransform().Position());
    return ZoneManager::Instance()->GetTileHeight(tile);
}

void EntityWithWeaponSlots::PlacementRefreshed() {
    for (auto& slot : weaponSlots) slot->weapon->PlacementRefreshed();
}

void EntityWithWeaponSlots::RotateToRight(bool updateVisualState) {
    // Keeps the angle below 360: 270 + 90 gives 360, which becomes 0.
    rotationAngle = std::fmod(rotationAngle + 90, 360.0f);
    ApplyVisualOffset();
    PlacementRefreshed();
    if (updateVisualState) UpdateVisualState();
    RefreshRangeProjectors();
    UpdateQuickCancelButtonRotation();
}

// -- how far its weapons reach ------------------------------------------------------------

void EntityWithWeaponSlots::EnableWeaponsRangeDisplay(bool isEnable, bool forceDisplay) {
    auto* pool = OnDemandRangeProjectorPool::Instance();
    if (!pool) return;
    // Empties the map first and gives everything back, so a second call with isEnable draws each
    // range anew instead of twice.
    for (auto& [_, projector] : std::exchange(onDemandRangeProjectors, {})) {
        if (projector) pool->Release(*projector);
    }
    if (!isEnable) return;
    for (auto& slot : weaponSlots) {
        bool isThere = slot->weapon->enable || slot->isPreview;
        if (!isThere || !(slot->displayRange || forceDisplay)) continue;
        OnDemandRangeProjector& projector = pool->Get();
        projector.Initialize(*slot);
        onDemandRangeProjectors[slot] = &projector;
    }
}

void EntityWithWeaponSlots::ReleaseAllPreviewWeaponRangeDisplay() {
    for (auto& slot : weaponSlots) {
        Ref<OnDemandRangeProjector>* projector = onDemandRangeProjectors.Find(slot);
        if (!slot->isPreview || !projector) continue;
        // Has to come before Remove, since `projector` points into the map.
        if (*projector) OnDemandRangeProjectorPool::Instance()->Release(**projector);
        onDemandRangeProjectors.Remove(slot);
        slot->isPreview = false;
    }
}

void EntityWithWeaponSlots::RefreshRangeProjectors() {
    for (auto& [slot, projector] : onDemandRangeProjectors) {
        if (projector) projector->Initialize(*slot);
    }
}

bool EntityWithWeaponSlots::IsOutOfReach() const {
    auto fires = [](const Ref<WeaponSlot>& slot) { return slot->weapon->enable; };
    auto reaches = [&](const Ref<WeaponSlot>& slot) { return fires(slot) && slot->weapon->ReachesPath(); };
    // The first half is needed because none_of is true for an empty list: without a weapon
    // switched on, the answer is false. With two switched on, one that reaches the path is enough
    // for false.
    return std::ranges::any_of(weaponSlots, fires) && std::ranges::none_of(weaponSlots, reaches);
}

// -- game effects ----------------------------------------------------------------------

void EntityWithWeaponSlots::VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit) {
    GameEntity::VisitEffectHandlers(onlyEnabled, visit);
    for (auto& slot : weaponSlots) {
        // With onlyEnabled, a weapon that is switched off is left out together with all its parts.
        if (!onlyEnabled || slot->weapon->enable) slot->weapon->VisitEffectHandlers(onlyEnabled, visit);
    }
}

}  // namespace keepfront
