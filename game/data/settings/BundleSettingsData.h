#pragma once

#include "engine/core/Ordered.h"
#include "framework/data/ManagedDataRoot.h"
#include "game/data/ids/BundleRewardType.h"

namespace keepfront {

// The layout of a reward card, by the number of its items.
ENUM(BundlePackType, PackOfTwo, PackOfThree, PackOfFour)

// The templates from which reward cards are made.
class BundleSettingsData : public ManagedData<BundleSettingsData> {
public:
    std::string cardTemplate;
    OrderedMap<BundleRewardType, std::string> cardItemTemplates;  // those that look like no other item
    OrderedMap<BundlePackType, std::string> packsTemplate;
    std::string standardCardItemTemplate;
    std::string narrowCardItemTemplate;  // of an item where there is less room on both sides,
    std::string lowCardItemTemplate;     // and where there is less above and below
    bool useNewSetup = false;            // cards come from `packsTemplate`
    FIELDS(cardTemplate, cardItemTemplates, packsTemplate, standardCardItemTemplate, narrowCardItemTemplate,
           lowCardItemTemplate, useNewSetup)

    const std::string& GetCardItemTemplate(BundleRewardType type) const { return cardItemTemplates.At(type); }
    const std::string& GetBundlePack(BundlePackType type) const { return packsTemplate.At(type); }
};

}  // namespace keepfront
