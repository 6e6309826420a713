#pragma once

#include "engine/core/Texts.h"
#include "framework/data/ManagedSubData.h"
#include "game/data/ContentRef.h"
#include "game/data/ids/BundleRewardType.h"

#include <vector>

namespace keepfront {

class SkillData;

struct BundleItemData {
    BundleRewardType rewardType = BundleRewardType::Supply;
    float rarityWeight = 0;  // how often it is drawn, beside the others
    int32_t quantity = 0;    // of a currency
    FIELDS(rewardType, rarityWeight, quantity)
};

// A row of the table. When it is drawn, one of its own items is drawn in its place, if it has any.
struct BundleContainerItemData : BundleItemData {
    std::vector<BundleItemData> subItems;
    FIELDS_OF(BundleItemData, subItems)
};

// How a pack of reward cards is made up.
class BundleData : public ManagedSubData {
public:
    int32_t nbCardDisplay = 0;  // cards in the pack,
    int32_t nbItemPerCard = 0;  // and rewards on each
    std::vector<BundleContainerItemData> items;
    LocalizedString bundleSubtitle;
    // Not on offer when the player takes the whole pack.
    std::vector<ContentRef<SkillData>> excludeDoctrinesForGrabAllFeature;
    FIELDS(nbCardDisplay, nbItemPerCard, items, bundleSubtitle, excludeDoctrinesForGrabAllFeature)

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
