/*
 * Draws small scenes into an offscreen window and judges the pictures by the colours at places in
 * the world, often by setting one place against another. The Drawing fixture sets up sun, camera
 * and floor; a test adds boxes with Put, takes a frame with Picture and looks a place up with At.
 * At goes through the fixture's camera, so that one has to stand as it did when the picture was
 * taken. The tests at the end read no picture: they check camera geometry, particles, trails and
 * the window itself.
 */
#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Decal.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/NumberTexture.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/TrailRenderer.h"
#include "engine/scene/Layers.h"
#include "presentation/world/FogSea.h"
#include "tests/Stage.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

// A box that stands on y = 0.
static MeshData Box(const Vector3& size, Paint paint) {
    MeshData box;
    for (int axis = 0; axis < 3; axis++) {
        for (float side : {-1.0f, 1.0f}) {
            Vector3 normal{0}, u{0}, v{0};
            normal[axis] = side;
            u[(axis + 1) % 3] = 1;
            // v turns over with the side, so opposite faces wind the same way seen from outside.
            // Without that, one of each pair would show its back.
            v[(axis + 2) % 3] = side;
            uint32_t first = static_cast<uint32_t>(box.vertices.size());
            for (Vector2 corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, 1), Vector2(1, -1)}) {
                Vector3 place = (normal + u * corner.x + v * corner.y) * size * 0.5f;
                box.vertices.push_back(
                    {.position = place + Vector3(0, size.y / 2, 0), .normal = normal, .paint = paint});
            }
            for (uint32_t i : {0, 1, 2, 0, 2, 3}) box.indices.push_back(first + i);
        }
    }
    box.bounds = {{0, size.y / 2, 0}, size * 0.5f};
    return box;
}

TEST(Mesh, LosesItsSmallPartsFromAfarButNoLight) {
    MeshData body = Box({1, 1, 1}, {}), knob = Box(Vector3(0.03f), {}),
             lamp = Box(Vector3(0.03f), {.glow = 32});
    std::vector<PlacedMesh> parts = {{&body, Matrix(1)}};
    for (int i = 0; i < 3; i++) {
        parts.push_back({&knob, glm::translate(Matrix(1), {0.3f * i, 1.2f, 0})});
        parts.push_back({&lamp, glm::translate(Matrix(1), {0.3f * i, 1.2f, 0.3f})});
    }
    Mesh whole(Merge(parts));
    // A box has 12 triangles, and the body, three knobs and three lamps make 7 boxes. From afar
    // the knobs go, but the lamps of the same size stay because they glow, which leaves 4.
    EXPECT_EQ(whole.Data().Triangles(), 7 * 12u);
    EXPECT_EQ(whole.FromAfar().Data().Triangles(), 4 * 12u);
}

// A small scene, seen from above at a slant: a floor up to the horizon, and things on it.
class Drawing : public testing::Test {
protected:
    Stage stage;
    Camera* camera = nullptr;

    void SetUp() override {
        Window::Open(WindowKind::Offscreen, {320, 180});
        Quality::SetLevel(QualityLevel::Medium);
        // The direction points towards the sun: it stands to the left at 45 degrees, so a box's
        // shadow falls to the right, as far as the box is high.
        Sun::Current().direction = glm::normalize(Vector3(-1, 1, 0));
        Globals().EnableKeyword("_CLEAR");
        camera = stage.Add<Camera>([](Camera& one) {
            one.background = {0, 0, 1, 1};
            one.fieldOfView = 40;
        });
        camera->GetTransform().SetPosition({0, 6, -10});
        camera->GetTransform().LookAt({0, 1, 0});
        // The floor is 0.1 thick and stands at -0.1, so its top is at y = 0, where the tests look
        // for shadows.
        Put({0, -0.1f, 0}, {16, 0.1f, 60}, {200, 200, 200});
    }

    MeshRenderer* Put(const Vector3& place, const Vector3& size, Paint paint) {
        auto* made = stage.Add<MeshRenderer>([&](MeshRenderer& one) { one.SetOwnMesh(Box(size, paint)); });
        made->GetTransform().SetPosition(place);
        return made;
    }

    // A camera that draws the layer UI over the first one's picture.
    Camera* PutOnTop() {
        Camera* over = stage.Add<Camera>([](Camera& one) { one.isOverlay = true; });
        over->fieldOfView = camera->fieldOfView;
        over->layers = Layers::Mask(Layers::UI);
        const Transform& place = camera->GetTransform();
        // The same place, turn and angle of view put a point of the world on the same pixel for
        // both cameras, which At relies on. They are copied once; later moves of the first camera
        // aren't followed.
        over->GetTransform().SetPositionAndRotation(place.Position(), place.Rotation());
        camera->stack.push_back(over);
        return over;
    }

    Image Picture() {
        stage.Frames(1);
        Image picture = Window::Current().GetRenderer().Read();
        // With KEEPFRONT_PICTURES set to a folder, each picture is also written there under the
        // test's name, so of several in one test the last remains.
        if (const char* folder = std::getenv("KEEPFRONT_PICTURES")) {
            const char* test = testing::UnitTest::GetInstance()->current_test_info()->name();
            picture.Write(std::filesystem::path(folder) / (std::string(test) + ".png"));
        }
        return picture;
    }

    Color At(const Image& picture, const Vector3& place) {
        Vector3 point = camera->WorldToScreen(place);
        // The screen counts y from the bottom and the picture from the top: at a height of 180, y
        // = 0 is row 179. What comes back is the colour of whatever covers the place, so the place
        // must be in view.
        return picture.At(static_cast<int>(point.x), picture.height - 1 - static_cast<int>(point.y));
    }
};

static float Grey(const Color& color) { return (color.r + color.g + color.b) / 3; }

TEST_F(Drawing, ShowsTheSceneInItsLight) {
    Put({0, 0, 0}, {2, 2, 2}, {200, 200, 200});
    Image picture = Picture();
    EXPECT_GT(picture.At(160, 2).b, 0.9f) << "the background above the horizon";
    EXPECT_LT(picture.At(160, 2).r, 0.1f);
    // The box reaches from x = -1 to 1 and is 2 high, so its shadow covers the floor from 1 to 3:
    // x = 2 lies in the middle of it, and x = -3 on the sunny side.
    Color lit = At(picture, {-3, 0, 0}), shadowed = At(picture, {2, 0, 0});
    EXPECT_GT(Grey(lit), Grey(shadowed) + 0.15f) << "the box throws its shadow away from the sun";
    EXPECT_GT(shadowed.b, shadowed.r) << "shadows have a colour";
    EXPECT_GT(Grey(At(picture, {0, 2, 0})), Grey(At(picture, {0, 1, -1})) + 0.05f)
        << "its top is brighter than its side";
}

TEST_F(Drawing, AMapMovesCornersAndTheirShadows) {
    MeshRenderer* box = Put({0, 0, 0}, {1, 2, 1}, {200, 0, 0});
    const std::vector<Vertex>& corners = box->mesh->Data().vertices;
    std::vector<Vector4> numbers;  // two frames: at rest, and 4 tiles to the left; then where they look
    for (float left : {0.0f, 4.0f}) {
        for (const Vertex& one : corners) numbers.emplace_back(one.position - left * Right, 0);
    }
    for (int frame = 0; frame < 2; frame++) {
        for (const Vertex& one : corners) numbers.emplace_back(one.normal, 0);
    }
    NumberTexture map(std::move(numbers));
    Image atRest = Picture();
    Material& material = box->OwnMaterial();
    material.EnableKeyword("_ANIMATED");
    material.SetTexture("_AnimationMap", &map);
    // These say where the positions start, where the normals start and how many corners a frame
    // has. A box has 24: positions fill 0 to 47 and normals 48 to 95, so the order of filling and
    // these numbers must change together.
    material.SetVector("_AnimationStart", {0, 2 * corners.size(), corners.size(), 0});
    auto isRed = [](const Color& color) { return color.r > 2 * color.g; };
    for (int frame : {0, 1}) {
        material.SetFloat("_AnimationFrame", static_cast<float>(frame));
        Image picture = Picture();
        float here = -4.0f * static_cast<float>(frame), there = -4 - here;
        EXPECT_TRUE(isRed(At(picture, {here, 1, -0.5f})));
        EXPECT_FALSE(isRed(At(picture, {there, 1, -0.5f})));
        // The shadow runs from 0.5 to 2.5 to the right of the box, so 1.2 lies within it. It has
        // to move along with the corners.
        EXPECT_LT(Grey(At(picture, {here + 1.2f, 0, 0})), Grey(At(picture, {there + 1.2f, 0, 0})) - 0.1f);
    }
    // At -1 the mesh shows its own corners again, although the map is still set.
    material.SetFloat("_AnimationFrame", -1);
    Vector3 front{0, 1, -0.5f};
    EXPECT_NEAR(Grey(At(Picture(), front)), Grey(At(atRest, front)), 0.02f) << "at rest it is lit as ever";
}

TEST_F(Drawing, ShadowsStaySharpWhateverWaitsFarAway) {
    Put({0, 0, 0}, {0.2f, 2, 0.2f}, {200, 200, 200})->shadow = Shadow::Still;
    // If the shadow map had to stretch down to this box, the thin post above would lose its narrow
    // shadow.
    Put({0, -1000, 0}, {5, 1, 5}, {200, 200, 200})->shadow = Shadow::Still;
    Image picture = Picture();
    float shadowed = Grey(At(picture, {1, 0, 0}));
    for (float side : {-0.3f, 0.3f}) EXPECT_GT(Grey(At(picture, {1, 0, side})), shadowed + 0.1f);
}

// Some drivers lose it while the machine sleeps.
TEST_F(Drawing, WhatIsDrawnOnceIsDrawnAnewAfterTheWindowWasAway) {
    stage.Add<FogSea>();
    Globals().SetVectors("_ZonePositions", {Vector4(0, 0, 0, 1)});
    auto draw = [this] {
        stage.Frames(1);
        return Window::Current().GetRenderer().Drawn().calls;
    };
    // The first frame also draws what is kept afterwards, so it needs more calls than the second.
    // The order of these two counts matters.
    const int all = draw(), usual = draw();
    EXPECT_LT(usual, all);
    for (bool isThere : {false, true}) Application::Focus(isThere);  // without a picture in between
    EXPECT_EQ(draw(), all);
    EXPECT_EQ(draw(), usual);
}

TEST_F(Drawing, CamerasChooseByLayerAndStack) {
    MeshRenderer* seen = Put({-2, 0, 0}, {1, 1, 1}, {255, 0, 0});
    MeshRenderer* hidden = Put({2, 0, 0}, {1, 1, 1}, {255, 0, 0});
    hidden->GetObject().layer = Layers::UI;
    camera->layers = ~Layers::Mask(Layers::UI);
    auto isRed = [](const Color& color) { return color.r > 2 * color.g; };
    Image picture = Picture();
    EXPECT_TRUE(isRed(At(picture, {-2, 0.5f, -0.5f})));
    EXPECT_FALSE(isRed(At(picture, {2, 0.5f, -0.5f})));

    // A camera on top sees only what the first leaves out, even behind other things.
    PutOnTop();
    // This wall stands between the camera and the right-hand box, yet the overlay has to show that
    // box.
    Put({2, 0, -2}, {3, 3, 0.2f}, {0, 255, 0});
    picture = Picture();
    EXPECT_TRUE(isRed(At(picture, {-2, 0.5f, -0.5f})));
    EXPECT_TRUE(isRed(At(picture, {2, 0.5f, -0.5f})));
    seen->GetObject().SetActive(false);
    EXPECT_FALSE(isRed(At(Picture(), {-2, 0.5f, -0.5f})));
}

TEST_F(Drawing, AStillShowsWhatItsCameraAloneSees) {
    Put({0, 0, 0}, {1, 1, 1}, {255, 0, 0})->GetObject().layer = Layers::UI;
    camera->layers = ~Layers::Mask(Layers::UI);
    Camera* over = PutOnTop();
    RenderTexture still(64, 36);
    auto showsRed = [&] {
        Color color = At(Window::Current().GetRenderer().Read(&still), {0, 0.5f, -0.5f});
        return color.r > 2 * color.g;
    };
    camera->target = &still;
    camera->Render();
    // Render draws this camera without the overlay in its stack, so the red box is missing.
    EXPECT_FALSE(showsRed());

    over->isOverlay = false;
    // Clearing only the depth keeps the picture that is already in the texture.
    over->clear = Clear::Depth;
    over->target = &still;
    over->Render();
    EXPECT_TRUE(showsRed()) << "another one may draw over it";
    // The texture ends with this test body, but the cameras live on in the fixture's stage and
    // mustn't keep pointing at it.
    camera->target = over->target = nullptr;
}

// Notes which renderers are marked, where they can be seen.
struct MaskPass : FramePass {
    Material mask{"SelectionMask"};

    MaskPass() { point = FramePoint::AfterOpaques; }
    // Runs after the opaque things, when their depth is known. With DepthTest::Equal a marked
    // surface leaves its trace only where it is the one seen. The result goes through Globals to
    // OutlinePass.
    void Draw(Painter& painter) override {
        RenderTexture& marked = painter.Temporary("_SelectionMaskTexture", painter.Width(), painter.Height(),
                                                  PixelFormat::Red8, false);
        painter.Fill(marked, {0, 0, 0, 0});
        painter.DrawRenderers({.renderingLayers = 8}, marked, &mask, DepthTest::Equal);
        Globals().SetTexture("_SelectionMaskTexture", &marked);
    }
};

// Draws a line round them over the picture.
struct OutlinePass : FramePass {
    Material line{"SelectionOutline"};

    void Draw(Painter& painter) override {
        // Needs the mask of the same frame, so MaskPass has to come first.
        painter.Blit(*Globals().GetTexture("_SelectionMaskTexture"), painter.CameraColor(), &line);
    }
};

TEST_F(Drawing, PassesDrawALineRoundWhatIsMarked) {
    Quality::SetLevel(QualityLevel::High);
    MeshRenderer* marked = Put({0, 0, 0}, {2, 2, 2}, {90, 90, 90});
    MaskPass mask;
    OutlinePass outline;
    mask.mask.SetInt("_Selected", 8);
    outline.line.SetVector("_MaskParams", {1, 1, 3, 0});
    outline.line.SetColor("_SelectedColor", {1, 0, 0, 1});
    Camera::OnBegin().Add([&](Camera& one) {
        one.AddPass(mask);
        one.AddPass(outline);
    });
    auto reds = [&] {
        Image picture = Picture();
        int count = 0;
        for (int x = 0; x < picture.width; x++) {
            Color color = picture.At(x, picture.height / 2);
            count += color.r > 0.8f && color.g < 0.3f;
        }
        return count;
    };
    EXPECT_EQ(reds(), 0);
    marked->renderingLayers = 8;
    int both = reds();
    // The middle row crosses the line twice, so 4 to 8 pixels mean about 2 to 4 on either side.
    EXPECT_GE(both, 4) << "a line on either side";
    EXPECT_LE(both, 8);
    Put({0, 0, -3}, {4, 4, 0.2f}, {90, 90, 90});
    EXPECT_EQ(reds(), 0) << "none round what is hidden";
}

TEST_F(Drawing, DecalsFallOnWhatSharesTheirMark) {
    MeshRenderer* ground = Put({0, 0, 0}, {6, 0.1f, 6}, {60, 60, 60});
    Material circle("RangeCircle");
    circle.SetColor("_Color", {1, 0, 0, 1});
    circle.SetVector("_Circle", {0, 0, 2, 0});
    Decal* decal = stage.Add<Decal>([&](Decal& one) { one.SetSharedMaterial(&circle); });
    decal->size = {5, 5, 5};
    decal->renderingLayers = 128;
    decal->GetTransform().SetLocalRotation(Euler(90, 0, 0));
    // Tiles count by their middle: 2.36 belongs to the tile at 2, which is just within the reach
    // of 2, and is coloured. The other point belongs to the tile at (2, 2), about 2.83 away.
    Vector3 edgeOfReach{2.36f, 0.1f, 0}, beyond{1.58f, 0.1f, 2};
    Image before = Picture();
    ground->renderingLayers = 128 | 1;
    EXPECT_GT(At(Picture(), edgeOfReach).r, At(before, edgeOfReach).r + 0.3f);
    EXPECT_LT(At(Picture(), beyond).r, At(before, beyond).r + 0.1f)
        << "its middle is farther than two tiles away";

    // A wider view makes the circle small on the screen, as distance would.
    camera->fieldOfView = 100;
    const Color middle = At(Picture(), {0, 0.1f, 0});
    EXPECT_GT(middle.r, middle.b + 0.3f) << "its dark rim leaves it free, also from far away";
}

TEST_F(Drawing, ShowsMistakesInsteadOfFailing) {
    std::filesystem::path content = Folders::Content();
    std::filesystem::create_directories(stage.folder / "shaders");
    // SetContent swaps the whole folder, so the real shaders have to be there beside the broken
    // one.
    std::filesystem::copy(content / "shaders", stage.folder / "shaders",
                          std::filesystem::copy_options::recursive);
    WriteFile(stage.folder / "shaders/Broken.glsl",
              "#include \"Mesh.glsl\"\nvoid main() {\n    nonsense;\n}\n");
    WriteFile(stage.folder / "odd.json", R"({"shader": "World", "values": {"_Map": "textures/nowhere"}})");
    Folders::SetContent(stage.folder);
    Material broken("Broken");
    stage.errors.clear();
    Put({0, 0, 0}, {2, 2, 2}, {90, 90, 90})->SetSharedMaterial(&broken);
    Color pink = At(Picture(), {0, 1, -1});
    EXPECT_GT(pink.r + pink.b, 1.5f);
    ASSERT_EQ(stage.errors.size(), 1u);
    EXPECT_TRUE(stage.errors[0].starts_with("shaders/Broken.glsl:3")) << stage.errors[0];

    Material* odd = Assets::Load<Material>("odd");
    ASSERT_TRUE(odd);
    EXPECT_EQ(odd->GetTexture("_Map"), Texture::Missing());
    EXPECT_EQ(stage.errors.back(), "odd.json: _Map: no texture 'textures/nowhere'");
}

TEST(Camera, FindsThePlaceBehindAPointOnTheScreen) {
    Stage stage;
    Camera* camera = stage.Add<Camera>();
    camera->GetTransform().SetPositionAndRotation({3, 8, -5}, Euler(50, 20, 0));
    const Vector3 place{2, 1, 4};
    for (bool isOrthographic : {false, true}) {
        camera->isOrthographic = isOrthographic;
        Vector3 point = camera->WorldToScreen(place);
        EXPECT_LT(glm::distance(camera->ScreenToWorld(point), place), 1e-3f);
        Ray ray = camera->ScreenToRay(point);
        // With a direction of length 1, this is the distance of the place from the ray's line.
        EXPECT_LT(glm::length(glm::cross(place - ray.origin, ray.direction)), 1e-3f);
    }
}

TEST(ParticleSystem, ThrowsItsParticlesAndLetsThemGo) {
    Stage stage;
    ParticleSystem* smoke = stage.Add<ParticleSystem>([](ParticleSystem& one) {
        one.rate = 30;
        one.burst = 5;
        one.duration = 0.5f;
        one.life = {1, 1};
        one.maxCount = 12;
    });
    EXPECT_EQ(smoke->Particles().size(), 5u);
    stage.Run(0.4f);
    // 5 at once and 30 a second would make 17 after 0.4 s.
    EXPECT_EQ(smoke->Particles().size(), 12u) << "never more than allowed";
    smoke->Particles()[3].position = {7, 0, 0};  // whoever moves them by hand is not overruled
    smoke->Particles()[3].velocity = {0, 0, 0};
    stage.Run(0.2f);
    EXPECT_FALSE(smoke->IsEmitting());
    EXPECT_EQ(smoke->Particles()[3].position, Vector3(7, 0, 0));
    stage.Run(1.2f);
    // Particles live for 1 s and none is thrown after 0.5 s, so by 1.8 s the last one is gone.
    EXPECT_FALSE(smoke->IsPlaying());
}

TEST(TrailRenderer, ReachesAsFarBackAsItsTime) {
    Stage stage;
    TrailRenderer* trail = stage.Add<TrailRenderer>([](TrailRenderer& one) { one.time = 0.5f; });
    DrawList list;
    auto length = [&] {
        list.Clear();
        trail->AddTo(list);
        float sum = 0;
        // The third column of the matrix is the piece's z axis, and its length is how long the
        // piece is.
        for (const DrawItem& item : list.items) sum += glm::length(Vector3(item.place[2]));
        return sum;
    };
    for (int i = 0; i < 60; i++) {
        trail->GetTransform().SetPosition({i * 0.2f, 0, 0});
        stage.Frames(1);
    }
    // At 30 frames a second, 0.5 s is 15 steps of 0.2 and makes 3, although the trail has
    // travelled nearly 12.
    EXPECT_NEAR(length(), 0.5f * 30 * 0.2f, 0.3f);
    trail->Clear();
    EXPECT_EQ(length(), 0);
}

TEST(Window, SaysWhyThereIsNone) {
    Stage stage;
    setenv("SDL_VIDEODRIVER", "none such", 1);
    try {
        Window::Open(WindowKind::Visible);
        ADD_FAILURE() << "there can be no window";
    } catch (const std::runtime_error& error) {
        EXPECT_TRUE(std::string_view(error.what()).starts_with("No window: no display answers ("))
            << error.what();
    }
    // Taken back before anything else opens a window, which would otherwise ask for the same
    // driver.
    unsetenv("SDL_VIDEODRIVER");
    stage.Frames(1);
    EXPECT_EQ(Window::Current().Size(), glm::ivec2(1280, 720)) << "the silent one is still there";
}

TEST(Window, AnswersWithoutAScreen) {
    Stage stage;
    Window& window = Window::Current();
    window.Resize({800, 600});
    stage.Add<Camera>();
    stage.Frames(3);
    EXPECT_EQ(window.Size(), glm::ivec2(800, 600));
    EXPECT_EQ(window.GetRenderer().Drawn().calls, 0);
    EXPECT_TRUE(stage.errors.empty());
}

}  // namespace keepfront
