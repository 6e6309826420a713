/*
 * Writes trigger conditions out as sentences. Find looks up the text for a condition's type and
 * target, and Fill puts the condition's values into its placeholders. GetString joins the
 * sentences of a list of conditions, while GetStringOnSpecificCondition gives a single one. A
 * condition without a text is passed over.
 */
#include "dormant/localization/ContextTriggersLocalizationData.h"

namespace keepfront {

static void Replace(std::string& text, const std::string& placeholder, const std::string& with) {
    // Goes on behind the inserted text, so a replacement that contains the placeholder itself
    // can't loop forever.
    for (size_t at = 0; (at = text.find(placeholder, at)) != text.npos; at += with.size())
        text.replace(at, placeholder.size(), with);
}

// The last one that fits.
const ContextTriggerText* ContextTriggersLocalizationData::Find(const ContextTriggerData& trigger,
                                                                int32_t targetId) const {
    const ContextTriggerText* found = nullptr;
    for (const ContextTriggerText& text : contextTriggerText) {
        if (text.trigger == trigger.TypeName() && text.targetId == targetId) found = &text;
    }
    return found;
}

std::string ContextTriggersLocalizationData::Fill(const ContextTriggerText& text,
                                                  const std::vector<int32_t>& values) {
    std::string sentence = text.locId.Text();
    if (!values.empty()) Replace(sentence, "{0}", std::to_string(values[0]));
    // Values 5 and 2 turn {0} into 5 and {1} into the third word of the first list.
    for (size_t i = 1; i < values.size() && i <= text.subAssociations.size(); i++) {
        const auto& words = text.subAssociations[i - 1].locIds;
        // A negative value becomes a huge one here and fails the test below, which leaves the
        // placeholder in the sentence.
        auto value = static_cast<size_t>(values[i]);
        if (value < words.size()) Replace(sentence, "{" + std::to_string(i) + "}", words[value].Text());
    }
    return sentence;
}

std::string ContextTriggersLocalizationData::GetString(const Triggers& unlockConditions,
                                                       MultiConditionsOption option, int32_t targetId) const {
    const auto& separators =
        option == MultiConditionsOption::Permutative ? separatorsPermutative : separatorsAggregative;
    std::string result;
    for (size_t i = 0; i < unlockConditions.size(); i++) {
        const ContextTriggerText* text = Find(*unlockConditions[i], targetId);
        if (!text) continue;
        // Just the first separator is used. It has to exist once a later condition has a text,
        // since at throws on an empty list.
        if (i > 0) result += separators.at(0).Text();
        result += Fill(*text, unlockConditions[i]->Values);
    }
    return result;
}

std::string ContextTriggersLocalizationData::GetStringOnSpecificCondition(const Triggers& unlockConditions,
                                                                          size_t conditionId,
                                                                          int32_t targetId) const {
    if (conditionId >= unlockConditions.size()) return {};
    const ContextTriggerData& condition = *unlockConditions[conditionId];
    const ContextTriggerText* text = Find(condition, targetId);
    return text ? Fill(*text, condition.Values) : std::string();
}

}  // namespace keepfront
