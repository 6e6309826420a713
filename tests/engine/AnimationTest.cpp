/*
 * Tests how values move over time: curves and easings as plain functions, tweens and animators on
 * a Stage whose clock the test itself moves on. Stage::Run plays a number of seconds in frames, so
 * the expected values follow from the time gone by, and a tolerance covers what a single frame may
 * add. Callbacks append to a list or raise a counter, which shows both that they came and how
 * often.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "tests/Stage.h"

namespace keepfront {

TEST(AnimationCurve, FollowsItsKeysAndRestsBeyondThem) {
    AnimationCurve line = AnimationCurve::Linear(0, 0, 1, 1);
    for (float t : {0.0f, 0.25f, 0.9f, 1.0f}) EXPECT_NEAR(line.Evaluate(t), t, 1e-6f);
    AnimationCurve hill({{0, 1}, {2, 3}, {4, 1}});
    EXPECT_EQ(hill.Evaluate(-1), 1);
    EXPECT_EQ(hill.Evaluate(1), 2);
    EXPECT_EQ(hill.Evaluate(2), 3);
    EXPECT_EQ(hill.Evaluate(9), 1);
    // AddKey returns the index the key gets in order of time, here 2 after the keys at 0 and 2. A
    // time that is already taken gives -1 and keeps the old value, so 3 still yields 0.
    EXPECT_EQ(hill.AddKey({3, 0}), 2);
    EXPECT_EQ(hill.AddKey({3, 5}), -1);
    EXPECT_EQ(hill.Evaluate(3), 0);
}

TEST(Easing, BeginsAndEndsWhereItShould) {
    for (auto& [easing, name] : EnumItems<Easing>()) {
        EXPECT_NEAR(Eased(easing, 0), 0, 1e-3f) << name;
        EXPECT_NEAR(Eased(easing, 1), 1, 1e-3f) << name;
        if (name.starts_with("InOut")) {
            EXPECT_NEAR(Eased(easing, 0.5f), 0.5f, 1e-3f) << name;
        }
    }
    // Easing out runs ahead of the time: 1 - (1 - 0.5)^2 = 0.75.
    EXPECT_NEAR(Eased(Easing::OutQuad, 0.5f), 0.75f, 1e-6f);
}

TEST(Tween, SequencesKeepTheirOrderAndTellTheirEnd) {
    Stage stage;
    Transform& box = SceneObject::Create("Box")->transform;
    int calls = 0, ends = 0;
    // Join runs beside the step before it, the other steps follow one another: move and scale from
    // 0 to 0.3 s, the call at 0.3, the wait until 0.6 and the last move until 0.9.
    Tween::Sequence()
        .Append(Tween::Move(box, {1, 0, 0}, 0.3f).Ease(Easing::Linear))
        .Join(Tween::Scale(box, Vector3(2), 0.3f))
        .Call([&] { calls++; })
        .Wait(0.3f)
        .Append(Tween::Move(box, {1, 1, 0}, 0.3f))
        .OnComplete([&] { ends++; })
        .Play();
    stage.Run(0.2f);
    // 0.2 of 0.3 seconds at an even pace is two thirds of the way.
    EXPECT_NEAR(box.Position().x, 0.667f, 0.01f);
    EXPECT_EQ(calls, 0);
    stage.Run(0.2f);
    EXPECT_EQ(box.Position(), Vector3(1, 0, 0));
    EXPECT_EQ(box.LocalScale(), Vector3(2));
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(ends, 0);
    stage.Run(0.6f);
    EXPECT_EQ(box.Position(), Vector3(1, 1, 0));
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(ends, 1);
}

TEST(Tween, EndsWithItsTargetOrWhenKilled) {
    Stage stage;
    Transform& box = SceneObject::Create("Box")->transform;
    int ends = 0;
    auto end = [&] { ends++; };
    TweenHandle killed = Tween::Move(box, {1, 0, 0}, 1).OnComplete(end).Play();
    stage.Run(0.1f);
    // Kill leaves the box where it is and skips OnComplete; Complete further down jumps to the
    // goal and does call it, which makes ends 1.
    killed.Kill();
    Vector3 there = box.Position();
    stage.Run(2);
    EXPECT_EQ(box.Position(), there);
    TweenHandle completed = Tween::Move(box, {5, 0, 0}, 100).OnComplete(end).Play();
    completed.Complete();
    EXPECT_EQ(box.Position(), Vector3(5, 0, 0));
    EXPECT_EQ(ends, 1);

    // Loops go on until their target is destroyed.
    TweenHandle loop = Tween::Scale(box, Vector3(2), 0.5f).Ease(Easing::Linear).Loop(-1, true).Play();
    stage.Run(0.7f);
    // One way takes 0.5 s, so at 0.7 s the box is 0.2 s into the way back: 2 - 0.2 / 0.5 = 1.6.
    EXPECT_NEAR(box.LocalScale().x, 1.6f, 0.07f);
    Destroy(&box.object);
    stage.Run(0.1f);
    EXPECT_FALSE(loop.IsPlaying());
    EXPECT_EQ(ends, 1);
}

TEST(Animator, FollowsTriggersAndTellsTheEnd) {
    Stage stage;
    AnimationStates states;
    ReadText(R"({"states": [
        {"name": "Rest", "loops": true, "triggers": {"Fire": "Shot"}},
        {"name": "Shot", "length": 0.5, "next": "Rest", "events": [{"time": 0.2, "name": "Smoke"}],
         "tracks": [{"of": "Barrel", "z": {"keys": [{"time": 0, "value": -0.2}, {"time": 0.5, "value": 0}]}}]}]})",
             states);
    Animator* gun = stage.Add<Animator>();
    Transform& barrel = SceneObject::Create("Barrel", &gun->GetTransform())->transform;
    std::vector<std::string> told;
    auto tell = [&](const std::string& name) { told.push_back(name); };
    gun->onMoment.Add(tell);
    gun->onEnd.Add(tell);
    gun->SetStates(&states);

    gun->SetTrigger("Unknown");
    EXPECT_EQ(gun->Current().state->name, "Rest");
    gun->SetTrigger("Fire");
    // The first key applies within SetTrigger, before any frame has run.
    EXPECT_FLOAT_EQ(barrel.LocalPosition().z, -0.2f);
    stage.Run(0.4f);
    EXPECT_GT(barrel.LocalPosition().z, -0.1f);
    EXPECT_EQ(told, std::vector<std::string>({"Smoke"}));
    stage.Run(0.2f);
    EXPECT_EQ(barrel.LocalPosition().z, 0);
    EXPECT_EQ(gun->Current().state->name, "Rest");
    EXPECT_EQ(told, std::vector<std::string>({"Smoke", "Shot"}));
}

TEST(Animator, PlaysLayersAtOnceAndPassesFromStateToState) {
    Stage stage;
    AnimationStates states;
    ReadText(R"({"states": [{"name": "Swim", "loops": true, "tracks": [
                     {"x": {"keys": [{"time": 0, "value": 4}]}, "y": {"keys": [{"time": 0, "value": 1}]}}]}],
                 "layers": [{"triggers": {"Wake": "Up"}, "states": [
                     {"name": "Down"},
                     {"name": "Up", "transition": 1, "tracks": [{"of": "Head",
                         "z": {"keys": [{"time": 0, "value": 8}]}}]}]}]})",
             states);
    Animator* swan = stage.Add<Animator>();
    Transform& head = SceneObject::Create("Head", &swan->GetTransform())->transform;
    swan->SetStates(&states);
    swan->SetTrigger("Wake");
    stage.Run(0.5f);
    EXPECT_EQ(swan->GetTransform().LocalPosition(), Vector3(4, 1, 0));
    // Down has no track for the head, so the head passes from its place at rest, 0, to 8 within
    // one second. Until that is over, Down stays Current and Up is Next.
    EXPECT_NEAR(head.LocalPosition().z, 4, 0.01f) << "half way";
    EXPECT_EQ(swan->Current(1).state->name, "Down");
    EXPECT_EQ(swan->Next(1).state->name, "Up");
    stage.Run(0.6f);
    EXPECT_EQ(head.LocalPosition().z, 8);
    EXPECT_EQ(swan->Current(1).state->name, "Up");
    EXPECT_FALSE(swan->Next(1).state);
    EXPECT_EQ(swan->Current().state->name, "Swim");
}

TEST(Animator, KeepsAnEventAtTheVeryEnd) {
    Stage stage;
    AnimationStates states;
    states.states = {{.name = "Shot", .length = Stage::FrameTime, .next = "Rest"}, {.name = "Rest"}};
    // Shot lasts one frame and its second event falls exactly on its end, so the event has to be
    // told although the state is left at that very moment.
    states.states[0].events = {{0, "Flash"}, {Stage::FrameTime, "Smoke"}};
    Animator* gun = stage.Add<Animator>();
    std::vector<std::string> told;
    gun->onMoment.Add([&](const std::string& name) { told.push_back(name); });
    gun->SetStates(&states);
    stage.Frames(3);
    EXPECT_EQ(told, std::vector<std::string>({"Flash", "Smoke"}));
}

}  // namespace keepfront
