/*
 * Builds ground meshes from small height patterns and examines them mainly by shooting rays at
 * them, so the tests depend on the visible surface and not on how it is cut into triangles. Plan
 * turns text into heights, MakeGround makes the mesh, and Cast reports the nearest face on a ray
 * and which side of it was met. The tests ask for a closed surface, right heights, matching
 * borders, repeatable output and, over the zone files, a modest number of triangles.
 */
#include "engine/core/Files.h"
#include "engine/core/TextHash.h"
#include "game/board/mesh/GroundMesh.h"
#include "tests/Stage.h"

#include <nlohmann/json.hpp>

namespace keepfront {

// Fills the heights row by row, five to a row, so index 7 is row 1, column 2. A digit is its own
// height and anything else, such as a dot, becomes 0. A pattern that is too small throws in at()
// instead of reading beyond its end.
static GroundPlan Plan(const std::vector<std::string>& rows) {
    GroundPlan plan;
    for (size_t i = 0; i < plan.heights.size(); i++) {
        char tile = rows.at(i / 5).at(i % 5);
        plan.heights[i] = tile >= '0' && tile <= '9' ? tile - '0' : 0;
    }
    return plan;
}

// Where a ray first meets a face, from whichever side.
struct Hit {
    // Doubles as the reach of a ray: when nothing is met, 1000 stays and front stays false, so a
    // hole fails the same check as a wrong side.
    float distance = 1000;
    bool front = false;
};

// Solves from + distance * way = a + u * ab + v * ac for every triangle. The distance is therefore
// counted in lengths of way, which is a real length only if way is a unit vector.
static Hit Cast(const MeshData& mesh, const Vector3& from, const Vector3& way) {
    Hit hit;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vertex* corners[3];
        for (size_t k = 0; k < 3; k++) corners[k] = &mesh.vertices[mesh.indices[i + k]];
        Vector3 a = corners[0]->position, ab = corners[1]->position - a, ac = corners[2]->position - a;
        Vector3 across = glm::cross(way, ac);
        float area = glm::dot(ab, across);
        // A ray parallel to the face, or a face without area, would make the divisions below
        // meaningless.
        if (std::abs(area) < 1e-9f) continue;
        float u = glm::dot(from - a, across) / area;
        Vector3 other = glm::cross(from - a, ab);
        float v = glm::dot(way, other) / area, distance = glm::dot(ac, other) / area;
        // Outside the triangle, behind the start, or farther than the best hit so far.
        if (u < 0 || v < 0 || u + v > 1 || distance < 0 || distance > hit.distance) continue;
        // The outer side is the one ac x ab points to, so the order of a triangle's corners
        // decides what counts as its front.
        hit = {distance, glm::dot(glm::cross(ac, ab), way) < 0};
    }
    return hit;
}

static const std::vector<std::vector<std::string>> Samples = {{"22.22", "23.32", "...42", "12.32", "12.22"},
                                                              {"11122", "1...2", "1.3..", "2..31", "22.11"},
                                                              {"12222", "13342", "23442", "23331", "22211"},
                                                              {"11.14", "14.31", "...21", "13421", "41211"}};

TEST(GroundMesh, LooksSolidFromAboveAndFromTheCamera) {
    for (GroundLook look :
         {GroundLook::Placed, GroundLook::Held, GroundLook::Unexplored, GroundLook::FromAfar}) {
        for (const auto& rows : Samples) {
            MeshData mesh = MakeGround(Plan(rows), {}, look, 5);
            for (const Vector3& way :
                 {Vector3(0, -1, 0), Vector3(0.4f, -0.7f, 0.6f), Vector3(-0.5f, -0.7f, 0.1f)}) {
                // From -2.49 in steps of 0.13 this takes 39 samples up to 2.45, all just inside
                // the edges at 2.5.
                for (float x = -2.49f; x < 2.5f; x += 0.13f) {
                    for (float z = -2.49f; z < 2.5f; z += 0.13f) {
                        // Starts five lengths back, so that each ray passes through the point (x,
                        // 0.25, z) whatever its slant.
                        Vector3 from = Vector3(x, 0.25f, z) - 5.0f * way;
                        EXPECT_TRUE(Cast(mesh, from, way).front)
                            << "a hole or a wrong side at " << x << ", " << z;
                    }
                }
            }
        }
    }
}

TEST(GroundMesh, CarriesEveryTileAtItsHeight) {
    for (const auto& rows : Samples) {
        GroundPlan plan = Plan(rows);
        MeshData mesh = MakeGround(plan, {}, GroundLook::Placed, 5);
        for (int z = -2; z <= 2; z++) {
            for (int x = -2; x <= 2; x++) {
                float surface = 5 - Cast(mesh, {x, 5, z}, {0, -1, 0}).distance;
                // A tile of height h has its surface at (h + 1) * 0.25: a dot lies at 0.25 and a 3
                // at 1.
                EXPECT_NEAR(surface, static_cast<float>(plan.At(x, z) + 1) * 0.25f, 0.005f) << x << ", " << z;
            }
        }
    }
}

TEST(GroundMesh, ClosesUpWithItsNeighbor) {
    // Both zones show each other the heights 2 1 . 3 1.
    MeshData west =
        MakeGround(Plan({"22212", "21111", ".....", "13233", "11111"}), {}, GroundLook::Placed, 1);
    // The last column in the west and the first in the east agree, while the other tiles and the
    // seeds differ, so neither may sway the shared edge.
    MeshData east =
        MakeGround(Plan({"21112", "12111", "..222", "33111", "11111"}), {}, GroundLook::Placed, 2);
    EXPECT_FLOAT_EQ(west.bounds.Max().x, 2.5f);
    EXPECT_FLOAT_EQ(east.bounds.Min().x, -2.5f);
    for (float z = -2.49f; z < 2.5f; z += 0.01f) {
        // Slightly inside the rim, since rounding could make a ray exactly on it miss and return
        // 1000.
        float left = Cast(west, {2.4999f, 5, z}, {0, -1, 0}).distance;
        float right = Cast(east, {-2.4999f, 5, z}, {0, -1, 0}).distance;
        EXPECT_NEAR(left, right, 0.005f) << z;
    }
}

TEST(GroundMesh, IsTheSameEachTime) {
    GroundPlan plan = Plan(Samples[0]);
    // Compares the raw memory of the vertices, so the slightest difference counts; the indices are
    // left out.
    auto bytes = [&](uint32_t seed) {
        MeshData mesh = MakeGround(plan, {}, GroundLook::Placed, seed);
        return std::string(reinterpret_cast<const char*>(mesh.vertices.data()),
                           mesh.vertices.size() * sizeof(Vertex));
    };
    EXPECT_TRUE(bytes(5) == bytes(5));
    EXPECT_FALSE(bytes(5) == bytes(6));
}

TEST(GroundMesh, StaysLeanOverAllZones) {
    auto average = [](const char* file, GroundLook look) {
        auto all = ParseJson(ReadFile(Folders::Content() / "zones" / file).value());
        size_t triangles = 0;
        for (const auto& [name, zone] : all.items()) {
            triangles +=
                MakeGround(Plan(zone.at("sectionPattern")), {}, look, static_cast<uint32_t>(TextHash(name)))
                    .Triangles();
        }
        // Whole-number division rounds down, and the file must name at least one zone.
        return triangles / all.size();
    };
    EXPECT_LE(average("zones.json", GroundLook::Placed), 1000u);
    EXPECT_LE(average("zones.json", GroundLook::FromAfar), 500u);
    EXPECT_LE(average("uncharted-zones.json", GroundLook::Unexplored), 300u);
}

}  // namespace keepfront
