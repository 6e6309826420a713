/*
 * Loads the biomes of the factions, and makes and keeps the ground of zone patterns.
 * TryGetPregeneratedLayerObjectInstance decides whether a pattern's ground is made whole and with
 * which look, has PlanOf read the heights, and takes the mesh from Ground. The objects share these
 * meshes, which belong to the biome.
 */
#include "game/board/biome/Biome.h"

#include "engine/core/TextHash.h"
#include "game/board/biome/BoardContent.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/zones/ZoneRootData.h"

namespace keepfront {

std::unique_ptr<Biome> Biome::LoadAsset(const std::string& path) {
    return ReadBoardContent<Biome>("biomes/" + path);
}

std::vector<Biome*> Biome::GetBiomes() {
    std::vector<Biome*> biomes;
    for (const std::string& faction : FactionsType::Keys) biomes.push_back(Assets::Load<Biome>(faction));
    return biomes;
}

bool Biome::HasPregeneratedLayer(std::string_view id) const {
    return std::ranges::find(pregeneratedLayerList, id, &PregeneratedLayer::id) !=
           pregeneratedLayerList.end();
}

GroundPlan PlanOf(const Section& section) {
    GroundPlan plan;
    for (int z = -2; z <= 2; z++) {
        for (int x = -2; x <= 2; x++) {
            const SectionNode* tile = section.Tile(x, z);
            // The middle tile is (0, 0), so tile (-1, 2) goes to index 1 + 4 * Size. A missing
            // tile counts as height 0.
            plan.heights[x + 2 + GroundPlan::Size * (z + 2)] = tile ? tile->height : 0;
        }
    }
    return plan;
}

Mesh& Biome::Ground(const std::string& pattern, const GroundPlan& plan, GroundLook look) {
    // The plan matters only on the first call for a pattern and look; later calls get the kept
    // mesh, whatever plan they bring.
    std::unique_ptr<Mesh>& ground = grounds[{pattern, look}];
    if (!ground) {
        // The inner function holds copies of the plan, look and seed, so it can run after this
        // call has ended, but it reads `colors` through the biome. The seed comes from the name
        // alone and is thus the same near and from afar.
        auto make = [this, plan, seed = static_cast<uint32_t>(TextHash(pattern))](GroundLook look) {
            return [=, this] { return MakeGround(plan, colors, look, seed); };
        };
        ground = std::make_unique<Mesh>(
            make(look), look == GroundLook::Placed ? make(GroundLook::FromAfar) : Mesh::Make());
    }
    return *ground;
}

SectionObject* Biome::TryGetPregeneratedLayerObjectInstance(const SectionPattern& pattern, GroundLook look,
                                                            Transform& parent) {
    // The id of the layer plays no part here. Without any layers, nothing is made.
    bool made = std::ranges::any_of(pregeneratedLayerList, [&](const PregeneratedLayer& layer) {
        return layer.patterns.empty() || std::ranges::count(layer.patterns, pattern.name);
    });
    if (!made) return nullptr;
    bool isUncharted = ZoneRootData::Load().unchartedPatterns.Contains(UnchartedId(pattern.name));
    // Overrides the look that was asked for, and must do so before Ground uses it as a part of the
    // key.
    if (isUncharted) look = GroundLook::Unexplored;
    SceneObject* object = SceneObject::Create(pattern.name, &parent);
    // Added before the SectionObject, which looks for its renderer when it wakes.
    object->Add<MeshRenderer>(
        [&](MeshRenderer& one) { one.mesh = &Ground(pattern.name, PlanOf(pattern.section), look); });
    return object->Add<SectionObject>(
        [&](SectionObject& one) { one.materialId = isUncharted ? "UnchartedMaterial" : "GroundMaterial"; });
}

Transform& Biome::GetEntryPointObject(Transform& parent, const Vector3& position,
                                      const Vector3& direction) const {
    Transform& made = entryPointProp->Instantiate(&parent)->transform;
    made.SetLocalPosition(position);
    made.SetLocalRotation(LookRotation(direction));
    return made;
}

}  // namespace keepfront
