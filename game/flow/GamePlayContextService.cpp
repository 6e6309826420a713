#include "game/flow/GamePlayContextService.h"

#include "framework/logging/LoggingExtensions.h"
#include "framework/util/ActionExtensions.h"
#include "game/entities/EntityManager.h"
#include "game/flow/placing/PlaceTheNewBuildingContext.h"
#include "game/flow/placing/SelectBuildingContext.h"

namespace keepfront {

Routine GamePlayContextService::Initialize(const Dependencies&) { co_await NextFrame{}; }

void GamePlayContextService::Dispose() {
    StopSelectBuildingContext(false);
    StopPlaceBuildingContext(true);
    if (!EntityManager::IsInstanceNull()) EntityManager::Instance()->DestroySingleton();
}

bool GamePlayContextService::IsPlaceBuildingPending() const {
    return placeTheNewBuildingContext && placeTheNewBuildingContext->IsPlacementPending();
}

bool GamePlayContextService::IsBuildingBeingDragged() const {
    return placeTheNewBuildingContext && placeTheNewBuildingContext->IsBuildingBeingDragged();
}

// -- placing or selecting --------------------------------------------------------------------

void GamePlayContextService::StartPlaceBuildingContext(PlaceBuildingContextData data,
                                                       std::function<void()> onPlacementComplete) {
    StopSelectBuildingContext(true);
    StopPlaceBuildingContext(false);
    onBuildingPlacementComplete = std::move(onPlacementComplete);
    placeTheNewBuildingContext = std::make_shared<PlaceTheNewBuildingContext>(
        std::move(data), [this](auto&) { OnBuildingPlacementComplete(); });
    placing = Routines::Start(RunContext(placeTheNewBuildingContext));
}

// The caller pays, and may put the card back, which stops the very context that is ending here.
void GamePlayContextService::OnBuildingPlacementComplete() {
    SafeInvoke(std::exchange(onBuildingPlacementComplete, nullptr));
    if (SelectBuildingContext::IsWanted()) StartSelectBuildingContext();
}

void GamePlayContextService::StopPlaceBuildingContext(bool lookForSelectBuildingContext) {
    if (auto context = std::exchange(placeTheNewBuildingContext, nullptr)) {
        if (context->IsPlacementPending()) LogError(*this, "not suppose to happen");
        context->CancelContext();
    }
    std::exchange(placing, {}).Stop();
    if (lookForSelectBuildingContext && SelectBuildingContext::IsWanted()) StartSelectBuildingContext();
}

void GamePlayContextService::StartSelectBuildingContext() {
    StopPlaceBuildingContext(false);
    StopSelectBuildingContext(false);
    selectBuildingContext = std::make_shared<SelectBuildingContext>();
    selecting = Routines::Start(RunContext(selectBuildingContext));
}

void GamePlayContextService::StopSelectBuildingContext(bool stayWanted) {
    std::exchange(selecting, {}).Stop();
    if (auto context = std::exchange(selectBuildingContext, nullptr)) context->CancelContext(stayWanted);
}

}  // namespace keepfront
