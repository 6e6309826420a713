/*
 * Tries small scene components, one for each row of a table. The test builds the object from the
 * row's JSON, lets a frame pass, calls happen if there is one, runs a second and hands the object
 * to expect. A row that needs another pace changes the time scale in happen, and the second of the
 * run is then shorter for the components, or no time at all.
 */
#include "engine/core/Time.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/GameplayMessages.h"
#include "presentation/effects/RandomPathLineRenderer.h"
#include "presentation/world/SceneParts.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// One row of the table. The name serves both the template and the test. happen may be null, but
// expect is called without asking, so each row must have one.
struct Case {
    const char* name;
    const char* object;
    std::function<void(SceneObject&)> happen;  // and a second later:
    std::function<void(SceneObject*)> expect;  // nothing when it is gone
};

class SceneParts : public testing::TestWithParam<Case> {};

TEST_P(SceneParts, DoTheirWork) {
    Stage stage;
    auto parts = Template::FromText(GetParam().object, GetParam().name);
    // The Ref becomes null when the object is destroyed, and so expect can tell that it is gone.
    Ref<SceneObject> object = parts->Instantiate();
    // After this frame happen meets an object whose components have already been at work. Rows
    // that need a known state set it again there.
    stage.Frames(1);
    if (GetParam().happen) GetParam().happen(*object);
    stage.Run(1);
    GetParam().expect(object);
}

void PlaceZone(bool isPlacing) { Signal<GameplayEvent::EnterZonePlacement>::Send(isPlacing); }

// A text in a component's field can refer to an object of the same template: "." is the one that
// carries the component here, and "There" is a child.
const Case cases[] = {
    {"ShownWhileAZoneIsPlaced", R"({"components": [{"type": "EnableCameraIfInZonePlacement"}]})",
     [](SceneObject& object) {
         // Hidden first, so that being active at the end can only come from the second signal.
         PlaceZone(false);
         EXPECT_FALSE(object.IsActive());
         PlaceZone(true);
     },
     [](SceneObject* object) { EXPECT_TRUE(object->IsActive()); }},

    {"ShadersKnowWhatTheCameraSees",
     R"({"components": [{"type": "Camera", "isOrthographic": true, "orthographicSize": 7},
                        {"type": "GroundMask", "_camera": "."}]})",
     nullptr, [](SceneObject*) { EXPECT_EQ(Globals().GetFloat("_GroundMaskSize"), 7); }},

    {"TurnedAnywhereButUpright",
     R"({"rotation": [40, 0, 30], "components": [{"type": "RandomOrientation"}]})",
     [](SceneObject& object) { object.Get<RandomOrientation>()->SetRandomYrotation(); },
     [](SceneObject* object) { EXPECT_NEAR(object->transform.Up().y, 1, 1e-4f); }},

    {"TurnsAboutItsOwnAxis",
     R"({"rotation": [90, 0, 0], "components": [{"type": "RotateSelf", "rotationVector": [0, 90, 0]}]})",
     [](SceneObject& object) { object.transform.SetLocalRotation(Euler(90, 0, 0)); },
     [](SceneObject* object) {
         // A quarter turn about x tips up to +z, and a second at 90 degrees about the object's own
         // y leaves it there while forward swings to +x. A turn about the world's y would carry up
         // away too. happen sets the rotation anew because the first frame has already turned the
         // object a little.
         EXPECT_NEAR(object->transform.Up().z, 1, 1e-3f);
         EXPECT_NEAR(object->transform.Forward().x, 1, 1e-3f);
     }},

    {"GoneAfterItsTime", R"({"components": [{"type": "DelayedReattach", "delay": 0.9, "destroy": true}]})",
     nullptr, [](SceneObject* object) { EXPECT_FALSE(object); }},

    {"WaitsWhileTheGameIsPaused",
     R"({"components": [{"type": "DelayedReattach", "delay": 0.9, "destroy": true}]})",
     [](SceneObject&) { Time::SetScale(0); }, [](SceneObject* object) { EXPECT_TRUE(object); }},

    {"EndsUnderAnotherParent",
     R"({"children": [{"name": "Parent"}, {"name": "Smoke", "components": [
            {"type": "ParticleSystem", "loops": true},
            {"type": "DelayedReattach", "parent": "Parent", "delay": 0.9}]}]})",
     [](SceneObject& object) { object.transform.Find("Smoke")->object.SetActive(false); },
     [](SceneObject* object) {
         // The smoke was switched off before its 0.9 seconds were over, and it has to arrive under
         // Parent all the same.
         Transform* smoke = object->transform.Find("Parent/Smoke");
         ASSERT_TRUE(smoke);
         // The system loops, so it wouldn't have come to its end by itself.
         EXPECT_FALSE(smoke->object.Get<ParticleSystem>()->IsEmitting());
     }},

    {"ParticlesGoStraightWithoutBends",
     R"({"position": [1, 0, 0], "components": [
            {"type": "ParticleSystem", "duration": 4, "burst": 3, "rate": 0, "life": [9, 9], "radius": 5},
            {"type": "CurvedParticle", "destination": "There"}],
         "children": [{"name": "There", "position": [4, 8, -4]}]})",
     [](SceneObject&) { Time::SetScale(0.5f); },
     [](SceneObject* object) {
         auto& system = *object->Get<ParticleSystem>();
         // The burst gives all three, as the rate is 0, and a life of 9 seconds keeps them until
         // the check.
         ASSERT_EQ(system.Particles().size(), 3u);
         for (const Particle& one : system.Particles()) {
             // There lies (4, 8, -4) away from the start at (1, 0, 0), so playback time 1 would
             // put the particles on it. The time is asked of the system, which makes the formula
             // independent of the halved time scale. All three are expected at one point, in spite
             // of the radius of 5.
             Vector3 onTheWay = Vector3(1, 0, 0) + system.PlaybackTime() * Vector3(4, 8, -4);
             EXPECT_NEAR(glm::distance(one.position, onTheWay), 0, 1e-3f);
         }
     }},

    {"LightningJumpsBetweenItsEnds",
     R"({"components": [{"type": "LineRenderer"},
                        {"type": "RandomPathLineRenderer", "destination": "There", "maxPathHeight": 0.5}],
         "children": [{"name": "There", "position": [11, 0, 0]}]})",
     [](SceneObject& object) { object.Get<RandomPathLineRenderer>()->Play(); },
     [](SceneObject* object) {
         std::vector<Vector3>& points = object->Get<LineRenderer>()->points;
         ASSERT_EQ(points.size(), 10u);
         for (int i = 0; i < 10; i++) {
             // Nine points stand 1 apart at x = 0 to 8, and the tenth is set on the end at 11, so
             // the last stretch is 3 long.
             EXPECT_NEAR(points[i].x, i < 9 ? i : 11, 1e-4f);
             EXPECT_LE(std::abs(points[i].y), 0.5f);
         }
         // points is a reference into the renderer, so it shows at once that Stop has emptied the
         // line.
         object->Get<RandomPathLineRenderer>()->Stop();
         EXPECT_TRUE(points.empty());
     }},
};
// The row's name becomes part of the test's name. GoogleTest wants these to be unique and made of
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(All, SceneParts, testing::ValuesIn(cases),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
}  // namespace keepfront
