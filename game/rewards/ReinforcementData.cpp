#include "engine/core/ProcessState.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/player/SkillData.h"
#include "game/rewards/BundleDataRoot.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

static ProcessState<std::unique_ptr<ReinforcementData>> instance;

ReinforcementData& ReinforcementData::Instance() {
    if (!*instance)
        *instance = std::make_unique<ReinforcementData>(Database::Get<BundleData>("Reinforcement"));
    return **instance;
}

GameEffectTypes ReinforcementData::GetSupportedGameEffectTypes() const {
    return BundleDataRoot::GetSupportedGameEffectTypes() |
           GameEffectTypes{GameEffectType::ReinforcementBlueprintItemBonus,
                           GameEffectType::ReinforcementCardCountBonus,
                           GameEffectType::ReinforcementItemRarityWeight,
                           GameEffectType::ReinforcementItemPerCardModifier};
}

template <class Change>
void ReinforcementData::ChangeRarityWeights(const GameEffect& effect, Change change) {
    for (size_t i = 0; i < data.items.size(); i++) {
        GameEffectValue& weight = Local().rarityWeights[i];
        for (const BundleEffectData& wanted : effect.data->reinforcementItemsRarityWeightEffects) {
            if (wanted.rewardType == data.items[i].rewardType) weight = change(weight);
        }
    }
}

void ReinforcementData::OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) {
    LocalValues& local = Local();
    switch (effect.data->gameEffectType) {
        case GameEffectType::ReinforcementCardCountBonus:
            local.nbCardDisplay = effect.GetIntValue(local.nbCardDisplay);
            return Signal<GameplayEvent::OnReinforcementOptionsChange>::Send(local.nbCardDisplay);
        case GameEffectType::ReinforcementBlueprintItemBonus:
            local.nbBlueprintRewardPerItem = effect.GetIntValue(local.nbBlueprintRewardPerItem);
            return;
        case GameEffectType::ReinforcementItemPerCardModifier:
            local.itemPerCard = effect.GetIntValue(local.itemPerCard);
            return;
        case GameEffectType::ReinforcementItemRarityWeight:
            return ChangeRarityWeights(effect, [&](auto& weight) { return effect.GetValue(weight); });
        default:
            BundleDataRoot::OnGameEffectApply(effect, involvedEntity);
    }
}

void ReinforcementData::OnGameEffectRevert(GameEffect& effect, int32_t entityId) {
    LocalValues& local = Local();
    switch (effect.data->gameEffectType) {
        case GameEffectType::ReinforcementCardCountBonus:
            local.nbCardDisplay = effect.RevertIntValue(local.nbCardDisplay);
            return;
        case GameEffectType::ReinforcementBlueprintItemBonus:
            return;  // the cards of this pack are still to be given
        case GameEffectType::ReinforcementItemPerCardModifier:
            local.itemPerCard = effect.RevertIntValue(local.itemPerCard);
            return;
        case GameEffectType::ReinforcementItemRarityWeight:
            return ChangeRarityWeights(effect, [&](auto& weight) { return effect.RevertValue(weight); });
        default:
            BundleDataRoot::OnGameEffectRevert(effect, entityId);
    }
}

void ReinforcementData::ValidateCards(std::vector<BundleCard>& cards) {
    auto isExcluded = [this](const BundleCardItem& item) {
        return item.rewardType == BundleRewardType::NegativeSkill ||
               (item.rewardType == BundleRewardType::Doctrine &&
                std::ranges::count(data.excludeDoctrinesForGrabAllFeature, item.skillData->name) > 0);
    };
    if (isExcludeDoctrinesForGrabAllFeature) {
        std::erase_if(cards, [&](const BundleCard& card) {
            bool goes = std::ranges::any_of(card.items, isExcluded);
            if (goes) card.Withdraw();
            return goes;
        });
    }
    RemoveDuplicates(cards);
}

}  // namespace keepfront
