#pragma once

#include "bench/balance/RunReport.h"
#include "engine/core/Random.h"
#include "framework/messaging/MessageRelay.h"
#include "tools/RunPlayer.h"

namespace keepfront {

class BuildingUpgradeItemData;
struct BundleKit;

// How long a person thinks, in seconds.
struct Thinking {
    static constexpr float round = 15, zone = 15, tower = 8, upgrade = 4, crate = 10;
};

// Where a building is tried, and how often it is turned there.
struct Place {
    GlobalizedTilePos tile;
    int32_t turns = 0;
};

// Fights a run by the game's own rules and without tricks: places the zone, plays the cards in his hand while
// he can pay, buys upgrades with the rest, sends the wave and takes a crate.
class SimplePlayer : public IMessageObserver {
public:
    SimplePlayer(const std::string& gameId, int32_t difficultyLevel, PlayerKind kind,
                 const std::string& hero);
    ~SimplePlayer();

    float secondsPerPicture = 1.0f / 30;  // in waves

    RunReport Play();
    // Goes on with the saved run, as it stands. Each number brings other swarms.
    void PrepareSavedBoard();
    RunReport FightSavedBoard(int swarm);
    // Where it helps or hits most. False where it can't stand.
    bool BuildForNothing(const BlueprintData& blueprint);
    // The same to the end of the run, with nothing built any more.
    RunReport FightOn(int swarm);

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    RunPlayer player;
    RunReport report;

    void Think(float seconds) { report.minutes += seconds / 60; }

    virtual void LayZone();
    virtual void Spend();

    // On the first of these places where it can stand.
    bool BuildOn(const BlueprintData& blueprint, std::vector<Place> places);
    // Where it helps or hits most, the best first.
    std::vector<Place> PlacesFor(const BlueprintData& blueprint);

private:
    const PlayerKind kind;
    Random random;
    float givenSupply = 0;  // at the beginning and in crates
    float foesHealth = 0;   // of the wave

    void Arrive();

    bool IsNewcomer() const { return kind == PlayerKind::Newcomer; }
    template <class T>
    void Mix(std::vector<T>& choices);

    bool PlayACard();
    bool Build(const BlueprintData& blueprint);
    bool Upgrade();
    size_t Choose(const BundleKit& kit);

    void Fight();
    void NoteHit(const std::string& foe, float damage, bool isLast);
    void Note(float seconds);
};

}  // namespace keepfront
