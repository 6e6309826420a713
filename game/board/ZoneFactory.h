#pragma once

#include "engine/core/Ordered.h"
#include "framework/util/BaseSingleton.h"
#include "game/board/biome/Biome.h"
#include "game/data/zones/ZoneShape.h"

namespace keepfront {

class PropsSpawner;
class TileBasementCollider;
class UnchartedZone;
class Zone;
class ZoneBasementCollider;
class ZoneRootData;

// Makes what the board consists of, in the biome of the faction that the player leads.
class ZoneFactory : public BaseSingleton<ZoneFactory> {
public:
    // Takes the current faction's biome. Needed at the beginning of each run.
    void Init();

    Zone* InstantiateHeadQuarterZone(Transform* parent, SectionPattern* pattern) const;
    // Below the preview screen.
    Zone* InstantiateZone(const ZoneId& id) const;

    // A random zone of those shapes that can be placed. The first ones of `excludeShapes` are left out as
    // long as there are others; the shape of `excludeZone` joins them.
    Zone* InstantiateRandomZone(Transform& parent, OrderedSet<ZoneShape>& excludeShapes,
                                const Zone* excludeZone) const;
    // Nothing when none of the kind that is due can be placed.
    Zone* InstantiateRandomNestZone(Transform& parent, const OrderedSet<ZoneShape>& excludeShapes,
                                    const Zone* excludeZone) const;

    UnchartedZone* InstantiateUnchartedZone(Transform& parent) const;
    ZoneBasementCollider* InstantiateZoneCollider(Transform& parent) const;
    TileBasementCollider* InstantiateTileCollider(Transform& parent) const;
    PropsSpawner* InstantiatePropsSpawner(Transform& parent) const;

    Biome& CurrentBiome() const { return *biome; }

private:
    ZoneRootData* zoneData = nullptr;
    Ref<Biome> biome;
    Ref<SceneObject> biomeParent;  // of what stands round the board

    void OnInitialize() override;
    Zone* InstantiateZone(Transform* parent, const ZoneId& id, SectionPattern* pattern) const;
};

}  // namespace keepfront
