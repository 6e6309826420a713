/*
 * Keeps one set of live stats for all LaethissaEntity objects, made when first asked for.
 */
#include "game/entities/TowerEntity.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

std::shared_ptr<LiveStats>& LaethissaEntity::SharedStats() {
    static ProcessState<std::shared_ptr<LiveStats>> stats;
    if (!*stats) *stats = std::make_shared<LiveStats>();
    return *stats;
}

}  // namespace keepfront
