#include "engine/core/Files.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Decal.h"
#include "engine/render/MeshRenderer.h"
#include "tests/Stage.h"

namespace keepfront {

// A box that stands on y = 0.
static MeshData Box(const Vector3& size, Paint paint) {
    MeshData box;
    for (int axis = 0; axis < 3; axis++) {
        for (float side : {-1.0f, 1.0f}) {
            Vector3 normal{0}, u{0}, v{0};
            normal[axis] = side;
            u[(axis + 1) % 3] = 1;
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

// A small scene, seen from above at a slant: a floor up to the horizon, and things on it.
class Drawing : public testing::Test {
protected:
    Stage stage;
    Camera* camera = nullptr;

    void SetUp() override {
        Window::Open(WindowKind::Offscreen, {320, 180});
        Sun::Current().direction = glm::normalize(Vector3(-1, 1, 0));
        Globals().EnableKeyword("_CLEAR");
        camera = stage.Add<Camera>([](Camera& one) {
            one.background = {0, 0, 1, 1};
            one.fieldOfView = 40;
        });
        camera->GetTransform().SetPosition({0, 6, -10});
        camera->GetTransform().LookAt({0, 1, 0});
        Put({0, -0.1f, 0}, {16, 0.1f, 60}, {200, 200, 200});
    }

    MeshRenderer* Put(const Vector3& place, const Vector3& size, Paint paint) {
        auto* made = stage.Add<MeshRenderer>([&](MeshRenderer& one) { one.SetOwnMesh(Box(size, paint)); });
        made->GetTransform().SetPosition(place);
        return made;
    }

    Image Picture() {
        stage.Frames(1);
        Image picture = Window::Current().GetRenderer().Read();
        if (const char* folder = std::getenv("KEEPFRONT_PICTURES")) {
            const char* test = testing::UnitTest::GetInstance()->current_test_info()->name();
            picture.Write(std::filesystem::path(folder) / (std::string(test) + ".png"));
        }
        return picture;
    }

    Color At(const Image& picture, const Vector3& place) {
        Vector3 point = camera->WorldToScreen(place);
        return picture.At(static_cast<int>(point.x), picture.height - 1 - static_cast<int>(point.y));
    }
};

static float Grey(const Color& color) { return (color.r + color.g + color.b) / 3; }

TEST_F(Drawing, ShowsTheSceneInItsLight) {
    Put({0, 0, 0}, {2, 2, 2}, {200, 200, 200});
    Image picture = Picture();
    EXPECT_GT(picture.At(160, 2).b, 0.9f) << "the background above the horizon";
    EXPECT_LT(picture.At(160, 2).r, 0.1f);
    Color lit = At(picture, {-3, 0, 0}), shadowed = At(picture, {2, 0, 0});
    EXPECT_GT(Grey(lit), Grey(shadowed) + 0.15f) << "the box throws its shadow away from the sun";
    EXPECT_GT(shadowed.b, shadowed.r) << "shadows have a colour";
    EXPECT_GT(Grey(At(picture, {0, 2, 0})), Grey(At(picture, {0, 1, -1})) + 0.05f)
        << "its top is brighter than its side";
}

}  // namespace keepfront
