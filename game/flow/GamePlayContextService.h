#pragma once

#include "framework/services/IService.h"
#include "game/flow/placing/PlaceBuildingContextData.h"

#include <functional>

namespace keepfront {

class PlaceTheNewBuildingContext;
class SelectBuildingContext;

// Owns the contexts of a run. Beside the run's own, the player either places a building or selects one, never
// both.
class GamePlayContextService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    bool IsPlaceBuildingActive() const { return placeTheNewBuildingContext != nullptr; }
    bool IsPlaceBuildingPending() const;  // the player has confirmed the place
    bool IsBuildingBeingDragged() const;

    void StartPlaceBuildingContext(PlaceBuildingContextData data, std::function<void()> onPlacementComplete);
    void StopPlaceBuildingContext(bool lookForSelectBuildingContext);
    void StartSelectBuildingContext();
    void StopSelectBuildingContext(bool stayWanted);  // wanted: it comes back after a placement

private:
    std::shared_ptr<PlaceTheNewBuildingContext> placeTheNewBuildingContext;
    std::shared_ptr<SelectBuildingContext> selectBuildingContext;
    RoutineHandle placing, selecting;
    std::function<void()> onBuildingPlacementComplete;

    void OnBuildingPlacementComplete();
};

}  // namespace keepfront
