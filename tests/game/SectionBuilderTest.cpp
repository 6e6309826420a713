/*
 * Tests how a zone's grid of nodes turns into tiles, ground and props. A TileRule compares the
 * four corners of a cell with a step and yields a matrix that places the piece; SectionBuilder
 * applies such rules to the cells of a pattern with the tile systems that its biome offers. The
 * Builder fixture shares one small pattern, biome and piece among its tests, which change them
 * before they make a builder. The remaining tests cover repainting, swapped materials, the choice
 * of props and the growth on the land around.
 */
#include "dormant/util/SwapMaterials.h"
#include "dormant/util/VertexColor.h"
#include "game/board/ZoneFactory.h"
#include "game/board/biome/Growth.h"
#include "game/board/biome/PropsCollection.h"
#include "game/board/biome/PropsSpawner.h"
#include "game/board/biome/SectionBuilder.h"
#include "game/data/zones/ZoneRootData.h"
#include "tests/Stage.h"

namespace keepfront {

// The states are seen from the tile's step, not from the corner: at step 1 a corner of height 0 is
// Greater, because the step is above it, and a corner of height 2 is Less.
constexpr NodeState E = NodeState::Equal, G = NodeState::Greater, L = NodeState::Less, B = NodeState::Border;

// A cell in the middle of a zone whose corners have these heights.
struct Cell {
    // The conversion below hands out the addresses of these nodes, so corners taken from a cell
    // are valid as long as that cell lives. A temporary cell passed to Match lasts until the full
    // expression ends, which is enough.
    std::array<SectionNode, 4> nodes;

    Cell(std::array<int, 4> heights) {
        for (size_t i = 0; i < 4; i++)
            nodes[i] = {.position = glm::ivec3(2, 0, 2) + CornerOffsets[i], .height = heights[i]};
    }
    operator CornerNodes() const { return {&nodes[0], &nodes[1], &nodes[2], &nodes[3]}; }
};

// Height validity and border reading are fixed here, so that in the test of turns and mirrors the
// corner heights alone decide whether a rule fits.
static std::optional<Matrix> Match(const TileRule& rule, const CornerNodes& corners, int step = 1) {
    return rule.Match(corners, HeightValidity::All, step, BorderInterpretation::Empty);
}

TEST(TileRule, TurnsAndMirrorsToFit) {
    using enum TransformVariant;
    // Corners run round the cell from its low x and z. A tile lies where a corner is lower than its step.
    struct {
        // G L E E shows why a mirror is needed. Heights 2 0 1 1 read as L G E E, which runs the
        // other way round the cell, so no turn of the rule produces it, while a mirror along x
        // does.
        CornerStates rule;
        TransformVariant variant;
        std::array<int, 4> heights;
        // Left empty where the rule must not fit; the loop takes the presence of x as the expected
        // outcome.
        std::optional<Vector3> x, z;  // where the piece's own axes point
    } cases[] = {
        {{G, E, E, E}, Fixed, {0, 1, 1, 1}, Vector3(1, 0, 0), Vector3(0, 0, 1)},
        {{G, E, E, E}, Fixed, {1, 0, 1, 1}, {}, {}},
        {{G, E, E, E}, Rotated, {1, 0, 1, 1}, Vector3(0, 0, 1), Vector3(-1, 0, 0)},  // 270 degrees
        {{G, E, E, E}, Rotated, {1, 1, 1, 0}, Vector3(0, 0, -1), Vector3(1, 0, 0)},  // 90 degrees
        {{G, E, E, G}, MirrorX, {1, 0, 0, 1}, Vector3(-1, 0, 0), Vector3(0, 0, 1)},
        {{G, E, E, E}, MirrorX, {1, 1, 1, 0}, {}, {}},
        {{G, E, E, E}, MirrorZ, {1, 1, 1, 0}, Vector3(1, 0, 0), Vector3(0, 0, -1)},
        {{G, E, E, E}, MirrorXZ, {1, 1, 0, 1}, Vector3(-1, 0, 0), Vector3(0, 0, -1)},
        {{G, L, E, E}, Rotated, {2, 0, 1, 1}, {}, {}},
        {{G, L, E, E}, RotatedMirror, {2, 0, 1, 1}, Vector3(-1, 0, 0), Vector3(0, 0, 1)},
        {{G, L, E, E},
         RotatedMirror,
         {0, 1, 1, 2},
         Vector3(0, 0, 1),
         Vector3(1, 0, 0)},  // mirrored, then 90 degrees
    };
    for (const auto& [states, variant, heights, x, z] : cases) {
        SCOPED_TRACE(fmt::format("{} for {}", NameOf(variant), fmt::join(heights, " ")));
        auto placing = Match({.nodeStates = states, .transformVariant = variant}, Cell(heights));
        ASSERT_EQ(placing.has_value(), x.has_value());
        if (!placing) continue;
        EXPECT_LT(glm::distance(Vector3((*placing)[0]), *x), 1e-5f);
        EXPECT_LT(glm::distance(Vector3((*placing)[2]), *z), 1e-5f);
        // The piece's own corners must come to lie where the states were found.
        for (size_t i = 0; i < 4; i++) {
            // Corners are measured from the middle of the cell, since the piece turns about it.
            // For G E E E rotated onto heights 1 0 1 1, corner 0 at (-0.5, 0, -0.5) goes to (0.5,
            // 0, -0.5), which is offset (1, 0, 0), the low corner 1.
            Vector3 own = Vector3(CornerOffsets[i]) - Vector3(0.5f, 0, 0.5f);
            // The fourth component is 0, so the matrix turns the corner without moving it by the
            // tile's position. Rounding removes the small errors of the rotation, as find compares
            // whole numbers.
            glm::ivec3 there = glm::round(Vector3(*placing * Vector4(own, 0)) + Vector3(0.5f, 0, 0.5f));
            size_t corner = std::ranges::find(CornerOffsets, there) - CornerOffsets.begin();
            NodeState found = heights[corner] < 1 ? G : heights[corner] > 1 ? L : E;
            EXPECT_EQ(states[i], found) << "corner " << i;
        }
    }
}

TEST(TileRule, SeesBordersAsItsLayerDoes) {
    Section section;
    section.Initialize();
    CornerNodes west =
        section.GetCornerNodes({0, 0, 2});  // border nodes at z 2 and 3, the second where roads leave
    // The first and the last corner lie on the border at x 0, so these two differ between the sets
    // of states while the inner corners stay Equal. The same four nodes fit all three sets,
    // depending on the validity and on how borders are read.
    CornerStates byHeight{E, E, E, E}, border{B, E, E, B}, road{L, E, E, B};
    auto matches = [&](const CornerStates& states, HeightValidity validity, BorderInterpretation border) {
        return TileRule{.nodeStates = states}.Match(west, validity, 1, border).has_value();
    };
    EXPECT_TRUE(matches(byHeight, HeightValidity::Ground, BorderInterpretation::Empty));
    EXPECT_TRUE(matches(border, HeightValidity::Ground, BorderInterpretation::Border));
    EXPECT_TRUE(matches(road, HeightValidity::Path, BorderInterpretation::Empty));
}

TEST(TileRule, NumbersItsVariants) {
    TileRule rule{.nodeStates = {G, E, E, E}, .transformVariant = TransformVariant::Rotated};
    rule.UpdateRuleIDs();
    // The order follows the turns. Read as one bit for each corner, the low corner moves from 0 to
    // 3, 2 and 1 by steps of 90 degrees, which gives 1, 8, 4 and 2.
    EXPECT_EQ(rule.ruleIds, (std::vector{1, 8, 4, 2}));
}

// Stage is declared first and thus outlives the other members. Biome, tile system and pattern are
// handed on by address, so a test can still alter them after SetUp and before its builder is
// rebuilt.
class Builder : public testing::Test {
protected:
    Stage stage;
    Biome biome;
    TileSystem tiles;
    std::unique_ptr<Template> piece = Template::FromText(
        R"({"name": "Piece", "components": [{"type": "MeshRenderer"}, {"type": "SectionObject"}]})", "piece");
    SectionPattern pattern;

    SectionBuilder* Make(Biome* of) {
        // The fixture's biome has no system called Unknown, so each test that uses it also shows
        // that an id without a match does not stop the others.
        auto* builder = stage.Add<SectionBuilder>([](SectionBuilder& one) {
            one.tileSystemsIds = {"Ground", "Unknown"};
        });
        builder->SetSectionPattern(&pattern);
        builder->SetBiome(of);
        return builder;
    }

    void SetUp() override {
        pattern.name = "Test";
        pattern.section.Initialize();
        biome.descriptorsList = {{"Ground", &tiles}};
        biome.entryPointProp = piece.get();
        // Tiles that are not combined remain separate children of the builder, which is what the
        // tests count.
        tiles.shouldCombine = false;
        // One low corner with three at the step fits in four turns, so a single low node is
        // surrounded by four tiles, one in each cell that touches it.
        tiles.tiles = {{.rule = {.nodeStates = {E, E, E, G}, .transformVariant = TransformVariant::Rotated},
                        .tileObjects = {{piece.get()}}}};
    }
};

TEST_F(Builder, LaysTilesWhereTheyFit) {
    pattern.section[{2, 0, 3}]->height = 0;
    SectionBuilder* preview = Make(&biome);
    preview->Rebuild(true);
    EXPECT_EQ(preview->GetTransform().ChildCount(), 0u) << "a preview has no tiles";

    // A fresh builder is made for each state of the pattern, because one that has built its tiles
    // does not build them again.
    SectionBuilder* builder = Make(&biome);
    builder->Rebuild(false);
    // Round the low node, at the height of its neighbors.
    ASSERT_EQ(builder->GetTransform().ChildCount(), 4u);
    // The first tile belongs to the cell from (1, 2) to (2, 3). Its middle (1.5, 2.5), less 3 for
    // the middle of the section, gives -1.5 and -0.5.
    EXPECT_EQ(builder->GetTransform().Child(0)->LocalPosition(), Vector3(-1.5f, 0.25f, -0.5f));
    builder->Rebuild(false);
    EXPECT_EQ(builder->GetTransform().ChildCount(), 4u) << "it builds once";

    // The node is still low, so the rule would fit as before; being invisible is what keeps the
    // tiles away.
    pattern.section[{2, 0, 3}]->isVisible = false;
    SectionBuilder* hole = Make(&biome);
    hole->Rebuild(false);
    EXPECT_EQ(hole->GetTransform().ChildCount(), 0u);
}

TEST_F(Builder, TurnsEntryPointsTowardTheirRoad) {
    biome.entryPointProp = Template::Load("board/Nest");  // its sill lies in front
    // The road of the third case does not touch the entry point at (3, 0, 3), and the nest is
    // expected to face along z all the same.
    const std::pair<glm::ivec3, Vector3> cases[] = {
        {{3, 0, 4}, {0, 0, 1}}, {{2, 0, 3}, {-1, 0, 0}}, {{6, 0, 6}, {0, 0, 1}}};
    for (const auto& [road, forward] : cases) {
        // Starting over removes the road and the entry point of the case before.
        pattern.section.Initialize();
        for (const glm::ivec3& at : {glm::ivec3(3, 0, 3), road}) {
            pattern.section[at]->height = 0;
            pattern.section[at]->isPath = true;
        }
        pattern.section[{3, 0, 3}]->isEntryPoint = true;
        tiles.tiles.clear();
        SectionBuilder* builder = Make(&biome);
        builder->Rebuild(true);
        // The nest is part of the builder's own mesh and not a child, hence the bounds are read
        // there and the count of children stays 0.
        Bounds nest = builder->Get<MeshRenderer>()->mesh->GetBounds();
        EXPECT_NEAR(nest.Min().y, 0.25f, 0.01f);
        // The entry point is in the middle of the section, at the builder's origin. The sill pulls
        // the centre of the bounds off that origin, so a positive product means that it points
        // toward the road.
        EXPECT_GT(glm::dot(nest.center, forward), 0.02f) << road.x << ", " << road.z;
        EXPECT_EQ(builder->GetTransform().ChildCount(), 0u);
    }
}

TEST_F(Builder, NeedsABiome) {
    Make(nullptr)->Rebuild(false);
    EXPECT_EQ(stage.errors, std::vector<std::string>{"biome is null"});
}

TEST_F(Builder, MakesTheWholeGroundOfEveryZone) {
    const ZoneRootData& zones = ZoneRootData::Load();
    for (Biome* land : Biome::GetBiomes()) {
        ASSERT_TRUE(land);
        SectionBuilder* builder = Make(land);
        builder->SetSectionPattern(zones.GetZoneSectionPattern(ZoneId("ZoneC1_001")));
        builder->Rebuild(true);
        const MeshRenderer* ground = builder->Get<MeshRenderer>();
        EXPECT_GT(ground->mesh->Data().Triangles(), 400u) << "also as a preview";
        EXPECT_EQ(ground->SharedMaterial(), Assets::Load<Material>("materials/Ground"));
        EXPECT_EQ(builder->GetTransform().ChildCount(), 0u) << "one mesh, nothing below";
        // Clearing empties the mesh and also lifts the rule of building once, so the next Rebuild
        // has to fill it again, this time not as a preview.
        builder->Clear();
        EXPECT_TRUE(ground->mesh->Data().vertices.empty());
        builder->Rebuild(false);
        EXPECT_FALSE(ground->mesh->Data().vertices.empty());
    }
    // The message is evaluated just when the check fails, so front() is not called on an empty
    // list.
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

TEST_F(Builder, ShowsAZoneInTheHandOnItsTornBlock) {
    SectionBuilder* builder = Make(Biome::GetBiomes().front());
    builder->previewMaterialId = "GroundInHand";
    builder->Rebuild(false);
    const MeshRenderer* ground = builder->Get<MeshRenderer>();
    // Takes the vertices within 0.01 of the lowest point and doubles their largest x, which is the
    // full width for a mesh centred on x 0. It reads the mesh anew at each call, as switching the
    // preview changes the shape.
    auto below = [&] {  // how wide the block is at its lower end
        float width = 0, lowest = ground->mesh->GetBounds().Min().y;
        for (const Vertex& one : ground->mesh->Data().vertices) {
            if (one.position.y < lowest + 0.01f) width = std::max(width, one.position.x * 2);
        }
        return width;
    };
    EXPECT_FLOAT_EQ(below(), 5);
    // The switch has to change shape and material together, and switching back has to restore
    // both.
    builder->SetPreviewMaterial(true);
    EXPECT_LT(below(), 4);
    EXPECT_EQ(ground->SharedMaterial(), Assets::Load<Material>("materials/GroundInHand"));
    builder->SetPreviewMaterial(false);
    EXPECT_FLOAT_EQ(below(), 5);
    EXPECT_EQ(ground->SharedMaterial(), Assets::Load<Material>("materials/Ground"));
}

TEST(VertexColor, PaintsItsOwnCopy) {
    Stage stage;
    // A single vertex is enough here; the triangle that names it three times just makes the mesh
    // complete.
    Mesh shared(MeshData{.vertices = {{.paint = {1, 2, 3}}}, .indices = {0, 0, 0}});
    SceneObject* object = SceneObject::Create("Stone");
    auto* renderer = object->Add<MeshRenderer>([&](MeshRenderer& one) { one.mesh = &shared; });
    auto* painter = object->Add<VertexColor>();
    // The second round paints a mesh that has been painted before, so the colour must be replaced
    // and not mixed with the earlier one. A red of 1 becomes the byte 255.
    for (float red : {0.0f, 1.0f}) {
        painter->color = {red, 1, 0};
        painter->UpdateMesh();
        EXPECT_EQ(renderer->mesh->Data().vertices[0].paint, (Paint{static_cast<uint8_t>(red * 255), 255, 0}));
    }
    EXPECT_EQ(shared.Data().vertices[0].paint, (Paint{1, 2, 3}));
}

TEST(SwapMaterials, PutsEachInPlaceOfItsOriginal) {
    Stage stage;
    Material grass, snow, rock;
    SceneObject* hill = SceneObject::Create("Hill");
    std::vector<MeshRenderer*> parts;
    for (Material* material : {&grass, &rock}) {
        parts.push_back(SceneObject::Create("Part", &hill->transform)->Add<MeshRenderer>());
        parts.back()->SetSharedMaterial(material);
    }
    // The two lists belong together by position: grass at index 0 gives way to snow at index 0.
    // Rock is not listed and stays. The component sits on the hill, so it has to reach the
    // renderers of the children.
    hill->Add<SwapMaterials>([&](SwapMaterials& swap) {
            swap.originalMaterials = {&grass};
            swap.replaceMaterials = {&snow};
        })
        ->Execute();
    EXPECT_EQ(parts[0]->SharedMaterial(), &snow);
    EXPECT_EQ(parts[1]->SharedMaterial(), &rock);
}

TEST(PropsSpawner, TakesTheCollectionsThatTheBiomeHas) {
    Stage stage;
    Biome biome;
    PropsCollection trees;
    biome.descriptorsList = {{"Trees", &trees}};
    PropsSpawner& spawner =
        *ZoneFactory::Instance().InstantiatePropsSpawner(SceneObject::Create("Zone")->transform);
    // Biome and ids must be set before Initialize, which looks the ids up. Stones is unknown to
    // this biome and is skipped, without leaving a gap in the result.
    spawner.SetBiome(&biome);
    spawner.propsCollectionsIds = {"Stones", "Trees"};
    spawner.Initialize();
    EXPECT_EQ(spawner.propsCollections, std::vector{&trees});
}

TEST(Growth, LeavesRoomAndComesBackTheSame) {
    Stage stage;
    const Biome& biome = *Biome::GetBiomes().front();
    Transform& ground = SceneObject::Create("Ground")->transform;
    int grown = 0, tiles = 0;
    for (int x = 3; x < 43; x++) {
        for (int z = -20; z < 20; z++, tiles++) {
            SceneObject* first = Grow(biome, {x, z}, 2, ground);
            if (!first) continue;
            grown++;
            const Bounds& bounds = first->Get<MeshRenderer>()->mesh->GetBounds();
            EXPECT_LT(bounds.Max().y, 0.8f) << "lower than a tower";
            // Growing again at the same place must give the same mesh and rotation, so the choice
            // has to come from the place and not from how many calls went before.
            SceneObject* again = Grow(biome, {x, z}, 2, ground);
            EXPECT_EQ(again->Get<MeshRenderer>()->mesh, first->Get<MeshRenderer>()->mesh);
            EXPECT_EQ(again->transform.LocalRotation(), first->transform.LocalRotation());
        }
    }
    // The field has 40 * 40 = 1600 tiles, so between 400 and 560 of them may carry growth.
    EXPECT_NEAR(static_cast<float>(grown) / static_cast<float>(tiles), 0.3f, 0.05f);
    EXPECT_FALSE(Grow(biome, {7, 3}, 0, ground)) << "a road";
    EXPECT_FALSE(Grow(biome, {1, -2}, 2, ground)) << "the headquarters' zone";
}

}  // namespace keepfront
