#pragma once

#include "game/data/effects/IGameEffectParent.h"
#include "game/rewards/BundleDataRoot.h"

namespace keepfront {

// An extra pack that the player may choose from, and what it comes from.
struct SpecialRewardData {
    std::string title, description, icon, code;
    Gradient gradient;
    SpecialRewardStaticData* staticData = nullptr;

    SpecialRewardData(SpecialRewardStaticData& staticData, const IGameEffectParent* parent)
        : staticData(&staticData) {
        if (!parent) return;
        title = parent->GetGameEffectParentTitle();
        description = parent->GetGameEffectParentDescription();
        icon = parent->GetGameEffectParentIcon();
        code = parent->GetGameEffectParentCode();
        gradient = parent->GetGameEffectParentGradient();
    }
};

}  // namespace keepfront
