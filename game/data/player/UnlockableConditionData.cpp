/*
 * Gives conditions their ids and the keys of their descriptions.
 */
#include "game/data/player/UnlockableConditionData.h"

namespace keepfront {

void UnlockableConditionData::Name(std::vector<UnlockableConditionData>& conditions,
                                   const std::string& owner) {
    for (size_t i = 0; i < conditions.size(); i++) {
        // The number is the place in the list, from 1: the second of D1_05 is D1_05_2. Moving it
        // changes the id under which saves keep its progress.
        if (conditions[i].uniqueID.empty()) conditions[i].uniqueID = fmt::format("{}_{}", owner, i + 1);
        conditions[i].conditionDescriptionLocString.SetDefault("Unlocks." + conditions[i].uniqueID);
    }
}

}  // namespace keepfront
