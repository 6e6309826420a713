#pragma once

#include "engine/core/Ordered.h"
#include "framework/data/ManagedDataRoot.h"
#include "game/data/settings/BlueprintSettingsData.h"
#include "game/data/settings/DoctrineSettingsData.h"
#include "game/data/settings/EntitiesSettingsData.h"
#include "game/data/settings/GeneralSettingsData.h"
#include "game/data/settings/RunData.h"

namespace keepfront {

class HeroData;

struct HeroesSettingsData {
    std::vector<ContentRef<HeroData>> heroesOrder;  // as they are shown and drawn
    FIELDS(heroesOrder)
};

// The rules of the game in numbers, and the run that is being played.
class GlobalSettingsData : public ManagedData<GlobalSettingsData> {
public:
    GeneralSettingsData generalSettings;
    EntitiesSettingsData entitiesSettings;
    HeroesSettingsData heroesSettings;
    BlueprintSettingsData blueprintSettings;
    DoctrineSettingsData doctrineSettings;
    OrderedMap<std::string, bool> supportedLanguages;  // by code
    FIELDS(generalSettings, entitiesSettings, heroesSettings, blueprintSettings, doctrineSettings,
           supportedLanguages)

    std::vector<const RunData*> runDatas;
    const RunData* runData = nullptr;  // nothing until one is chosen
    int32_t difficultyLevel = 0;       // 0 is the tutorial

    static GlobalSettingsData& Instance() { return Database::Settings<GlobalSettingsData>(); }

    // The current run's own, when it has any.
    const std::vector<ThreatLevelData>& ThreatLevels() const;
    const std::vector<ExtraThreatData>& ExtraThreats() const;

    void SetRunData(const RunData* run) { runData = run; }
    void SetRunData(int32_t level);  // nothing when no run has this level
    void SetRunDifficulty(int32_t level) { difficultyLevel = level; }
    bool IsFTUE() const { return difficultyLevel == 0; }

    int32_t GetHigherRegularWaveCount() const;
    bool IsLanguageSupported(const std::string& code) const;
    void PopulateLanguagesInLocalization();  // lists those with texts that nobody has decided on
};

}  // namespace keepfront
