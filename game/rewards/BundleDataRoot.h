#pragma once

#include "game/data/effects/GameEffectValue.h"
#include "game/data/player/BundleData.h"
#include "game/rewards/BundleCard.h"
#include "game/rules/GameEffectHandler.h"

#include <memory>

namespace keepfront {

// A kind of pack as it is in this run: game effects change its numbers and weights.
class BundleDataRoot : public IGameEffectHandlable {
public:
    static constexpr int32_t MINIMUM_NB_CARD_DISPLAY = 1;

    explicit BundleDataRoot(const BundleData& data) : data(data) {}
    virtual ~BundleDataRoot() = default;

    const BundleData& data;

    int32_t NbCardDisplay();
    int32_t NbItemPerCard() { return Local().itemPerCard; }
    int32_t NbBlueprintRewardPerItemPerItem() { return Local().nbBlueprintRewardPerItem; }

    // Back to what designers wrote. With the next question the effects in force apply again: so it is done
    // before each pack.
    void ClearLocalValues() { local.reset(); }

    // Draws a pack. All doctrines in it count as offered from then on.
    BundleKit GetAKit();

    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override;

protected:
    struct LocalValues {
        int32_t nbCardDisplay = 0, itemPerCard = 0;
        int32_t nbBlueprintRewardPerItem = 1;        // cards that one blueprint gives
        std::vector<GameEffectValue> rarityWeights;  // of the rows
        GameEffectHandler gameEffectHandler;
    };
    LocalValues& Local();

    virtual void ValidateCardItems(std::vector<BundleCardItem>&) {}  // before they are dealt
    // Takes out what can't be offered. When too few cards are left, the pack is drawn anew.
    virtual void ValidateCards(std::vector<BundleCard>& cards) { RemoveDuplicates(cards); }
    static void RemoveDuplicates(std::vector<BundleCard>& cards);

private:
    std::unique_ptr<LocalValues> local;

    std::vector<BundleCardItem> CreateCardItems();
    std::vector<BundleCard> CreateCards();
};

// The pack after each wave.
class ReinforcementData final : public BundleDataRoot {
public:
    using BundleDataRoot::BundleDataRoot;
    static ReinforcementData& Instance();

    // Whether the next pack is taken as a whole: what one can't refuse only helps.
    void ExcludeDoctrinesForGrabAllFeature(bool isTakenWhole) {
        isExcludeDoctrinesForGrabAllFeature = isTakenWhole;
    }

    GameEffectTypes GetSupportedGameEffectTypes() const override;
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override;

private:
    bool isExcludeDoctrinesForGrabAllFeature = false;

    void ValidateCardItems(std::vector<BundleCardItem>& items) override;
    void ValidateCards(std::vector<BundleCard>& cards) override;
    template <class Change>
    void ChangeRarityWeights(const GameEffect& effect, Change change);
};

// A pack that a game effect offers.
class SpecialRewardStaticData final : public BundleDataRoot {
public:
    using BundleDataRoot::BundleDataRoot;
    static SpecialRewardStaticData& Get(const std::string& id);
};

}  // namespace keepfront
