#pragma once

#include "bench/balance/Firepower.h"
#include "bench/balance/SimplePlayer.h"

namespace keepfront {

class BlueprintCard;
class BuildingEntity;

// Plays as a person does who has thirty runs behind him: lays land so that few ways come in, wakes what
// somebody left behind, buys whatever does most for its price, and looks ahead to the foes of the report.
class VeteranPlayer : public SimplePlayer {
public:
    using SimplePlayer::SimplePlayer;

protected:
    void LayZone() override;
    void Spend() override;

private:
    struct Site;
    struct Choice;

    Site BestSite();
    bool WakeNeighbours();
    void SellIdleTower();
    // Whether there was something to buy.
    bool BuyBest();
    void AddCards(const Firepower& firepower, std::vector<Choice>& choices);
    void AddUpgrades(const Firepower& firepower, std::vector<Choice>& choices) const;
};

}  // namespace keepfront
