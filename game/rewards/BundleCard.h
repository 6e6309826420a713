#pragma once

#include "game/data/ids/BundleRewardType.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace keepfront {

class BlueprintData;
struct BundleItemData;
class SkillData;
enum class SkillType : int32_t;

// One reward on a card.
struct BundleCardItem {
    BundleRewardType rewardType = BundleRewardType::Supply;
    int32_t quantity = 0;                          // of a currency
    const BlueprintData* blueprintData = nullptr;  // of a blueprint
    const SkillData* skillData = nullptr;          // of a doctrine, a negative skill or a help

    // Draws the blueprint or the doctrine at once. There may be none left.
    static BundleCardItem Draw(const BundleItemData& item);
    bool IsEmpty() const;

    bool operator==(const BundleCardItem&) const = default;
};

// A card of a pack, and all that lies on it.
struct BundleCard {
    std::vector<BundleCardItem> items;

    // How much of this card is on the other one, too: 1 is everything.
    float CompareItems(const BundleCard& other) const;
    // Its doctrines may be offered again.
    void Withdraw() const;
};

struct BundleKit {
    std::vector<BundleCard> Cards;
    size_t GetCardItems() const { return Cards.empty() ? 0 : Cards.front().items.size(); }
};

// The kind of skill that a reward is, if it is one.
std::optional<SkillType> SkillTypeOf(BundleRewardType type);

}  // namespace keepfront
