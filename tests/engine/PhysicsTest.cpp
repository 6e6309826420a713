/*
 * Casts rays at small scenes and lets a body sit in and leave a trigger volume, checking what the
 * physics engine reports. Each test builds its own Stage. Ray results are read at once, while
 * entering and leaving a trigger reach the component through callbacks, so that test steps frames
 * before it looks.
 */
#include "engine/physics/Physics.h"
#include "tests/Stage.h"

namespace keepfront {

static SceneObject* Block(Vector3 place, Vector3 size = Vector3(1)) {
    SceneObject* object = SceneObject::Create("block");
    object->transform.SetPosition(place);
    object->Add<BoxCollider>([&](BoxCollider& box) { box.size = size; });
    return object;
}

TEST(Physics, ARayMeetsTheNearestBodyOfItsLayers) {
    Stage stage;
    SceneObject* far = Block({0, 0, 10});
    SceneObject* near = Block({0, 0, 5});
    // It spans z = -2 to 2, so the ray would meet it first if its layer weren't left out.
    SceneObject* around = Block({0, 0, 0}, Vector3(4));
    SceneObject* turned = Block({5, 0, 5});
    turned->transform.SetRotation(Yaw(45));
    near->layer = 7;
    around->layer = Layers::IgnoreRays;

    Ray ray{{0, 0, -20}, Forward};
    EXPECT_EQ(&Physics::Cast(ray).collider->GetObject(), near);
    EXPECT_FLOAT_EQ(Physics::Cast(ray).point.z, 4.5f);
    // `~Mask(7)` alone would let `around` in again, hence the second mask.
    EXPECT_EQ(&Physics::Cast(ray, ~Layers::Mask(7) & Layers::AllButIgnoreRays).collider->GetObject(), far);
    EXPECT_EQ(Physics::CastAll(ray).size(), 2u);
    // Turned by 45 degrees, the cube's edge stands half a diagonal before its middle: 5 - 0.707 =
    // 4.293.
    EXPECT_NEAR(Physics::Cast({{5, 0, 0}, Forward}).distance, 5 - std::sqrt(0.5f), 1e-4f);
    EXPECT_FALSE(Physics::Cast({{0, 0, 20}, Forward}));

    near->SetActive(false);
    EXPECT_EQ(&Physics::Cast(ray).collider->GetObject(), far);
    far->Add<SphereCollider>([](SphereCollider& ball) { ball.radius = 2; });
    // The ball begins at 10 - 2 = 8, before the box's face at 9.5.
    EXPECT_FLOAT_EQ(Physics::Cast(ray).point.z, 8);
}

struct Mine : Component {
    int entered = 0, left = 0;
    void OnTriggerEnter(Collider&) override { entered++; }
    void OnTriggerExit(Collider&) override { left++; }
};

TEST(Physics, ATriggerAlsoNoticesWhoWasInsideAlready) {
    Stage stage;
    SceneObject* foe = Block({0, 0, 0});
    Mine* mine = stage.Add<Mine>();
    SphereCollider* space =
        mine->GetObject().Add<SphereCollider>([](SphereCollider& ball) { ball.isTrigger = true; });
    space->SetEnabled(false);
    stage.Frames(2);
    EXPECT_EQ(mine->entered, 0);
    space->SetEnabled(true);
    stage.Frames(3);
    // The foe hasn't moved, and three frames of overlap count as one entry.
    EXPECT_EQ(mine->entered, 1);
    EXPECT_FALSE(Physics::Cast({{0, 5, 0}, -Up}).collider == space) << "rays pass through triggers";
    foe->transform.SetPosition({2, 0, 0});
    stage.Frames(2);
    EXPECT_EQ(mine->left, 1);
}

}  // namespace keepfront
