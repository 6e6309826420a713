#include "game/flow/placing/SelectBuildingContext.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

static ProcessState<bool> isWanted;
bool SelectBuildingContext::IsWanted() { return *isWanted; }

Routine SelectBuildingContext::ExecuteCode() {
    *isWanted = true;
    while (true) co_await NextFrame{};
}

void SelectBuildingContext::CancelContext(bool stayWanted) { *isWanted = stayWanted; }

}  // namespace keepfront
