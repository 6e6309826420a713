/*
 * Looks up the biome's prop collections by id, skipping those it lacks; SetBiome must come before
 * Initialize.
 */
#include "game/board/biome/PropsSpawner.h"

#include "game/board/biome/PropsCollection.h"

namespace keepfront {

COMPONENT(PropsSpawner)

void PropsSpawner::Initialize() {
    for (const std::string& id : propsCollectionsIds) {
        if (auto* found = biome->Descriptor<PropsCollection>(id)) propsCollections.push_back(found);
    }
}

}  // namespace keepfront
