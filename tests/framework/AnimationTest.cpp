#include "engine/core/Time.h"
#include "framework/animation/AnimatorCallback.h"
#include "framework/animation/PositionOnSpline.h"
#include "framework/animation/TimeDilation.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct Drum : Component {
    std::string beats;
    void Beat(int32_t count) { beats += std::to_string(count); }
    void Roll() { beats += "r"; }
    ACTIONS(Beat, Roll)
};
COMPONENT(Drum)

TEST(AnimatorCallback, CallsOnceForEachOccurrence) {
    Stage stage;
    auto march = std::make_unique<AnimationStates>();
    ReadText(R"({"states": [{"name": "March", "length": 1, "loops": true}, {"name": "Halt", "length": 1}]})",
             *march);
    Assets::Put("march", std::move(march));
    auto band =
        Template::FromText(R"({"components": [{"type": "Animator", "states": "march"}, {"type": "Drum"},
        {"type": "AnimatorCallback", "targetAnimator": ".", "callbackData": [
            {"state": "0/March", "behaviour": "Time", "percentage": 0.5,
             "method": {"method": "Drum/Beat", "parameterType": "Int32", "intValue": 5}},
            {"state": "0/Halt", "behaviour": "Time", "percentage": 0.9,
             "method": {"method": "Drum/Beat", "parameterType": "Int32", "intValue": 9}},
            {"state": "0/Halt", "behaviour": "EnterState", "method": {"method": "Drum/Roll"}},
            {"state": "0/Halt", "behaviour": "ExitState",
             "method": {"method": "Drum/Beat", "parameterType": "Int32", "intValue": 0}},
            {"state": "0/Halt", "method": {"method": "Drum/Beat"}},
            {"state": "0/Halt", "method": {"method": "Trumpet/Blow"}}
        ]}]})",
                           "band.json");
    SceneObject* made = band->Instantiate();
    ASSERT_EQ(stage.errors, std::vector<std::string>());
    std::string& beats = made->Get<Drum>()->beats;
    auto during = [&](float seconds) {
        beats.clear();
        stage.Run(seconds);
        return beats;
    };
    EXPECT_EQ(during(0.4f), "");
    EXPECT_EQ(during(2), "55");
    made->Get<Animator>()->Play("Halt");
    EXPECT_EQ(during(0.3f), "5r") << "a time that never came is called at the end";
    made->Get<Animator>()->Play("March");
    EXPECT_EQ(during(0.2f), "90");
    made->Get<Animator>()->Play("Halt");
    EXPECT_EQ(during(3), "5r9");
}

// A straight line from one point to another.
struct Line : Spline {
    Vector3 from{0}, to{0};
    SplinePoint At(float t) const override { return {glm::mix(from, to, t), to - from}; }
};

TEST(Timeline, MovesAlongSplinesAndBendsTime) {
    Stage stage;
    Line *east = stage.Add<Line>(), *north = stage.Add<Line>();
    east->to = {10, 0, 0};
    north->to = {0, 0, 10};
    Transform& ball = SceneObject::Create("ball")->transform;
    PositionOnSplineMixerBehaviour mover;
    mover.RotateToSpline = true;
    using Move = PlayingClip<PositionOnSplineBehaviour>;
    mover.ProcessFrame(std::array{Move{{east, 0.5f}, 1}, Move{{north, 1}, 0}}, &ball);
    EXPECT_EQ(ball.Position(), Vector3(5, 0, 0));
    EXPECT_GT(ball.Forward().x, 0.999f);
    mover.ProcessFrame(std::array{Move{{east, 0.4f}, 0.5f}, Move{{north, 0.8f}, 0.5f}}, &ball);
    EXPECT_LT(glm::distance(ball.Position(), Vector3(2, 0, 4)), 1e-4f);

    Timeline timeline{.speed = 2};
    Time::SetScale(3);
    TimeDilationMixerBehaviour bender(timeline);
    using Bend = PlayingClip<TimeDilationBehaviour>;
    std::array bends{Bend{{0, 1}, 1}};
    bender.ProcessFrame(bends);
    EXPECT_FLOAT_EQ(timeline.speed, 0.0001f);
    EXPECT_FLOAT_EQ(Time::Scale(), 1);
    bends[0].weight = 0;
    bender.ProcessFrame(bends);
    EXPECT_FLOAT_EQ(timeline.speed, 2);
    EXPECT_FLOAT_EQ(Time::Scale(), 3);
    bender.ResetTimeScale(bends);
    EXPECT_EQ(bends[0].clip.timeScale, 2);
}

}  // namespace
}  // namespace keepfront
