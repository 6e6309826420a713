/*
 * Turns one row of a pack's table into an item, and compares or withdraws whole cards. Draw copies
 * type and quantity, then asks the blueprint or skill service for the content itself. That can
 * fail, so callers test IsEmpty before they keep the item.
 */
#include "game/rewards/BundleCard.h"

#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/player/BundleData.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

std::optional<SkillType> SkillTypeOf(BundleRewardType type) {
    switch (type) {
        case BundleRewardType::Doctrine:
            return SkillType::Regular;
        case BundleRewardType::NegativeSkill:
            return SkillType::Negative;
        case BundleRewardType::HelpSkill:
            return SkillType::Help;
        default:
            return {};
    }
}

BundleCardItem BundleCardItem::Draw(const BundleItemData& item) {
    BundleCardItem drawn{.rewardType = item.rewardType, .quantity = item.quantity};
    if (item.rewardType == BundleRewardType::Blueprint) {
        drawn.blueprintData = BlueprintsService::GetRandomBlueprintData();
    } else if (auto type = SkillTypeOf(item.rewardType)) {
        // Only this one kind of skill is asked for, so a row for a help never yields a doctrine in
        // its place.
        drawn.skillData = Services::SkillService().GetRandomDoctrineData(*type);
        if (drawn.skillData &&
            ProgressSaveComponent::See(&ProgressSaveData::SeenSkills, drawn.skillData->name))
            MessageRelay::Dispatch(GameplayUnlockEvent::OnSeeDoctrine);
    }
    return drawn;
}

bool BundleCardItem::IsEmpty() const {
    // Money needs no content, so it is never empty, even with a quantity of 0.
    bool needsContent = rewardType == BundleRewardType::Blueprint || SkillTypeOf(rewardType);
    return needsContent && !blueprintData && !skillData;
}

float BundleCard::CompareItems(const BundleCard& other) const {
    auto same =
        std::ranges::count_if(items, [&](auto& item) { return std::ranges::count(other.items, item) > 0; });
    // Dividing by the fuller card keeps a card from equalling one that merely contains it: two
    // shared items of three give 0.67, not 1.
    return static_cast<float>(same) / static_cast<float>(std::max(items.size(), other.items.size()));
}

void BundleCard::Withdraw() const {
    for (const BundleCardItem& item : items) Services::SkillService().RemoveProposedDoctrine(item.skillData);
}

}  // namespace keepfront
