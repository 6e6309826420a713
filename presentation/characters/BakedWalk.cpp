/*
 * Turns a model of many parts into one mesh and bakes its walk into a texture. Of looks up a
 * finished walk or has Bake make it. Bake poses the walking parts once for each frame and writes
 * their corners as rows of numbers, then splits one list of triangles into a near and a far mesh
 * over the same corners.
 */
#include "presentation/characters/BakedWalk.h"

#include "engine/core/ProcessState.h"
#include "engine/models/ModelObject.h"
#include "presentation/characters/Gait.h"

namespace keepfront {

const BakedWalk& BakedWalk::Of(std::string_view model, std::string_view palette,
                               const AnimationMapData& cycle) {
    // Keyed by address, so a cycle has to stay where it is. A std::map doesn't move its elements,
    // so references given out survive later additions.
    static ProcessState<std::map<std::pair<const Model*, const AnimationMapData*>, BakedWalk>> baked;
    const Model* shown = FindModel(model, palette);
    auto [known, isNew] = baked->try_emplace({shown, &cycle});
    if (isNew) known->second.Bake(shown->parts, cycle);
    return known->second;
}

int32_t BakedWalk::Frame(float cycle) const {
    // With 30 frames, 0.5 gives frame 15; a full 1 would give 30 and is held at 29.
    return std::min(static_cast<int32_t>(cycle * static_cast<float>(animation.frameCount)),
                    animation.frameCount - 1);
}

// What moves comes first, so that only those corners take room in the texture. The mesh for afar shares the
// list of corners: what is coarser there follows the whole piece.
void BakedWalk::Bake(const std::vector<ModelPart>& parts, const AnimationMapData& cycle) {
    struct Piece {
        const MeshData* mesh;
        size_t part;
        bool isNear, isAfar;
    };
    Gait gait(parts);
    std::vector<Piece> pieces;
    auto add = [&](bool walks) {
        for (size_t i = 0; i < parts.size(); i++) {
            if (gait[i].walks != walks) continue;
            const Mesh &whole = *MeshOf(parts[i]), &coarse = whole.FromAfar();
            pieces.push_back({&whole.Data(), i, true, &coarse == &whole});
            if (&coarse != &whole) pieces.push_back({&coarse.Data(), i, false, true});
        }
        return pieces.size();
    };
    // The order of the calls matters: the first count covers just the walking pieces, the second
    // all of them.
    size_t walking = add(true), all = add(false);

    auto pose = [&](size_t count, const std::function<Matrix(size_t)>& step) {
        // Part 0 stays at the origin. Every other part builds on its parent's matrix, so parents
        // must come before their children.
        std::vector<Matrix> places{Matrix(1)};
        for (size_t i = 1; i < parts.size(); i++)
            places.push_back(places[parts[i].parent] * parts[i].Place() * step(i));
        std::vector<PlacedMesh> placed;
        for (size_t i = 0; i < count; i++) placed.push_back({pieces[i].mesh, places[pieces[i].part]});
        return Merge(placed);
    };
    MeshData whole = pose(all, [](size_t) { return Matrix(1); });
    std::vector<Vector4> positions, normals;
    // Without walking pieces nothing is baked and movingCorners stays 0.
    for (int32_t frame = 0; walking > 0 && frame < cycle.frameCount; frame++) {
        float done = static_cast<float>(frame) / static_cast<float>(cycle.frameCount);
        MeshData posed = pose(walking, [&](size_t part) { return gait.Step(part, done, cycle.distance); });
        for (const Vertex& corner : posed.vertices) {
            positions.emplace_back(corner.position, 0);
            normals.emplace_back(corner.normal, 0);
        }
        // The bounds must hold every pose of the walk, not just the one at rest.
        whole.bounds.Enclose(posed.bounds);
        movingCorners = static_cast<int32_t>(posed.vertices.size());
    }
    // All positions come first, then all normals in the same order. With 100 moving corners and 30
    // frames, corner 5 of frame 2 is at 205 and its normal at 3205.
    int32_t normalStart = static_cast<int32_t>(positions.size());
    positions.insert(positions.end(), normals.begin(), normals.end());
    map = std::make_unique<NumberTexture>(std::move(positions));
    animation.normalizedTimeCurve = cycle.normalizedTimeCurve;
    animation.distance = cycle.distance;
    animation.SetData(*map, 0, normalStart, cycle.frameCount, cycle.frameRate, cycle.isLooping);

    // Taken out before the copy, so that both meshes start with all corners and no triangles.
    std::vector<uint32_t> indices = std::exchange(whole.indices, {});
    MeshData afar = whole;
    auto from = indices.begin();
    // Merged indices follow the order of the pieces, so each piece owns the next stretch. One
    // without a coarser form goes into both meshes.
    for (const Piece& piece : pieces) {
        auto to = from + static_cast<ptrdiff_t>(piece.mesh->indices.size());
        if (piece.isNear) whole.indices.insert(whole.indices.end(), from, to);
        if (piece.isAfar) afar.indices.insert(afar.indices.end(), from, to);
        from = to;
    }
    mesh = std::make_unique<Mesh>([whole = std::move(whole)]() mutable { return std::move(whole); },
                                  [afar = std::move(afar)]() mutable { return std::move(afar); });
}

}  // namespace keepfront
