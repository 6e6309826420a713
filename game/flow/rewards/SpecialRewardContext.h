#pragma once

#include "game/flow/GameContext.h"
#include "game/rewards/BundleCard.h"
#include "game/rewards/SpecialRewardData.h"

namespace keepfront {

struct SpecialRewardContextData : GameContextData {
    SpecialRewardData RewardData;
};

// A SpecialRewardPresenter draws the cards, and pays the currencies on the one that is taken.
struct SpecialRewardViewData {
    SpecialRewardData RewardData;
    int32_t WaveId = 0;
    std::function<void(const BundleCard&)> OnCardSelected;
};

// A pack that a game effect offers: the player takes a card, and gets what is on it.
class SpecialRewardContext final : public GameContext<SpecialRewardContextData> {
public:
    using GameContext::GameContext;

    Routine ExecuteCode() override;
    void OnCardGiven(const BundleCard& card) { selectedCard = card; }

private:
    std::optional<BundleCard> selectedCard;
};

}  // namespace keepfront
