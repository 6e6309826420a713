#pragma once

#include "framework/messaging/MessageRelay.h"
#include "game/meta/HighscoreSaveComponent.h"
#include "ui/toolkit/views/ViewRegistrar.h"

#include <functional>
#include <map>
#include <optional>

namespace keepfront {

// Looks at the game after each frame, and tells what mustn't be, whatever the player has pressed. It
// remembers his runs when he closes the game in between.
class AlwaysTrue final : public IMessageObserver {
public:
    // What should be true, and what is.
    using Tell = std::function<void(const std::string& rule, const std::string& what)>;
    explicit AlwaysTrue(Tell tell) : tell(std::move(tell)) {}

    void Look();
    void BeginAgain();  // the program was closed

    bool HasBegun() const { return hasBegun; }  // there is a game to play
    int WavesBegun() const { return wavesBegun; }
    // What is open, and what goes on: it changes when something begins or ends.
    const std::string& Moment() const { return moment; }

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    // What the player has won, whatever run he is in.
    struct Earned {
        int32_t victories = 0, difficulty = 0;
        bool isEndlessOpen = false, hasLearnt = false;
        std::vector<HighScore> scores;
    };
    struct Possessions {
        std::vector<float> money;
        std::string others;

        static Possessions Now();
        bool operator==(const Possessions& other) const;
    };
    struct Run {
        std::map<int32_t, float> scores;            // of each wave, by the round that follows it
        std::map<std::string, Possessions> phases;  // what the player had when each one began
        float best = 0;
        bool isLost = false;
        Earned before;
    };
    struct Purse {
        struct Worth {
            float sold, takenBack;
        };
        std::map<const void*, Worth> towers;
        double earned = 0;                // of supply
        std::map<int32_t, double> spent;  // by currency
        int32_t cards = 0, upgrades = 0;
        const void* land = nullptr;  // in hand
    };

    Tell tell;
    ViewRegistrar views;
    bool hasBegun = false, isContinued = false, isMenuOpen = false;
    bool isChanged = false;   // since the run was saved
    bool isRerolled = false;  // in this frame
    bool isCalm = true;       // nothing has begun or ended in this frame
    size_t savedLand = 0;
    int wavesBegun = 0;
    std::string moment, phase, money;
    bool isViewHeld = false;
    std::map<std::string, float> secondsWrong;  // by rule
    double gameTime = 0, timeAway = 0;
    float secondsApart = 0, secondsCalm = 0;
    std::map<std::string, Run> runs;  // by their GAME IDs
    Run* run = nullptr;               // in progress
    std::optional<Purse> purse;
    std::optional<Earned> earned;

    void LookAtHand();
    void LookAtClock();
    void LookAtScreen();
    void LookAtPrices();
    void LookAtScore();
    void LookAtFigures();
    void LookAtHud();
    void LookAtBoard();
    void LookAtPhase();
    void LookAtEarned();
};

}  // namespace keepfront
