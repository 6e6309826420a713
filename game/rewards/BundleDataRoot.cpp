/*
 * Draws packs of cards from a weighted table. Items are drawn one by one, checked by a hook, dealt
 * to cards at random and checked again, and all of it is repeated while too few cards are left.
 * The counts and weights come from local values, which are copied from the data when first needed
 * and then changed by game effects. Doctrines stay proposed once drawn, so each step that drops a
 * card has to withdraw it.
 */
#include "game/rewards/BundleDataRoot.h"

#include "engine/core/Log.h"
#include "engine/core/Ordered.h"
#include "engine/core/ProcessState.h"
#include "game/Services.h"
#include "game/data/player/SkillData.h"
#include "game/entities/GameEntity.h"
#include "game/rewards/SkillService.h"
#include "game/rules/GameEffect.h"
#include "game/rules/RandomService.h"

namespace keepfront {

// The map holds pointers, so a reference from Get stays good when more rewards are added.
static ProcessState<OrderedMap<std::string, std::unique_ptr<SpecialRewardStaticData>>> specialRewards;

SpecialRewardStaticData& SpecialRewardStaticData::Get(const std::string& id) {
    auto& reward = (*specialRewards)[id];
    if (!reward) reward = std::make_unique<SpecialRewardStaticData>(Database::Get<BundleData>(id));
    return *reward;
}

// -- what game effects change ---------------------------------------------------------------------

BundleDataRoot::LocalValues& BundleDataRoot::Local() {
    if (local) return *local;
    local.reset(new LocalValues{data.nbCardDisplay, data.nbItemPerCard, 1, {}, GameEffectHandler(*this)});
    for (const BundleItemData& row : data.items) local->rarityWeights.emplace_back(row.rarityWeight);
    // Has to come last. Registering lets the effects in force apply, and they write to the counts
    // and weights set just above. A call of Local() from there already finds them and returns at
    // once.
    local->gameEffectHandler.RegisterModifier(true);
    return *local;
}

// Only the answer is raised to the minimum. The stored count may be 0 or less, so that a revert
// starts from the number that the effect left.
int32_t BundleDataRoot::NbCardDisplay() { return std::max(Local().nbCardDisplay, MINIMUM_NB_CARD_DISPLAY); }

GameEffectTypes BundleDataRoot::GetSupportedGameEffectTypes() const {
    return {GameEffectType::EveryBundleCardCountBonus};
}

bool BundleDataRoot::IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) {
    return effect.data->gameEffectTarget == GameEffectTarget::Player &&
           GameEntity::IsGameEffectGameplayEventFiltered(effect, involvedEntity);
}

void BundleDataRoot::OnGameEffectApply(GameEffect& effect, GameEntity*) {
    // Reads local directly, as the handler through which effects arrive is itself a part of it.
    local->nbCardDisplay = effect.GetIntValue(local->nbCardDisplay);
}
void BundleDataRoot::OnGameEffectRevert(GameEffect& effect, int32_t) {
    local->nbCardDisplay = effect.RevertIntValue(local->nbCardDisplay);
}

// -- the draw ---------------------------------------------------------------------------------------

namespace {
// Something in the table that can be drawn.
class Row final : public IRandomRarityItem {
public:
    Row(const BundleItemData& item, float weight) : item(item), weight(weight) {}
    Row(const BundleContainerItemData& container, const GameEffectValue& weight)
        : Row(container, weight.Value()) {
        // Items inside a container keep the weight from the data. Game effects change only the
        // weight of the row as a whole.
        for (const BundleItemData& one : container.subItems) subItems.emplace_back(one, one.rarityWeight);
    }

    const BundleItemData& item;

    // A weight of 0 or -2 counts as 0.01, so an effect can make a row very rare but can't remove
    // it.
    float GetRarity() override { return std::max(weight, 0.01f); }
    IRandomRarityItem* SelectByRarity() override {
        // A plain row stands for itself, while a container makes a second draw among its own
        // items.
        if (subItems.empty()) return this;
        std::vector<IRandomRarityItem*> choice;
        for (Row& one : subItems) choice.push_back(&one);
        return RandomService::SelectByRarities(RandomType::Bundle, choice);
    }

private:
    float weight;
    std::vector<Row> subItems;
};
}  // namespace

static bool IsLeft(BundleRewardType reward) {
    auto type = SkillTypeOf(reward);
    if (!type || Services::SkillService().IsDoctrinesAvailableInBundle(*type)) return true;
    Log::Info("No more Skills ({}) available", NameOf(*type));
    return false;
}

// A row that has nothing more to give is left out from then on, so that the pack comes to an end.
std::vector<BundleCardItem> BundleDataRoot::CreateCardItems() {
    // Three cards of two items need six. The floor of 1 for items per card must match the one in
    // CreateCards, or the items won't fill the cards.
    auto wanted = static_cast<size_t>(NbCardDisplay()) * static_cast<size_t>(std::max(NbItemPerCard(), 1));
    std::vector<Row> rows;
    for (size_t i = 0; i < data.items.size(); i++) rows.emplace_back(data.items[i], Local().rarityWeights[i]);
    std::vector<IRandomRarityItem*> candidates;
    // Pointers are taken only once all rows are in, since a growing vector would move them.
    for (Row& row : rows) candidates.push_back(&row);

    std::vector<BundleCardItem> items;
    while (items.size() < wanted) {
        // Asked again before each draw, because the last one may have used up a kind of skill.
        std::erase_if(candidates, [](auto* row) { return !IsLeft(static_cast<Row*>(row)->item.rewardType); });
        if (candidates.empty()) break;
        auto* drawn = static_cast<Row*>(RandomService::SelectByRarities(RandomType::Bundle, candidates));
        BundleCardItem item = BundleCardItem::Draw(drawn->item);
        if (!item.IsEmpty()) {
            items.push_back(item);
        } else {
            std::erase_if(candidates, [&](auto* row) {
                return static_cast<Row*>(row)->item.rewardType == item.rewardType;
            });
        }
    }
    return items;
}

std::vector<BundleCard> BundleDataRoot::CreateCards() {
    std::vector<BundleCardItem> items = CreateCardItems();
    // The hook sees all items before they are dealt, so it can swap some without regard to cards.
    ValidateCardItems(items);
    std::vector<BundleCard> cards;
    while (!items.empty()) {
        BundleCard& card = cards.emplace_back();
        // The last card takes what is left: five items at two per card make cards of 2, 2 and 1.
        for (int32_t i = 0; i < std::max(NbItemPerCard(), 1) && !items.empty(); i++) {
            auto last = static_cast<int32_t>(items.size()) - 1;
            auto next = items.begin() + RandomService::Range(RandomType::Bundle, 0, last);
            card.items.push_back(*next);
            items.erase(next);
        }
    }
    return cards;
}

// A table too poor for so many different cards gives those that it has.
BundleKit BundleDataRoot::GetAKit() {
    constexpr int MostTries = 100;
    for (int tries = 1;; tries++) {
        std::vector<BundleCard> cards = CreateCards();
        ValidateCards(cards);
        // The last try is accepted however few cards it has, and its doctrines stay proposed like
        // those of a full pack.
        if (static_cast<int32_t>(cards.size()) >= NbCardDisplay() || tries == MostTries) return {cards};
        // Without this, failed tries would use up the doctrines that the next ones need.
        for (const BundleCard& card : cards) card.Withdraw();
    }
}

void BundleDataRoot::RemoveDuplicates(std::vector<BundleCard>& cards) {
    // Goes from the back down to the second card, so erasing moves only cards already checked and
    // the earliest of equal ones stays. Of A, B, A the last goes.
    for (size_t i = cards.size(); i-- > 1;) {
        auto earlier = std::span(cards).first(i);
        if (std::ranges::none_of(earlier, [&](auto& one) { return cards[i].CompareItems(one) == 1; }))
            continue;
        cards[i].Withdraw();
        cards.erase(cards.begin() + static_cast<ptrdiff_t>(i));
    }
}

}  // namespace keepfront
