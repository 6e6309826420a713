/*
 * Keeps the choice between the general rules and those of the current run, and answers questions
 * over all runs and languages.
 */
#include "game/data/settings/GlobalSettingsData.h"

namespace keepfront {

// A run's list replaces the general one whole; the two are not merged. With no run, or an empty
// list, the general one holds.
const std::vector<ThreatLevelData>& GlobalSettingsData::ThreatLevels() const {
    return runData && !runData->threatLevels.empty() ? runData->threatLevels : generalSettings.threatLevels;
}
const std::vector<ExtraThreatData>& GlobalSettingsData::ExtraThreats() const {
    return runData && !runData->extraThreats.empty() ? runData->extraThreats : generalSettings.extraThreats;
}

// Levels are one above difficultyValue, so level 0 finds the tutorial's -1. difficultyLevel is
// left alone; SetRunDifficulty sets it.
void GlobalSettingsData::SetRunData(int32_t level) {
    auto found = std::ranges::find_if(runDatas, [&](auto* run) { return run->difficultyValue + 1 == level; });
    runData = found == runDatas.end() ? nullptr : *found;
}

// Gives 0 when there are no runs.
int32_t GlobalSettingsData::GetHigherRegularWaveCount() const {
    int32_t highest = 0;
    for (const RunData* run : runDatas) highest = std::max(highest, run->regularWaveCount);
    return highest;
}

// A code that is listed but set to false is refused just like one that is not listed.
bool GlobalSettingsData::IsLanguageSupported(const std::string& code) const {
    const bool* supported = supportedLanguages.Find(code);
    return supported && *supported;
}

void GlobalSettingsData::PopulateLanguagesInLocalization() {
    for (const std::string& code : Texts::Languages()) supportedLanguages.Add(code, false);
}

}  // namespace keepfront
