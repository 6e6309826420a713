/*
 * Makes one pool of range projectors reachable through Instance; while it lives, another that
 * wakes destroys its own object.
 */
#include "game/entities/weapons/OnDemandRangeProjectorPool.h"

#include "engine/core/ProcessState.h"
#include "engine/scene/World.h"

namespace keepfront {

COMPONENT(OnDemandRangeProjectorPool)

static ProcessState<Ref<OnDemandRangeProjectorPool>> instance;

OnDemandRangeProjectorPool* OnDemandRangeProjectorPool::Instance() { return *instance; }

void OnDemandRangeProjectorPool::OnWake() {
    if (*instance) return Destroy(&GetObject());
    *instance = this;
}

}  // namespace keepfront
