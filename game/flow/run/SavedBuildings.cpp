/*
 * Turns the building records of the save into buildings on their tiles. Load goes through them
 * twice: first each one is made and placed, then all get their upgrades. RestoreFigures is a later
 * call of its own, which sets health and weapon figures over what upgrades and effects have made
 * of them.
 */
#include "game/flow/run/SavedBuildings.h"

#include "engine/core/Time.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/RunParts.h"

namespace keepfront {

static BuildingEntity& Make(const BuildingSavedData& record) {
    BuildingEntity* made = nullptr;
    // The factory hands the building over through this callback, which must have run when the
    // switch ends, since made is dereferenced there.
    auto deliver = [&made](BuildingEntity& building) { made = &building; };
    EntityFactory& factory = EntityFactory::Instance();
    Transform* parent = &ZonePreviewScreen::Instance()->GetTransform();
    switch (record.BuildingType) {
        case BuildingType::HQ:
            factory.InstantiateHQ(record.EntityID, parent, deliver);
            break;
        case BuildingType::Neutral:
            factory.InstantiateNeutralTower(record.EntityID, parent, deliver);
            break;
        case BuildingType::Regular:
            factory.InstantiateRegularTower(record.EntityID, parent, true, nullptr, deliver);
            break;
    }
    return *made;
}

static void Place(BuildingEntity& building, const BuildingSavedData& record) {
    // The cast cuts towards zero: 4.9 becomes 4, and -4.9 becomes -4.
    GlobalizedTilePos pos(static_cast<int32_t>(record.NormalizedZonePos.x),
                          static_cast<int32_t>(record.NormalizedZonePos.y));
    building.SetRotation(record.RotationAngle);
    building.SetStats(record.LiveStats, record.ChildLiveStats);
    building.SetWeaponStats(record.WeaponStats, record.WeaponChildStats);
    building.ApplyVisualOffset();
    building.PlaceIt(*ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(pos), false, false);
    building.SetSellPrice(GameEffectValue(static_cast<float>(record.SellPrice)), record.SellCurrencyType);
    EntityManager::Instance()->AddEntity(building);
    if (record.BuildingType == BuildingType::HQ) Services::GameRoundService().SetHQ(building);
}

// Upgrades come when all buildings stand: some change those beside them.
Routine SavedBuildings::Load() {
    constexpr double SecondsInAFrame = 0.08;
    double pause = Time::Stopwatch();
    // Holds pointers into Save().Buildings across several frames, so no record may be removed
    // before the second loop is through.
    std::vector<std::pair<Ref<BuildingEntity>, const BuildingSavedData*>> all;
    for (auto& [id, record] : Save().Buildings) {
        BuildingEntity& building = Make(record);
        building.SetSaveDataID(id);
        Place(building, record);
        all.emplace_back(&building, &record);
        // Works on in the same frame until the time is used up. At 0.03 seconds a building, the
        // third reaches 0.09 and the next one waits for a new frame.
        if (Time::Stopwatch() - pause < SecondsInAFrame) continue;
        co_await NextFrame{};
        pause = Time::Stopwatch();
    }
    co_await FrameEnd();
    for (auto& [building, record] : all) {
        building->LoadUpgrades(record->PurchasedUpgrades);
        building->FullySet();
        if (auto* neutral = dynamic_cast<NeutralTowerEntity*>(building.Get()))
            neutral->CheckIfAnyAdjacentBuilding();
    }
    for (int frames = 0; frames < 2; frames++) co_await NextFrame{};  // what they can do from the start
}

void SavedBuildings::RestoreFigures() {
    HQEntity* hq = EntityManager::Instance()->GetHQEntity();
    // SavedRun::Mend empties a maximum that can't be right; the headquarters then keeps the health
    // it was built with.
    if (hq && Save().HqMaxHpData.Value() > 0) hq->OverrideHP(Save().HqHp, Save().HqMaxHpData);
    for (BuildingEntity* building : EntityManager::Instance()->Buildings()) {
        const BuildingSavedData* record = building->Record();
        if (!record) continue;
        for (size_t i = 0; i < building->weaponSlots.size() && i < record->Weapons.size(); i++) {
            Weapon& weapon = *building->weaponSlots[i]->weapon;
            // Slots and records are paired by index, as far as the shorter list goes. If the ids
            // differ, the weapon is left as it is.
            if (weapon.GetEntityType() == record->Weapons[i].EntityID)
                weapon.RestoreSavedData(record->Weapons[i]);
        }
    }
}

}  // namespace keepfront
