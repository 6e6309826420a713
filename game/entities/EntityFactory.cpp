#include "game/entities/EntityFactory.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

static ProcessState<Ref<EntityFactory>> instance;

EntityFactory& EntityFactory::Instance() { return **instance; }

void EntityFactory::OnWake() { *instance = this; }

}  // namespace keepfront
