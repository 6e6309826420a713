/*
 * Makes meshes coarser for the view from far away, and merges placed meshes into one. Unless a
 * mesh brought its own maker, FromAfar asks Coarser, which lets NearPlaces gather the vertices
 * into groups, moves each corner to its group's place and drops the triangles that collapse.
 * NearPlaces is a union-find: it starts with one group for each distinct position and joins pairs,
 * nearest first. Merge and Placed carry vertices, normals and boxes through a matrix.
 */
#include "engine/render/Mesh.h"

#include "engine/core/Hash.h"

#include <glm/gtc/matrix_inverse.hpp>

namespace keepfront {

void Mesh::SetData(MeshData data) {
    // A maker left here would overwrite the new data at the next call of Data().
    make = makeFromAfar = nullptr;
    this->data = std::move(data);
    card.reset();
    fromAfar.reset();
}

const Mesh& Mesh::FromAfar() const {
    constexpr float Grain = 0.07f;
    if (!fromAfar) fromAfar = std::make_unique<Mesh>(makeFromAfar ? makeFromAfar() : Coarser(Data(), Grain));
    // Where little would be gained, the details stay.
    return fromAfar->data.Triangles() < data.Triangles() * 0.7 ? *fromAfar : *this;
}

// Places that lie near each other, in groups that never grow wider than the grain.
class NearPlaces {
public:
    NearPlaces(const std::vector<Vertex>& vertices, float grain) : grain(grain) {
        std::unordered_map<Vector3, int, KeyHash<Vector3>> known;
        for (const Vertex& vertex : vertices) {
            // Flat faces repeat a position with other normals or colours. Equal positions share
            // one group from the start, so such corners can't drift apart.
            auto [place, isNew] = known.try_emplace(vertex.position, static_cast<int>(groups.size()));
            if (isNew) groups.push_back({place->second, vertex.position, {vertex.position, {}}});
            groups[place->second].shines |= vertex.paint.glow > 0;
            placeOf.push_back(place->second);
        }
        JoinNearest();
    }

    // placeOf holds the groups as they were before joining, so the leader must be looked up.
    int GroupOf(uint32_t vertex) { return Find(placeOf[vertex]); }
    // The highest place of a group stands for all, so that flat tops stay flat.
    Vector3 Place(int group) const { return groups[group].highest; }

private:
    struct Group {
        // Its own number if it leads. After joining, highest and reach are kept up only in the
        // leader.
        int leader;
        Vector3 highest;
        Bounds reach;
        bool shines = false;  // lights are seen from farther away than anything else, and stay as they are
    };
    struct Pair {
        float apart;
        int a, b;
    };

    float grain;
    std::vector<Group> groups;
    std::vector<int> placeOf;

    int Find(int group) {
        // Shortens the chain on the way: with 5 led by 3 and 3 by 1, Find(5) hangs 5 directly
        // under 1.
        while (groups[group].leader != group)
            group = groups[group].leader = groups[groups[group].leader].leader;
        return group;
    }

    std::vector<Pair> Neighbours() const {
        std::unordered_map<glm::ivec3, std::vector<int>, KeyHash<glm::ivec3>> cells;
        std::vector<Pair> pairs;
        for (int i = 0; i < static_cast<int>(groups.size()); i++) {
            glm::ivec3 cell = glm::floor(groups[i].reach.center / grain);
            for (int side = 0; side < 27; side++) {
                // Cells are one grain wide, so whatever lies closer than a grain is in this cell
                // or one of the 26 around it. Side 0 is the offset (-1, -1, -1), 13 the cell
                // itself, 26 is (1, 1, 1).
                auto near = cells.find(cell + glm::ivec3(side % 3 - 1, side / 3 % 3 - 1, side / 9 - 1));
                if (near == cells.end()) continue;
                for (int other : near->second) {
                    float apart = glm::distance(groups[i].reach.center, groups[other].reach.center);
                    if (apart < grain) pairs.push_back({apart, i, other});
                }
            }
            // Entered only after the search, so a group never meets itself and each pair comes up
            // once.
            cells[cell].push_back(i);
        }
        return pairs;
    }

    void JoinNearest() {
        std::vector<Pair> pairs = Neighbours();
        std::ranges::sort(pairs, {}, &Pair::apart);
        for (const Pair& pair : pairs) {
            int a = Find(pair.a), b = Find(pair.b);
            Bounds both = groups[a].reach;
            both.Enclose(groups[b].reach);
            if (a == b || groups[a].shines || groups[b].shines) continue;
            // Extents are half sizes, so this is the diagonal of the joined box. With a grain of
            // 0.07, two places 0.05 apart join, but a third 0.05 further along would stretch the
            // box to 0.1 and stays out.
            if (glm::length(both.extents) * 2 > grain) continue;
            groups[b].leader = a;
            groups[a].reach = both;
            if (groups[b].highest.y > groups[a].highest.y) groups[a].highest = groups[b].highest;
        }
    }
};

MeshData Coarser(const MeshData& mesh, float grain) {
    NearPlaces places(mesh.vertices, grain);
    MeshData coarse;
    coarse.bounds = mesh.bounds;
    // The new index of each old vertex, ~0u until a surviving triangle uses it. Vertices that no
    // such triangle needs are left behind.
    std::vector<uint32_t> moved(mesh.vertices.size(), ~0u);
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const uint32_t* corner = &mesh.indices[i];
        int a = places.GroupOf(corner[0]), b = places.GroupOf(corner[1]), c = places.GroupOf(corner[2]);
        // Two corners in one group leave a triangle without area.
        if (a == b || b == c || c == a) continue;
        for (int k = 0; k < 3; k++) {
            uint32_t& index = moved[corner[k]];
            if (index == ~0u) {
                index = static_cast<uint32_t>(coarse.vertices.size());
                coarse.vertices.push_back(mesh.vertices[corner[k]]);
                coarse.vertices.back().position = places.Place(places.GroupOf(corner[k]));
            }
            coarse.indices.push_back(index);
        }
    }
    return coarse;
}

MeshData Merge(std::span<const PlacedMesh> parts) {
    MeshData whole;
    for (const auto& [mesh, place] : parts) {
        uint32_t first = static_cast<uint32_t>(whole.vertices.size());
        // The inverse transpose keeps normals upright on their faces when the scale is uneven,
        // where the plain matrix would tilt them.
        glm::mat3 turn = glm::inverseTranspose(glm::mat3(place));
        for (Vertex vertex : mesh->vertices) {
            vertex.position = Vector3(place * Vector4(vertex.position, 1));
            vertex.normal = glm::normalize(turn * vertex.normal);
            whole.vertices.push_back(vertex);
        }
        // A mirrored place turns the triangles inside out.
        bool mirrored = glm::determinant(glm::mat3(place)) < 0;
        for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
            const uint32_t* corner = &mesh->indices[i];
            whole.indices.insert(whole.indices.end(), {first + corner[0], first + corner[mirrored ? 2 : 1],
                                                       first + corner[mirrored ? 1 : 2]});
        }
        Bounds bounds = Placed(mesh->bounds, place);
        // The first box replaces the default one instead of growing it. As long as the parts
        // before had no vertices, first is still 0 and their boxes are replaced too.
        first == 0 ? (void)(whole.bounds = bounds) : whole.bounds.Enclose(bounds);
    }
    return whole;
}

Bounds Placed(const Bounds& bounds, const Matrix& place) {
    glm::mat3 turn(place);
    // With absolute values the extents add up whichever way the axes point. Extents (2, 1, 1)
    // turned by 90 degrees about y become (1, 1, 2); at 45 degrees x and z both grow to about
    // 2.12.
    for (int i = 0; i < 3; i++) turn[i] = glm::abs(turn[i]);
    return {Vector3(place * Vector4(bounds.center, 1)), turn * bounds.extents};
}

}  // namespace keepfront
