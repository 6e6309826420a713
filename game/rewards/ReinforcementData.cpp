/*
 * Adapts the general pack to the one that follows a wave. It handles further game effects on
 * counts and row weights, and steps into the draw at both hooks. Before the items are dealt, some
 * are swapped for blueprints that answer announced foes. Afterwards, cards with unwelcome skills
 * go if the pack is taken whole, and then the duplicates.
 */
#include "engine/core/ProcessState.h"
#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/RunningGame.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/BundleDataRoot.h"
#include "game/rewards/SkillService.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

static ProcessState<std::unique_ptr<ReinforcementData>> instance;

ReinforcementData& ReinforcementData::Instance() {
    if (!*instance)
        *instance = std::make_unique<ReinforcementData>(Database::Get<BundleData>("Reinforcement"));
    return **instance;
}

GameEffectTypes ReinforcementData::GetSupportedGameEffectTypes() const {
    // Each type listed here needs its case in both Apply and Revert below. What has none falls
    // through to the base class, which treats it as a change of the card count.
    return BundleDataRoot::GetSupportedGameEffectTypes() |
           GameEffectTypes{GameEffectType::ReinforcementBlueprintItemBonus,
                           GameEffectType::ReinforcementCardCountBonus,
                           GameEffectType::ReinforcementItemRarityWeight,
                           GameEffectType::ReinforcementItemPerCardModifier};
}

template <class Change>
void ReinforcementData::ChangeRarityWeights(const GameEffect& effect, Change change) {
    for (size_t i = 0; i < data.items.size(); i++) {
        // Weights and rows share their index, which holds because Local() adds one weight per row
        // in the same order.
        GameEffectValue& weight = Local().rarityWeights[i];
        for (const BundleEffectData& wanted : effect.data->reinforcementItemsRarityWeightEffects) {
            // There is no break, so a row whose type is listed twice in the effect is changed
            // twice.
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
        // The raised number stays until ClearLocalValues drops it before the next pack.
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

// -- who is told what to keep finds it in a crate --------------------------------------------------------

// Wings, camouflage, armour, a shield: what some foes have, and some towers are made for.
using Traits = std::bitset<4>;

static Traits All(bool wings, bool camouflage, bool armour, bool shield) {
    // The bits are 1, 2, 4 and 8, so wings with a shield make 9. Both callers must keep this
    // order, as the masks are compared bit by bit.
    return wings | camouflage << 1 | armour << 2 | shield << 3;
}

static Traits AnsweredBy(const BlueprintData& card) {
    Traits all;
    // One slot is enough for a trait, so a tower answers what its weapons answer together. Without
    // weapons it answers nothing.
    for (const WeaponSlotData& slot : card.GetBuildingData().weaponSlots) {
        const BulletData& bullet = slot.weaponData->GetBulletData();
        all |= All(bullet.IsAntiAircraft(), slot.weaponData->isDetection, bullet.IsArmorBreak(),
                   bullet.IsAntiShield());
    }
    return all;
}

// Of those who are announced, as long as no card in the hand is meant for it.
static Traits Unanswered() {
    Traits all;
    for (const CharacterData* foe : RunningGame::Get().announcedFoes())
        all |= All(foe->isAirCraft, foe->isCamouflage, foe->isArmor, foe->shield > 0);
    // If a camouflaged aircraft is announced (3) and the hand holds an anti-aircraft tower (1),
    // only camouflage (2) stays open.
    for (auto& [card, held] : Services::BlueprintsService().Blueprints()) all &= ~AnsweredBy(*card);
    return all;
}

// It lies there in place of the plainest blueprint, so no crate is poorer for it.
void ReinforcementData::ValidateCardItems(std::vector<BundleCardItem>& items) {
    Traits open = Unanswered();
    std::vector<BundleCardItem*> others;
    for (BundleCardItem& item : items) {
        // Items that already answer something are kept and close their traits. A later blueprint
        // that answers only the same traits counts as replaceable.
        const Traits answered = item.blueprintData ? AnsweredBy(*item.blueprintData) & open : Traits();
        open &= ~answered;
        if (answered.none()) others.push_back(&item);
    }
    // The order of sacrifice: blueprints from the lowest rarity up, then money, and doctrines
    // last. Blueprints come before money only while their rarityIndex is below 8. The stable sort
    // keeps the drawn order among equals.
    std::ranges::stable_sort(others, {}, [](auto* one) {
        constexpr int32_t Money = 8, Doctrine = 9;
        return one->blueprintData ? one->blueprintData->rarityIndex : one->skillData ? Doctrine : Money;
    });
    for (BundleCardItem* item : others) {
        // Each swap closes at least one trait, so at most four items are replaced.
        if (open.none()) return;
        const BlueprintData* answer = BlueprintsService::GetRandomBlueprintData(
            [&](auto& card) { return (AnsweredBy(card) & open).any(); });
        // The search accepts an answer to any open trait, so if it finds none, the next item would
        // fare no better.
        if (!answer) return;
        // Has to come before the item is overwritten. Otherwise the pointer is lost and the
        // doctrine stays proposed though it is on no card.
        Services::SkillService().RemoveProposedDoctrine(item->skillData);
        *item = {.rewardType = BundleRewardType::Blueprint, .blueprintData = answer};
        open &= ~AnsweredBy(*answer);
    }
}

void ReinforcementData::ValidateCards(std::vector<BundleCard>& cards) {
    // The skill's name is read without a test for null, which relies on CreateCardItems keeping no
    // empty doctrine.
    auto isExcluded = [this](const BundleCardItem& item) {
        return item.rewardType == BundleRewardType::NegativeSkill ||
               (item.rewardType == BundleRewardType::Doctrine &&
                std::ranges::count(data.excludeDoctrinesForGrabAllFeature, item.skillData->name) > 0);
    };
    if (isExcludeDoctrinesForGrabAllFeature) {
        // One excluded item costs the whole card. If that leaves too few, GetAKit draws the pack
        // again.
        std::erase_if(cards, [&](const BundleCard& card) {
            bool goes = std::ranges::any_of(card.items, isExcluded);
            // Withdrawn inside the test, while the card is still whole; after erase_if it is gone.
            if (goes) card.Withdraw();
            return goes;
        });
    }
    RemoveDuplicates(cards);
}

}  // namespace keepfront
