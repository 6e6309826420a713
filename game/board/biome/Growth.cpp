/*
 * Decides by noise over a tile's coordinates whether something grows there, what it is and how it
 * is turned, so that the same tile gives the same result. Grow makes these choices, MakeGroup puts
 * the models of a group together, and Group keeps the meshes for all tiles that draw the same
 * model, palette and variant.
 */
#include "game/board/biome/Growth.h"

#include "engine/core/ProcessState.h"
#include "engine/models/Model.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

constexpr float GrownTiles = 0.3f;
constexpr int Variants = 6;  // of each kind of group, so that many tiles share a mesh

// One to three things of one sort close together, and reeds.
struct GroupKind {
    std::string model;
    int most, reeds;
};

static MeshData MakeGroup(const GroupKind& kind, const std::string& palette, int variant) {
    PlaceNoise noise{static_cast<uint32_t>(variant)};
    std::vector<PlacedMesh> parts;
    auto add = [&](const std::string& model, float away) {
        int i = static_cast<int>(parts.size());
        // With noise from 0 to 1, the first three parts stand at 0 to 60, 120 to 180 and 240 to
        // 300 degrees, so they keep apart. A fourth falls into the first range again, but that is
        // a reed, which stands farther out.
        float angle = 2 * Pi * (noise(i, 0) * 0.5f + static_cast<float>(i)) / 3;
        Matrix place = glm::translate(Matrix(1), {std::cos(angle) * away, -0.004f, std::sin(angle) * away});
        place = glm::rotate(place, 2 * Pi * noise(i, 1), Up);
        place = glm::scale(place, Vector3(0.8f + 0.3f * noise(i, 2)));
        parts.push_back({&FindModel(model, palette, variant % 3 + i)->parts.front().mesh, place});
    };
    // With `most` at 3, variants 0 to 5 give 1, 2, 3, 1, 2, 3 things.
    int count = 1 + variant % kind.most;
    for (int i = 0; i < count; i++) add(kind.model, count > 1 ? 0.2f : 0.08f);
    for (int i = 0; i < kind.reeds; i++) add("reeds", 0.34f);
    return Merge(parts);
}

static const Mesh& Group(const GroupKind& kind, const std::string& palette, int variant) {
    using Key = std::tuple<std::string, std::string, int>;
    static ProcessState<std::map<Key, Mesh>> groups;
    auto make = [=] { return MakeGroup(kind, palette, variant); };
    // The key leaves out `most` and `reeds`, so a model has to come with the same two wherever it
    // is used. A std::map does not move its entries, so the reference stays good as others are
    // added.
    return groups->try_emplace(Key(kind.model, palette, variant), make).first->second;
}

SceneObject* Grow(const Biome& biome, const glm::ivec2& tile, int height, Transform& parent) {
    constexpr PlaceNoise Noise{1};
    bool belongsToHeadquarters = std::abs(tile.x) <= 2 && std::abs(tile.y) <= 2;
    if (height <= 0 || belongsToHeadquarters || Noise(tile.x, tile.y, 0) > GrownTiles) return nullptr;
    float draw = Noise(tile.x, tile.y, 1);
    GroupKind kind{biome.litter, 2, 1};
    // The later line wins. At heights 1 and 2 a draw below 0.15 gives a pool, one below 0.65 a
    // tree, and the rest litter; at height 3 there are no pools, and from 4 on there is only
    // litter.
    if (draw < 0.65f && height < 4) kind = {"bell-tree", 3, 1};
    if (draw < 0.15f && height < 3) kind = {"tide-pool", 1, 2};
    int variant = static_cast<int>(Noise(tile.x, tile.y, 2) * Variants);

    SceneObject* grown = SceneObject::Create("Growth", &parent);
    grown->transform.SetLocalRotation(Yaw(360 * Noise(tile.x, tile.y, 3)));
    auto* renderer = grown->Add<MeshRenderer>([&](MeshRenderer& one) {
        one.mesh = const_cast<Mesh*>(&Group(kind, biome.palette, variant));
        one.shadow = Shadow::Still;
    });
    renderer->SetSharedMaterial(biome.Descriptor<Material>("PropsMaterial"));
    return grown;
}

}  // namespace keepfront
