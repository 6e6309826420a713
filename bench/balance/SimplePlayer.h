#pragma once

#include "bench/balance/Depot.h"
#include "bench/balance/RunReport.h"
#include "framework/messaging/MessageRelay.h"
#include "tools/RunPlayer.h"

namespace keepfront {

// Fights a run without tricks: builds every card as soon as it can be paid, then buys upgrades. A practised
// player lays the land, builds, upgrades and takes reinforcements where it looks best; a newcomer anywhere.
class SimplePlayer : public IMessageObserver {
public:
    SimplePlayer(const std::string& gameId, int32_t difficultyLevel, bool isNewcomer);
    ~SimplePlayer();

    RunReport Play();

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    RunPlayer player;
    const bool isNewcomer;
    Random random;
    Depot depot{random};
    RunReport report;
    std::vector<const BlueprintData*> cards;
    float givenSupply = 0;  // at the beginning and in crates
    float foesHealth = 0;   // of the wave

    template <class T>
    void Mix(std::vector<T>& choices);

    void PlaceZone();
    void Spend();
    bool Build(const BlueprintData& blueprint);
    bool Upgrade();
    void Fight();
    void NoteArrival(const std::string& kind, float damage, bool isLast);
    void Note(float seconds);
    void Reinforce();
};

}  // namespace keepfront
