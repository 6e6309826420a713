/*
 * Checks the geometry of the line graphics and of the curve that feeds one of them, by comparing
 * vertices, indices and texture coordinates with values worked out by hand. Meshes are filled on
 * request through MeshOf, so no frame has to pass between changing a line and looking at it. A
 * spline turns anchors into handles, then into evenly spaced parameters, and UISplineRenderer
 * passes the resulting points on to a line renderer. Vertices come in pairs, one on either side of
 * the line, which is why the tests index them by twos.
 */
#include "dormant/lines/UILine.h"
#include "dormant/lines/UISplineRenderer.h"
#include "engine/ui/Canvas.h"
#include "tests/Stage.h"

namespace keepfront {

struct LineStage : Stage {
    Canvas* canvas = Add<Canvas>();

    template <class T>
    T* Make() {
        return SceneObject::Create("line", &canvas->GetTransform())->Add<T>();
    }
    static UiMesh MeshOf(const Graphic& line) {
        UiMesh mesh;
        line.Fill(mesh);
        return mesh;
    }
};

static void ExpectNear(const Vector2& a, const Vector2& b) {
    EXPECT_NEAR(a.x, b.x, 1e-3f);
    EXPECT_NEAR(a.y, b.y, 1e-3f);
}

// Three points give three pairs of vertices and two quads of six indices. Half the width is 1, so
// at the corner (1, 0) the two sides meet at (1 - 1, 0 + 1) = (0, 1) and (1 + 1, 0 - 1) = (2, -1).
TEST(Lines, KeepTheirWidthAroundCorners) {
    LineStage stage;
    auto* line = stage.Make<UILine>();
    line->width = 2;
    line->positions = {{0, 0}, {1, 0}, {1, 3}};
    line->gradient.keys = {{0, {0, 0, 0, 1}}, {1, {1, 1, 1, 1}}};
    UiMesh mesh = stage.MeshOf(*line);
    ASSERT_EQ(mesh.vertices.size(), 6u);
    EXPECT_EQ(mesh.indices.size(), 12u);
    ExpectNear(mesh.vertices[2].position, {0, 1});
    ExpectNear(mesh.vertices[3].position, {2, -1});
    // The corner lies 1 along a way of 1 + 3 = 4, and the gradient from black to white gives 0.25
    // there. An index past the last point counts as the end, 1.
    EXPECT_NEAR(mesh.vertices[2].color.r, 0.25f, 1e-3f) << "by the way gone";
    EXPECT_EQ(line->GetNormalizedDistanceAtPoint(1), 0.25f);
    EXPECT_EQ(line->GetNormalizedDistanceAtPoint(9), 1);

    Texture dash(Image(64, 8));
    line->SetTexture(&dash);
    line->lineType = LineType::Dotted;
    line->textureOffset = 0.5f;
    line->positions = {{0, 0}, {128, 0}};
    mesh = stage.MeshOf(*line);
    EXPECT_EQ(mesh.vertices[0].uv[0].x, 0.5f);
    EXPECT_EQ(mesh.vertices[2].uv[0].x, 2.5f);
}

TEST(Lines, OddPointsNeverBreakTheMesh) {
    LineStage stage;
    auto* line = stage.Make<UILine>();
    auto* joined = stage.Make<UILineRenderer>();
    auto* straight = stage.Make<UIStraightLineRenderer>();
    // No point, a single one, two that coincide, a line that turns straight back, and one whose
    // first step has no length. Directions and joints can't simply be divided out of these.
    for (const std::vector<Vector2>& points : {std::vector<Vector2>{},
                                               {{1, 1}},
                                               {{1, 1}, {1, 1}},
                                               {{0, 0}, {5, 0}, {0, 0}},
                                               {{0, 0}, {0, 0}, {3, 4}}}) {
        joined->SetPositions(points);
        for (LineType type : {LineType::Continuous, LineType::Dotted}) {
            line->positions = points;
            line->lineType = type;
            for (const UiMesh& mesh : {stage.MeshOf(*line), stage.MeshOf(*joined), stage.MeshOf(*straight)}) {
                for (const UiVertex& vertex : mesh.vertices) {
                    // One NaN or infinity among the three makes the sum non-finite, so a single
                    // test covers them.
                    EXPECT_TRUE(std::isfinite(vertex.position.x + vertex.position.y + vertex.uv[0].x));
                    // No point given lies further out than 5, so this bound catches a joint that
                    // shoots off where the line turns back.
                    EXPECT_LT(glm::length(vertex.position), 20);
                }
            }
        }
    }
}

TEST(Lines, JoinStretchAndClose) {
    LineStage stage;
    std::unique_ptr<Texture> texture = std::make_unique<Texture>(Image(8, 8));
    std::unique_ptr<Sprite> sprite = Sprite::Of(*texture);
    auto* line = stage.Make<UILineRenderer>();
    line->SetSprite(sprite.get());
    line->SetWidth(2);
    line->SetPositions({{0, 0}, {10, 0}, {10, 40}});
    UiMesh mesh = stage.MeshOf(*line);
    // The middle of three points gets 0.5. Measured by length it would be 10 / 50 = 0.2, as UILine
    // does it. The sides also come in the other order here, the right one first.
    EXPECT_EQ(mesh.vertices[2].uv[0].x, 0.5f) << "evenly, whatever the lengths";
    ExpectNear(mesh.vertices[2].position, {11, -1});
    ExpectNear(mesh.vertices[3].position, {9, 1});
    line->SetPositions({{0, 0}, {10, 0}, {10, 10}, {0, 10}});
    // The closing quad reuses the first pair: four points still give 8 vertices, but four quads
    // and so 24 indices.
    line->SetLoop(true);
    mesh = stage.MeshOf(*line);
    EXPECT_EQ(mesh.vertices.size(), 8u);
    EXPECT_EQ(mesh.indices.size(), 8 * 3u);

    auto* straight = stage.Make<UIStraightLineRenderer>();
    straight->SetSprite(sprite.get());
    straight->SetEndPoint({100, 0});
    straight->hasStartCap = straight->hasEndCap = true;
    straight->startCapData = straight->endCapData = {CapType::Outer, 10, 0.25f};
    mesh = stage.MeshOf(*straight);
    std::vector<std::pair<float, float>> along;
    for (size_t i = 0; i < mesh.vertices.size(); i += 2)
        along.emplace_back(mesh.vertices[i].position.x, mesh.vertices[i].uv[0].x);
    // Either cap is 10 long and takes a quarter of the texture, which leaves 0.25 to 0.75 for the
    // stretch from 0 to 90.
    EXPECT_EQ(along, (std::vector<std::pair<float, float>>{{-10, 0}, {0, 0.25f}, {90, 0.75f}, {100, 1}}));
}

TEST(Curves, RunEvenlyThroughTheirAnchors) {
    LineStage stage;
    auto* spline = stage.Make<UIBezierSpline>();
    spline->SetPoints({{{0, 0}}, {{200, 0}}, {{200, 100}}});
    spline->Linearize();
    // Handles lie straight on the way to the next anchor, 50 of 200 from the first and 30 of 100
    // from the middle one.
    ExpectNear((*spline)[0].Point().nextPosition, {50, 0});
    ExpectNear((*spline)[1].Point().nextPosition, {200, 30});
    // The parameter counts segments and not length: 0.5 is the middle anchor, though 200 of the
    // 300 units lie before it. Without a loop, values below 0 stay at the start.
    ExpectNear(spline->Evaluate(0.5f), {200, 0});
    ExpectNear(spline->Evaluate(-1), {0, 0});
    EvenlySpacedTsContainer even = spline->CalculateEvenlySpacedTs(10, 3);
    EXPECT_NEAR(even.splineLength, 300, 3);
    EXPECT_EQ(even.evenlySpacedTs.front(), 0);
    EXPECT_EQ(even.evenlySpacedTs.back(), 1);
    size_t count = even.evenlySpacedTs.size();
    // The step into the last entry is left out. The others may differ from 15 by 4, and the share
    // of the way must equal the share of the index.
    for (size_t i = 1; i + 1 < count; i++) {
        float step = glm::distance(spline->Evaluate(even.evenlySpacedTs[i]),
                                   spline->Evaluate(even.evenlySpacedTs[i - 1]));
        EXPECT_NEAR(step, 15, 4);
        EXPECT_NEAR(even.GetPercentageAtNormalizedT(even.evenlySpacedTs[i]), i / (count - 1.0f), 1e-4f);
    }
    spline->loop = true;
    ExpectNear(spline->Evaluate(-0.25f), spline->Evaluate(0.75f));
    ExpectNear(spline->Evaluate(1), spline->Evaluate(0));

    auto* drawn = stage.Make<UISplineRenderer>();
    drawn->renderer = stage.Make<UILineRenderer>();
    drawn->spline = spline;
    drawn->UpdateRenderer();
    EXPECT_TRUE(drawn->renderer->Loop());
    // On a closed curve the parameters 0 and 1 give the same place, so the last is dropped and the
    // loop of the renderer closes the gap.
    EXPECT_EQ(drawn->renderer->NumPositions(),
              static_cast<int>(drawn->EvenlySpacedPoints().evenlySpacedTs.size()) - 1);

    UIBezierPoint point({{0, 0}, {-1, 0}, {5, 0}}, HandleMode::Mirrored);
    point.SetPreviousPosition({1, 2});
    ExpectNear(point.Point().nextPosition, {-1, -2});
    point = UIBezierPoint({{0, 0}, {-1, 0}, {5, 0}}, HandleMode::Aligned);
    point.SetPreviousPosition({1, 2});
    // Aligned turns the other handle but keeps its length of 5: (-1, -2) has length sqrt(5), hence
    // the division. Mirrored takes over the length as well.
    ExpectNear(point.Point().nextPosition, Vector2(-1, -2) * 5.0f / std::sqrt(5.0f));
}

}  // namespace keepfront
