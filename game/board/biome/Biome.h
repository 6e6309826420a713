#pragma once

#include "engine/render/Mesh.h"
#include "engine/scene/Template.h"
#include "game/board/biome/SectionObject.h"
#include "game/board/mesh/GroundMesh.h"
#include "game/data/zones/SectionPattern.h"

#include <map>
#include <set>

namespace keepfront {

GroundPlan PlanOf(const Section& section);

// What a biome offers under a name: a tile system, a material, a collection of props.
struct BiomeDescriptor {
    std::string id;
    Ref<Asset> value;
    FIELDS(id, value)
};

// The patterns whose ground is made as a whole, in place of the pieces of one tile system.
struct PregeneratedLayer {
    std::string id;
    std::vector<std::string> patterns;  // none named: all there are
    FIELDS(id, patterns)
};

// A kind of land: its paints, what it is built of, and what stands on it. Every faction has its own.
class Biome : public Asset {
public:
    std::vector<Ref<Template>> baseProps;  // round the board, once in a run
    Ref<Template> entryPointProp;          // where foes come out of the ground
    std::vector<BiomeDescriptor> descriptorsList;
    std::vector<PregeneratedLayer> pregeneratedLayerList;
    GroundColors colors;
    Color fogNear, fogFar;        // of the sea round the board, at the coast and far out
    std::string palette, litter;  // the colors of what grows there, and what lies between
    bool isStrewn = false;        // things lie about on its unexplored land, too
    FIELDS(baseProps, entryPointProp, descriptorsList, pregeneratedLayerList, colors, fogNear, fogFar,
           palette, litter, isStrewn)

    // content/biomes/<name>.json, named like the faction
    static std::unique_ptr<Biome> LoadAsset(const std::string& path);
    // In the order of the factions.
    static std::vector<Biome*> GetBiomes();

    // Nothing when the biome has nothing of this kind under the name.
    template <class T>
    T* Descriptor(std::string_view id) const {
        for (const BiomeDescriptor& one : descriptorsList) {
            if (one.id == id) return dynamic_cast<T*>(one.value.Get());
        }
        return nullptr;
    }

    // The land of all zones with this pattern.
    Mesh& Ground(const std::string& pattern, const GroundPlan& plan, GroundLook look);

    bool HasPregeneratedLayer(std::string_view id) const;

    // The whole ground of a pattern, or nothing when it is built of tiles.
    SectionObject* TryGetPregeneratedLayerObjectInstance(const SectionPattern& pattern, GroundLook look,
                                                         Transform& parent);

    Transform& GetEntryPointObject(Transform& parent, const Vector3& position,
                                   const Vector3& direction) const;

private:
    std::map<std::pair<std::string, GroundLook>, std::unique_ptr<Mesh>> grounds;
};

}  // namespace keepfront
