#pragma once

#include "framework/services/IService.h"
#include "game/flow/placing/PlaceBuildingContextData.h"
#include "game/flow/run/MainLoopContextCompleteData.h"

#include <functional>

namespace keepfront {

class MainLoopContext;
class PlaceTheNewBuildingContext;
class SelectBuildingContext;

// Owns the contexts. The main context is the game from its title to the end of a run; beside it, the player
// either places a building or selects one, never both.
class GamePlayContextService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    // Once, when the scene of the game is there.
    void StartNewGame();
    // Leaves the run, wherever it stands. The title comes with what was saved last, unless what has changed
    // since then counts.
    Routine ReturnToMainMenu(bool shouldReload);
    // What the player may do about his run from the menu: let the headquarters fall, go back to the title and
    // on from the last save another time, or have no lessons any more. Only the first choice counts.
    void GiveUp();
    void GoToTitle();
    void SkipLessons();
    // Takes down what a run has brought. A run tried again keeps its challenges.
    void LeaveRun(bool isRetry);
    // A run that is decided can't be: its end comes first.
    bool CanBePaused() const;
    // While the menu is open, or the player is on his way to the title, nothing of the run goes on.
    bool IsHeld() const;
    static void Hold(const RoutineHandle& ofTheRun);

    // -- what the player does on the board -----------------------------------------------------

    bool IsPlaceBuildingActive() const { return placeTheNewBuildingContext != nullptr; }
    bool IsPlaceBuildingPending() const;  // the player has confirmed the place
    bool IsBuildingBeingDragged() const;

    void StartPlaceBuildingContext(PlaceBuildingContextData data, std::function<void()> onPlacementComplete);
    void StopPlaceBuildingContext(bool lookForSelectBuildingContext);
    // What the player holds or looks at already stays.
    void StartSelectBuildingContext();
    void StopSelectBuildingContext(bool stayWanted);  // wanted: it comes back after a placement

private:
    std::shared_ptr<MainLoopContext> mainContext;
    std::shared_ptr<PlaceTheNewBuildingContext> placeTheNewBuildingContext;
    std::shared_ptr<SelectBuildingContext> selectBuildingContext;
    RoutineHandle main, placing, selecting;
    bool isReturning = false;
    std::function<void()> onBuildingPlacementComplete;

    void StartMainContext(const MainLoopContextCompleteData& previous);
    void OnMainCompleted(const MainLoopContextCompleteData& data);
    void OnBuildingPlacementComplete();
};

}  // namespace keepfront
