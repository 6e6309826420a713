#pragma once

#include "game/board/biome/Biome.h"

namespace keepfront {

class PropsCollection;

// Knows which of a biome's collections of props may stand on a zone.
class PropsSpawner : public Component {
public:
    std::vector<std::string> propsCollectionsIds;
    FIELDS(propsCollectionsIds)

    std::vector<PropsCollection*> propsCollections;

    void SetBiome(Biome* value) { biome = value; }
    void Initialize();  // takes what the biome has of them

private:
    Ref<Biome> biome;
};

}  // namespace keepfront
