#pragma once

#include "game/data/BulletData.h"
#include "game/entities/CharacterEntity.h"

namespace keepfront {

// A unit that bursts when it dies.
class EffectSpawnerEntity : public CharacterEntity {
public:
    std::optional<AreaOfEffectData> onDieAoEData;
};

}  // namespace keepfront
