#pragma once

#include "engine/core/Event.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/services/IService.h"
#include "game/data/signals/GameplayUnlockCondition.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/meta/unlockables/FeatureUnlockViewData.h"

#include <vector>

namespace keepfront {

class BuildingData;
class HeroData;
class SkillData;
class UnlockablesSaveComponent;
struct UnlockableConditionData;
struct UnlockableEntitySaveData;

ENUM(DoctrineType, Tier1 = 1, Tier2, Tier3, Building, Expert)

// What the player has earned in all his runs: heroes, doctrines, buildings, difficulties. An unlock counts
// from the moment he has been told of it. What has no conditions is open to everybody.
class UnlockablesService final : public IService, public IMessageObserver {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    // While it is disabled, nothing that the player does counts.
    void Enable();
    void Disable();
    bool IsServiceDisabled() const { return isDisabled; }

    void SaveData();
    // All goes with the run: what it has brought is kept when it is saved, and goes back when the player
    // leaves it before that. What he was told since then he is told again.
    void KeepProgress();
    void TakeBackProgress();
    void KeepHero(const std::string& key);  // he has met him, and no run is another one for that
    void MarkAsRead(const std::string& key);
    void WritePlayerPrefsBackup();
    void DeletePlayerPrefsBackup();

    // -- runs ----------------------------------------------------------------------------

    int32_t MaxDifficultyUnlocked() const;
    bool IsEndlessModeUnlocked() const;
    int32_t VictoryCount() const;
    void UnlockDifficultyLevel(int32_t level);
    void UnlockEndlessMode();
    void UpdateVictoryCount(int32_t increment);
    // Before a new run: what must be done within one run begins anew.
    void ResetByExpeditionConditionsProgress();

    // -- what is open --------------------------------------------------------------------

    bool IsHeroUnlocked(const std::string& key) const { return IsOpen(key); }
    bool IsSkillUnlocked(const std::string& key) const { return IsOpen(key); }
    bool IsBuildingUnlocked(const std::string& key) const { return IsOpen(key); }
    bool IsBuildingAdvanceUpgradeUnlocked(const std::string& building) const;
    bool IsSkillUnlockable(const std::string& key) const { return Find(key); }
    bool IsBuildingUnlockable(const std::string& key) const { return Find(key); }
    bool IsBuildingAdvanceUpgradeUnlockable(const std::string& building) const;
    bool IsBuildingUnlockedWithNoneUnlockEvent(const std::string& building) const;
    // How far the player has come with a condition; false when nothing is saved of it.
    bool GetConditionCurrentSavedValue(const std::string& key, const UnlockableConditionData& condition,
                                       float& value) const;

    // -- the codex: an empty faction stands for all ----------------------------------------

    int32_t GetCountHeroUnlocked(const std::string& faction) const;
    int32_t GetCountHeroForFaction(const std::string& faction) const;
    int32_t GetMaxFoesInCodex(bool finalWaves) const;
    int32_t GetUnlockedFoesInCodex(bool finalWaves) const;
    int32_t GetMaxDoctrinesForType(DoctrineType type) const;
    int32_t GetKnownDoctrinesForType(DoctrineType type) const;
    int32_t GetTotalWeaponCount() const;
    int32_t GetKnownWeaponCount() const;
    int32_t GetTotalBuildingCount(bool neutral) const;
    int32_t GetKnownBuildingCount() const;
    int32_t GetKnownNeutralBuildingCount() const;
    int32_t GetTotalCodexCount() const;  // all of these but the heroes
    int32_t GetKnownCodexCount() const;

    // -- telling the player ----------------------------------------------------------------

    // Whoever shows the news opens a window with them.
    Event<const std::vector<FeatureUnlockViewData>&> OnDisplayFeatures;
    void DisplayUnlockedFeatures(bool includeHeroes);
    void CleanUnshownedUnlockedFeatures();  // he has them without being told
    bool HasUnlockedItems() const { return !pendingUnlocks.empty() && !isDisabled; }
    void CheckUnlockedFeatures(GameplayUnlockEvent event, GameplayUnlockCondition condition);
    // False when it isn't open yet, or was shown before.
    bool MarkAsDisplayed(const std::string& key);

private:
    UnlockablesSaveComponent* component = nullptr;
    std::vector<FeatureUnlockViewData> pendingUnlocks;
    bool isDisabled = false;

    const UnlockableEntitySaveData* Find(const std::string& key) const;
    bool IsOpen(const std::string& key) const;
    void KeepWhatIsOpen();
    void VerifyLockedFeatureData(const std::string& key,
                                 const std::vector<UnlockableConditionData>& conditions);
    void DetectUnlocks(bool includeHeroes);
    void CleanAndMarkAsDisplayed();
    static UnlockType GetUnlockType(const std::string& key);
};

}  // namespace keepfront
