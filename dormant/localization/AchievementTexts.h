#pragma once

#include "dormant/localization/ContextTriggersLocalizationData.h"
#include "dormant/localization/LocalizedText.h"
#include "game/data/player/AchievementData.h"

namespace keepfront {

// Tells an achievement by its conditions, where nobody has written a text for it.
class AchievementTexts {
public:
    explicit AchievementTexts(const ContextTriggersLocalizationData& texts) : texts(texts) {}

    std::string GetAchievementText(const AchievementData& data, int32_t targetId) const {
        return texts.GetString(data.triggers, data.multiConditionOption, targetId);
    }
    std::string GetAchievementTextSpecificCondition(const AchievementData& data, size_t conditionIndex,
                                                    int32_t targetId) const {
        return texts.GetStringOnSpecificCondition(data.triggers, conditionIndex, targetId);
    }
    // The same, on a text that follows the language.
    void SetTextFromAchievement(LocalizedText& localizedText, const AchievementData& data,
                                int32_t targetId) const {
        localizedText.SetProcessTextMethodCallback(
            [*this, &data, targetId] { return GetAchievementText(data, targetId); });
    }

private:
    const ContextTriggersLocalizationData& texts;
};

}  // namespace keepfront
