#include "game/meta/ProgressDataService.h"

#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/RemovedPaths.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/meta/WaveScoreSaveComponent.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "game/saved/CompanionSaveComponent.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

void ProgressSaveData::Clean() {
    MarkAsExpired = false;
    IsRoundBeginSent = false;
    DifficultyLevel = 1;
    RoundIndex = 0;
    HeroType.clear();
    Zones.clear();
    ZoneToPlace = {};
    NextNestZoneTypes.clear();
    EncodedSeed.clear();
    Currencies.clear();
    Buildings.clear();
    HqHp = 0;
    HqMaxHpData = {};
    HqTension = 0;
    Skills.clear();
    Blueprints.clear();
    ExpiredSkills.clear();
    ExpiredGameEffects.clear();
    CountedEvents.clear();
    OwnedExpertSkills.clear();
    CurrentHelpLevel = CurrentExpertScore = 0;
}

Routine ProgressDataService::Initialize(const Dependencies&) {
    progress = SaveSystem::GetComponent<ProgressSaveComponent>();
    companion = SaveSystem::GetComponent<CompanionSaveComponent>();
    // A new file waits to be written. It mustn't hold the half of a run that has just begun.
    if (progress->IsDirty()) progress->SetDirtyAsItIs();
    RunningGame::Get().isLoading = [this] { return IsLoading; };
    RunningGame::Get().save = [this] { Save(); };
    RunningGame::Get().expiredGameEffects = [this]() -> auto& {
        return ProgressSaveData().ExpiredGameEffects;
    };
    co_await NextFrame{};
}

ProgressSaveData& ProgressDataService::ProgressSaveData() const { return progress->SaveData(); }
CompanionSaveData& ProgressDataService::CompanionSaveData() const { return companion->SaveData(); }

void ProgressDataService::Save() {
    CommonSaveProcess();
    BaseSave();
}

void ProgressDataService::BaseSave() {
    if (ProgressSaveData().IsSaveAllowed) progress->SetDirtyAsItIs();  // while it waits, the run goes on
}

void ProgressDataService::Save(int32_t roundIndex) {
    ProgressSaveData().RoundIndex = roundIndex;
    ProgressSaveData().ZoneToPlace.ZoneId.clear();
    ProgressSaveData().HeroType = RunningGame::Get().hero();
    Save();
}

void ProgressDataService::MarkAsExpired(bool isExpired) {
    ProgressSaveData().MarkAsExpired = isExpired;
    Save();
}

// What waits to be written counts.
void ProgressDataService::Reload() {
    SaveSystem::TryLoadLocally<ProgressSaveComponent>();
    SaveSystem::TryLoadLocally<CompanionSaveComponent>();
    SaveSystem::TryLoadLocally<WaveScoreSaveComponent>();
}

int32_t ProgressDataService::GetNumberOfUpgrades() const {
    size_t upgrades = 0;
    for (auto& [id, building] : ProgressSaveData().Buildings) upgrades += building.PurchasedUpgrades.size();
    return static_cast<int32_t>(upgrades);
}

void ProgressDataService::DisableSeen() { progress->IsSeenDisabled = true; }
void ProgressDataService::EnableSeen() { progress->IsSeenDisabled = false; }
bool ProgressDataService::IsSeenDisabled() const { return progress->IsSeenDisabled; }

void ProgressDataService::WritePlayerPrefsBackup() { progress->SaveToStoredPreferences(); }
void ProgressDataService::DeletePlayerPrefsBackup() { ProgressSaveComponent::DeleteSpecificPrefs(); }

void ProgressDataService::CommonSaveProcess() {
    if (ProgressSaveData().HeroType.empty()) return;
    ProgressSaveData().EncodedSeed = RandomService::GetEncodedSeed();
    ProgressSaveData().RandomSeeds = RandomService::CurrentSeeds();
    ProgressSaveData().NextNestZoneTypes = RunningGame::Get().nextNestZones();
    ProgressSaveData().CountedEvents = Services::GameEffectsService().CountedEvents();
    for (auto& type : EnumItems<CurrencyType>())
        ProgressSaveData().Currencies[type.value] =
            Services::CurrenciesService().Get(CurrencySpace::Live, type.value);
    ProgressSaveData().Blueprints.clear();
    for (auto& [data, card] : Services::BlueprintsService().Blueprints())
        ProgressSaveData().Blueprints[data->name] = static_cast<float>(card->Count());
    SaveBuildings();
}

// Their records are written when they are placed.
void ProgressDataService::SaveBuildings() {
    const EntityManager& entities = *EntityManager::Instance();
    if (const HQEntity* hq = entities.GetHQEntity()) {
        ProgressSaveData().HqHp = hq->hp;
        ProgressSaveData().HqMaxHpData = hq->maxHp;
    }
    for (BuildingEntity* building : entities.Buildings()) {
        BuildingSavedData* record = building->Record();
        if (!record) continue;
        record->Weapons.clear();
        for (auto& slot : building->weaponSlots) record->Weapons.push_back(slot->weapon->GenerateSavedData());
    }
}

void ProgressDataService::Clean() {
    ProgressSaveData().Clean();
    CleanCompanion();
}

void ProgressDataService::SecurityCheck() {
    const auto& run = ProgressSaveData();
    if (CompanionSaveData().IsSecurityChecked(run.HeroType, run.EncodedSeed, run.RoundIndex)) return;
    CleanCompanion();
    SaveCompanion();
}

void ProgressDataService::CleanCompanion() {
    CompanionSaveData().Clean();
    ZoneManager::Instance()->ResetZonesPathsCached();
}

void ProgressDataService::SaveCompanion() {
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        AddRemovedPathsFromZone(CompanionSaveData(), *zone);
    }
    const auto& run = ProgressSaveData();
    CompanionSaveData().SetSecurityCheck(run.HeroType, run.EncodedSeed, run.RoundIndex);
    if (run.IsSaveAllowed) companion->SetDirty();
}

}  // namespace keepfront
