/*
 * Brings the run in progress into its save and back. A full save first collects what other
 * services hold, such as seeds, currencies, blueprints and weapons, and then marks the run, the
 * wave scores, the achievements and the unlockables together. What is marked is a picture of that
 * moment, so the run can change before the disk gets it. Reload goes the other way and returns to
 * the last save. The companion has its own path: it is stamped with hero, seed and round and
 * thrown away when these don't match.
 */
#include "game/meta/ProgressDataService.h"

#include "engine/core/Log.h"
#include "framework/save/SaveSystem.h"
#include "framework/services/ServiceHub.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/RemovedPaths.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/meta/WaveScoreSaveComponent.h"
#include "game/meta/achievements/AchievementProgressSaveComponent.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "game/saved/CompanionSaveComponent.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

// Sets the fields of the run back to their start. A field not named here outlives the run, so a
// new one that belongs to the run must be added.
void ProgressSaveData::Clean() {
    MarkAsExpired = false;
    IsRoundBeginSent = false;
    DifficultyLevel = 1;
    RoundIndex = 0;
    // Round 0 is a real round, so -1 is the value that no round has.
    FoughtRound = -1;
    IsVictoryDue = false;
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
    SentSwarms.clear();
    OwnedExpertSkills.clear();
    CurrentHelpLevel = CurrentExpertScore = 0;
    ViewHeading.reset();
}

Routine ProgressDataService::Initialize(const Dependencies&) {
    progress = SaveSystem::GetComponent<ProgressSaveComponent>();
    companion = SaveSystem::GetComponent<CompanionSaveComponent>();
    // A new file waits to be written. It mustn't hold the half of a run that has just begun.
    if (progress->IsDirty()) BaseSave();
    // RunningGame asks through these functions each time, so it sees the current state and not a
    // copy. They hold this service's address, which must stay valid as long as they are called.
    RunningGame::Get().isLoading = [this] { return IsLoading; };
    RunningGame::Get().expiredGameEffects = [this]() -> auto& {
        return ProgressSaveData().ExpiredGameEffects;
    };
    co_await NextFrame{};
}

void RunOrders::Save() {
    // Without the service the order to save has no effect.
    if (auto* saves = ServiceHub::FindService<ProgressDataService>()) saves->Save();
}

ProgressSaveData& ProgressDataService::ProgressSaveData() const { return progress->SaveData(); }
CompanionSaveData& ProgressDataService::CompanionSaveData() const { return companion->SaveData(); }

void ProgressDataService::Save() {
    CommonSaveProcess();
    BaseSave();
}

template <class T>
static void Detach(std::shared_ptr<T>& shared) {
    // The holder gets a copy of its own; others who share the old object keep it. Null stays null.
    if (shared) shared = std::make_shared<T>(*shared);
}

// The statistics of living buildings count on: the file gets those of this moment.
static void SaveAsItIs(ProgressSaveComponent& progress) {
    // Copying the map copies only the pointers to the statistics. Without Detach, the copy would
    // go on counting with the living buildings: 10 at the time of the save could be 12 when it is
    // written.
    auto saved = progress.SaveData().Buildings;
    for (auto& [id, building] : saved) {
        Detach(building.LiveStats);
        Detach(building.ChildLiveStats);
        for (auto& stats : building.WeaponStats) Detach(stats);
        for (auto& stats : building.WeaponChildStats) Detach(stats);
    }
    // The detached copy stands in the save just while it is marked, and the second swap puts the
    // living records back. Marking must stay between the two, and without the second swap the
    // buildings would count into objects that the save no longer holds.
    std::swap(progress.SaveData().Buildings, saved);
    progress.SetDirtyAsItIs();
    std::swap(progress.SaveData().Buildings, saved);
}

void ProgressDataService::SetDirty() { SaveAsItIs(*progress); }

// All that a run brings is saved at one moment: while it waits to be written, the run goes on.
void ProgressDataService::BaseSave() {
    // Stops all four parts at once. CommonSaveProcess has by then updated the data in memory all
    // the same.
    if (!ProgressSaveData().IsSaveAllowed) return;
    SetDirty();
    SaveSystem::GetComponent<WaveScoreSaveComponent>()->SetDirtyAsItIs();
    SaveSystem::GetComponent<AchievementProgressSaveComponent>()->SetDirtyAsItIs();
    Services::UnlockablesService().KeepProgress();
}

void ProgressDataService::Save(int32_t roundIndex) {
    ProgressSaveData().RoundIndex = roundIndex;
    // Only the id goes; the rest of ZoneToPlace keeps its values.
    ProgressSaveData().ZoneToPlace.ZoneId.clear();
    // Must come before Save, because CommonSaveProcess does nothing while the hero is empty.
    ProgressSaveData().HeroType = RunningGame::Get().hero();
    Save();
}

void ProgressDataService::MarkAsExpired(bool isExpired) {
    ProgressSaveData().MarkAsExpired = isExpired;
    Save();
}

// What the disk refuses goes on waiting, as it is.
template <class T>
static void TakeBack() {
    SaveSystem::TryLoadLocally<T>();
    T* component = SaveSystem::GetComponent<T>();
    if (component->IsDirty()) component->SetDirtyAsItIs();
}

// What waits to be written counts. The run goes back to its last save, but nobody forgets whom he has met
// since.
void ProgressDataService::Reload() {
    // Copied before loading, which replaces the data. The type is written with its namespace
    // because the method of the same name hides it here.
    keepfront::ProgressSaveData left = ProgressSaveData();
    TakeBack<ProgressSaveComponent>();
    // Remember stands first so that it runs in any case; the check for dirty only matters if it
    // reports nothing new. SetDirty then marks the run once more, this time with detached
    // statistics.
    if (progress->Remember(left) || progress->IsDirty()) SetDirty();
    TakeBack<CompanionSaveComponent>();
    TakeBack<WaveScoreSaveComponent>();
    TakeBack<AchievementProgressSaveComponent>();
    Services::UnlockablesService().TakeBackProgress();
}

int32_t ProgressDataService::GetNumberOfUpgrades() const {
    size_t upgrades = 0;
    // Counts upgrades and not buildings: three buildings with 2, 0 and 3 make 5.
    for (auto& [id, building] : ProgressSaveData().Buildings) upgrades += building.PurchasedUpgrades.size();
    return static_cast<int32_t>(upgrades);
}

void ProgressDataService::DisableSeen() { progress->IsSeenDisabled = true; }
void ProgressDataService::EnableSeen() { progress->IsSeenDisabled = false; }
bool ProgressDataService::IsSeenDisabled() const { return progress->IsSeenDisabled; }

void ProgressDataService::WritePlayerPrefsBackup() { progress->SaveToStoredPreferences(); }
void ProgressDataService::DeletePlayerPrefsBackup() { ProgressSaveComponent::DeleteSpecificPrefs(); }

// Tells whoever reads the log of a game that broke off how far it came.
template <class Step>
static void SaveStep(const char* name, Step step) {
    // If the log has "Currency starts" but no "Currency ends", the game broke off in that step.
    Log::Info("[CommonSaveProcess] {} starts", name);
    step();
    Log::Info("[CommonSaveProcess] {} ends", name);
}

// Gathers into the save what the run keeps in other services. It only changes memory; BaseSave
// does the marking.
void ProgressDataService::CommonSaveProcess() {
    keepfront::ProgressSaveData& run = ProgressSaveData();
    // Without a hero there is no run to collect, and the save keeps what it has.
    if (run.HeroType.empty()) return;
    run.NextNestZoneTypes = RunningGame::Get().nextNestZones();
    run.CountedEvents = Services::GameEffectsService().CountedEvents();
    SaveStep("Random", [&] {
        run.EncodedSeed = RandomService::GetEncodedSeed();
        run.RandomSeeds = RandomService::CurrentSeeds();
    });
    // Each type is overwritten, so the map needs no clearing first.
    SaveStep("Currency", [&] {
        for (auto& type : EnumItems<CurrencyType>())
            run.Currencies[type.value] = Services::CurrenciesService().Get(CurrencySpace::Live, type.value);
    });
    SaveStep("Blueprint", [&] {
        // Cleared first, or a blueprint that the player no longer has would stay in the save.
        run.Blueprints.clear();
        for (auto& [data, card] : Services::BlueprintsService().Blueprints())
            run.Blueprints[data->name] = static_cast<float>(card->Count());
    });
    SaveStep("HQ - Building", [&] { SaveBuildings(); });
}

// Their records are written when they are placed.
void ProgressDataService::SaveBuildings() {
    const EntityManager& entities = *EntityManager::Instance();
    // Without a headquarters on the board the last saved health stays.
    if (const HQEntity* hq = entities.GetHQEntity()) {
        ProgressSaveData().HqHp = hq->hp;
        ProgressSaveData().HqMaxHpData = hq->maxHp;
    }
    for (BuildingEntity* building : entities.Buildings()) {
        BuildingSavedData* record = building->Record();
        // A building without a record is left out of the save.
        if (!record) continue;
        // Grows the list where needed but never shrinks it. With 2 slots and 3 saved weapons,
        // entries 0 and 1 are written anew and entry 2 stays.
        record->Weapons.resize(std::max(building->weaponSlots.size(), record->Weapons.size()));
        for (size_t i = 0; i < building->weaponSlots.size(); i++)
            record->Weapons[i] = building->weaponSlots[i]->weapon->GenerateSavedData();
    }
}

// Clears the run and its companion together, so that no removed paths pass to the next run. It
// doesn't mark the run's file; that is up to the caller.
void ProgressDataService::Clean() {
    ProgressSaveData().Clean();
    CleanCompanion();
}

// A match of hero, seed and round leaves the companion as it is. Otherwise it is emptied and saved
// at once under the current three.
void ProgressDataService::SecurityCheck() {
    const auto& run = ProgressSaveData();
    if (CompanionSaveData().IsSecurityChecked(run.HeroType, run.EncodedSeed, run.RoundIndex)) return;
    CleanCompanion();
    SaveCompanion();
}

void ProgressDataService::CleanCompanion() {
    CompanionSaveData().Clean();
    // The zones' cached paths are reset along with the record, since SaveCompanion fills the
    // record from the zones again.
    ZoneManager::Instance()->ResetZonesPathsCached();
}

void ProgressDataService::SaveCompanion() {
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        AddRemovedPathsFromZone(CompanionSaveData(), *zone);
    }
    const auto& run = ProgressSaveData();
    // The stamp must be made from the same values that SecurityCheck compares, and RoundIndex must
    // be up to date by now.
    CompanionSaveData().SetSecurityCheck(run.HeroType, run.EncodedSeed, run.RoundIndex);
    // While saving isn't allowed, the companion is current in memory but isn't marked for writing.
    if (run.IsSaveAllowed) companion->SetDirtyAsItIs();
}

}  // namespace keepfront
