#pragma once

#include "game/flow/BuildingFigures.h"
#include "game/flow/GameContext.h"
#include "game/meta/WaveScoreSaveComponent.h"
#include "game/rewards/BundleCard.h"

namespace keepfront {

class Skill;

// What the player sees of the wave he has won, and at the end of the run.
struct WaveEndSummaryViewData {
    int32_t WaveId = 0;
    std::vector<std::shared_ptr<Skill>> Doctrines;
    std::vector<BuildingFigures> Buildings;
    std::vector<Breakthrough> Breakthroughs;
    std::function<void()> OnWaveEndConfirmed;  // the reward cards are shown
};

// A WaveEndPresenter draws the cards, and pays the currencies on the one that is taken.
struct WaveEndViewData {
    int32_t WaveId = 0;
    WaveEndSummaryViewData WaveEndSummaryData;
    std::function<void(const BundleCard&)> OnCardSelected;
};

// The reward after a wave: the player takes a card, and gets what is on it.
class WaveEndContext final : public GameContext<> {
public:
    Routine ExecuteCode() override;
    void OnCardGiven(const BundleCard& card);

private:
    std::optional<BundleCard> selectedCard;
};

}  // namespace keepfront
