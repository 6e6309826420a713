#pragma once

#include "engine/core/Texts.h"
#include "framework/data/ManagedDataRoot.h"
#include "framework/triggers/ContextTriggerData.h"

namespace keepfront {

// The texts for the placeholder behind the first: the condition's value chooses one.
struct ContextTriggerTextAssociation {
    std::vector<LocalizedString> locIds;
    FIELDS(locIds)
};

// A sentence for one class of conditions, with "{0}" for their first value.
struct ContextTriggerText {
    std::string trigger;  // the class
    LocalizedString locId;
    int32_t targetId = 0;  // which of several sentences it is
    std::vector<ContextTriggerTextAssociation> subAssociations;
    FIELDS(trigger, locId, targetId, subAssociations)
};

// Tells conditions in words.
class ContextTriggersLocalizationData : public ManagedData<ContextTriggersLocalizationData> {
public:
    using Triggers = std::vector<std::unique_ptr<ContextTriggerData>>;

    std::vector<LocalizedString> separatorsPermutative, separatorsAggregative;  // the first counts
    std::vector<ContextTriggerText> contextTriggerText;
    FIELDS(separatorsPermutative, separatorsAggregative, contextTriggerText)

    // All of them in one text. Those for which there is no sentence are left out.
    std::string GetString(const Triggers& unlockConditions, MultiConditionsOption option,
                          int32_t targetId) const;
    std::string GetStringOnSpecificCondition(const Triggers& unlockConditions, size_t conditionId,
                                             int32_t targetId) const;

private:
    const ContextTriggerText* Find(const ContextTriggerData& trigger, int32_t targetId) const;
    static std::string Fill(const ContextTriggerText& text, const std::vector<int32_t>& values);
};

}  // namespace keepfront
