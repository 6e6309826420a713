#pragma once

#include "game/flow/GameContext.h"
#include "game/flow/run/GameOverViewData.h"
#include "game/flow/run/MainLoopContextCompleteData.h"
#include "game/flow/run/RoundPhases.h"

namespace keepfront {

class CharacterSelectionContext;
class PlaceTheNewZoneContext;
class TitleScreenContext;
class WaveEndContext;

// The game from its title to the end of a run: the player chooses, a run is set up or goes on where it was
// saved, and round follows round. It ends when the player quits or goes back to the title; then the next one
// begins.
class MainLoopContext final : public GameContext<GameContextData, MainLoopContextCompleteData> {
public:
    explicit MainLoopContext(Callback onComplete) : GameContext({}, std::move(onComplete)) {}

    void SetPreviousCompleteType(MainLoopContextCompleteType type, bool cameFromFTUE);
    bool CanBePaused() const { return canBePaused; }

    Routine ExecuteCode() override;
    void Stop() override;

private:
    MainLoopContextCompleteType previousCompleteType = MainLoopContextCompleteType::Canceled;
    ContinueStatus continueStatus = ContinueStatus::None;
    bool comesFromFTUE = false;
    bool canBePaused = false;
    bool isContinued = false;  // the run comes from the save
    bool isGameOver = false, isWinning = false;
    size_t currentNeutralBuildingIndex = 0;  // into the designers' list of what is found

    std::shared_ptr<TitleScreenContext> titleScreenContext;
    std::shared_ptr<PlaceTheNewZoneContext> placeTheNewZoneContext;
    std::shared_ptr<EntityLoopContext> entityLoopContext;
    std::shared_ptr<WaveEndContext> waveEndContext;

    // -- before the run: MainLoopContext.cpp ---------------------------------------------
    Routine ChooseRun();
    Routine SetUpRun();
    static Routine Welcome();

    // -- its rounds: MainLoopRounds.cpp ------------------------------------------------------
    Routine PlayRound();
    Routine BeginRound();
    Routine PlaceZone();
    static void ShowOnBoardingMessage(OnBoardingMessagetype type);
    static Routine Prepare();
    Routine FightWave();
    static Routine SaveWonWave();
    Routine CloseRound();
    Routine DisplayReinforcementScreen();

    // -- its end: MainLoopGameOver.cpp -------------------------------------------------------
    Routine GameOver();
    void OnGameOverViewClose(const GameOverViewDataOut& dataOut);
    void SetHighscore() const;
    Routine ContinueEndlessly();
    void Retry();
};

}  // namespace keepfront
