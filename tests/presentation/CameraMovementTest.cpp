#include "engine/input/Input.h"
#include "game/data/CameraControl.h"
#include "presentation/camera/CameraMovement.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct CameraMovementTest : testing::Test {
    Stage stage;
    SceneObject* seen = SceneObject::Create("Seen");
    SceneObject* eye = SceneObject::Create("Camera");
    Camera* camera = eye->Add<Camera>();
    OrbitRig* rig = eye->Add<OrbitRig>([this](OrbitRig& one) { one.target = seen; });
    CameraMovement* movement = eye->Add<CameraMovement>();

    void SetUp() override {
        camera->fieldOfView = 16;
        CameraControl::Instance().canUpdate = true;
        stage.Frames(1);
    }
};

TEST_F(CameraMovementTest, KeepsWhatWasGrabbedUnderThePointer) {
    Vector3 grabbed(3, 0, -2);
    Input::TellMouse(Vector2(camera->WorldToScreen(grabbed)));
    Input::TellMouseButton(2, true);
    stage.Frames(1);
    for (Vector2 place : {Vector2(900, 500), Vector2(300, 350)}) {
        Input::TellMouse(place);
        stage.Frames(2);
        EXPECT_LT(glm::distance(Vector2(camera->WorldToScreen(grabbed)), place), 0.5f);
    }
}

TEST_F(CameraMovementTest, StopsAtTheEdgeOfTheWorldAndOfItsLens) {
    Input::Tell(Key::D, true);
    stage.Run(60);
    EXPECT_EQ(seen->transform.Position().x, 60);
    EXPECT_GT(seen->transform.Position().z, 0) << "to the right as it is seen";
    Input::TellWheel(100);
    stage.Frames(1);
    EXPECT_EQ(camera->fieldOfView, movement->zoomLimit.Min());
    Input::TellWheel(-100);
    stage.Frames(1);
    EXPECT_EQ(camera->fieldOfView, movement->zoomLimit.Max());
}

TEST_F(CameraMovementTest, LooksCloserWhileATowerIsInHand) {
    for (auto end : {GameplayMobileEvent::OnBuildingConfirm, GameplayMobileEvent::CancelBuildingPlacement}) {
        MessageRelay::Dispatch(GameplayMobileEvent::StartBuildingPlacement, {false});
        stage.Run(1);
        EXPECT_LT(camera->fieldOfView, 16);
        MessageRelay::Dispatch(end);
        stage.Run(1);
        EXPECT_EQ(camera->fieldOfView, 16);
    }
}

}  // namespace
}  // namespace keepfront
