/*
 * Derives text keys and a sprite from the run's name, and reports too few starting amounts.
 */
#include "game/data/settings/RunData.h"

namespace keepfront {

void RunData::Complete(const JsonReader& entry) {
    titleLocString.SetDefault("Runs." + name + ".title");
    // The tutorial and difficulty 0 get no unlock text here.
    if (difficultyValue > 0) unlockConditionLocString.SetDefault("Runs." + name + ".unlock");
    if (sprite.empty()) sprite = name;
    if (recurringTransactions.size() < 3) entry.Mistake("recurringTransactions lack the starting amounts");
}

}  // namespace keepfront
