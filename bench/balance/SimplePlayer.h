#pragma once

#include "bench/balance/RunReport.h"
#include "engine/core/Random.h"
#include "framework/messaging/MessageRelay.h"
#include "tools/RunPlayer.h"

namespace keepfront {

class BuildingUpgradeItemData;
struct BundleKit;

// Fights a run by the game's own rules and without tricks: places the zone, plays the cards in his hand while
// he can pay, buys upgrades with the rest, sends the wave and takes a crate.
class SimplePlayer : public IMessageObserver {
public:
    SimplePlayer(const std::string& gameId, int32_t difficultyLevel, PlayerKind kind,
                 const std::string& hero);
    ~SimplePlayer();

    RunReport Play();

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    RunPlayer player;
    const PlayerKind kind;
    Random random;
    RunReport report;
    float givenSupply = 0;  // at the beginning and in crates
    float foesHealth = 0;   // of the wave

    bool IsNewcomer() const { return kind == PlayerKind::Newcomer; }
    template <class T>
    void Mix(std::vector<T>& choices);
    void Think(float seconds) { report.minutes += seconds / 60; }

    void PlaceZone();
    void Spend();
    bool PlayACard();
    bool Build(const BlueprintData& blueprint);
    bool Upgrade();
    size_t Choose(const BundleKit& kit);

    void Fight();
    void NoteHit(const std::string& foe, float damage, bool isLast);
    void Note(float seconds);
};

}  // namespace keepfront
