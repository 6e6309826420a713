/*
 * Checks that animator states and timelines call their actions at the right moments and in the
 * right order. The objects are made from JSON text and carry a Drum, whose string grows with each
 * call, so a single comparison shows which calls came, how often and in what order. The first two
 * tests cover callbacks on animator states, with loops, early exits, layers and transitions; the
 * third plays a timeline with tracks for movement, time, signals and sound, stops it, and starts
 * it again from its middle.
 */
#include "dormant/time/TimeDilation.h"
#include "dormant/util/AnimatorCallback.h"
#include "engine/core/Time.h"
#include "framework/animation/PositionOnSpline.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// A log of calls: Beat adds its number and Roll an "r". ACTIONS makes both reachable by name, as
// in "Drum/Beat" or the "action" of a signal.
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
    // The template below refers to the states by this name, so they have to be there before it is
    // instantiated.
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
    // The last two entries name no behaviour, and one of them a component that the object doesn't
    // have. Neither may report an error here or add a beat later.
    SceneObject* made = band->Instantiate();
    ASSERT_EQ(stage.errors, std::vector<std::string>());
    std::string& beats = made->Get<Drum>()->beats;
    // Clears the log first, so each result holds just the calls of its own stretch of time.
    auto during = [&](float seconds) {
        beats.clear();
        stage.Run(seconds);
        return beats;
    };
    EXPECT_EQ(during(0.4f), "");
    // The time now runs from 0.4 to 2.4 and passes the middle of March at 0.5 and 1.5, one call
    // for each round.
    EXPECT_EQ(during(2), "55");
    // March is left at 0.4 of its third round, before its middle. The 5 that is still owed comes
    // first, then the "r" of the state entered.
    made->Get<Animator>()->Play("Halt");
    EXPECT_EQ(during(0.3f), "5r") << "a time that never came is called at the end";
    made->Get<Animator>()->Play("March");
    // Halt is left at about 0.3, so its 9 is made up for, and it comes before the 0 of the exit.
    EXPECT_EQ(during(0.2f), "90");
    made->Get<Animator>()->Play("Halt");
    // March owes its 5 again. Halt doesn't loop, so its 9 comes once in three seconds, and as
    // nothing leaves the state there is no 0.
    EXPECT_EQ(during(3), "5r9");
}

TEST(AnimatorCallback, KnowsLayersAndTransitions) {
    Stage stage;
    auto march = std::make_unique<AnimationStates>();
    // The outer states form layer 0, and the first entry of "layers" is layer 1. In a callback's
    // state the number before the first slash is the layer and the rest is the name, which may
    // hold a slash itself, as "Play/Loud" does.
    ReadText(R"({"states": [{"name": "March", "length": 0.2, "loops": true}], "layers": [{"states": [
                    {"name": "Rest"}, {"name": "Play/Loud", "transition": 0.5}]}]})",
             *march);
    Assets::Put("march", std::move(march));
    struct {
        const char *behaviour, *state;
        float percentage;
        // What is heard within 0.4 seconds, while the transition of 0.5 still runs, and what comes
        // after it. EnterState calls when the transition begins, EnterStateIgnoreTransition and
        // ExitState only once it is over. A state that its layer doesn't have, or a layer that
        // isn't there, stays silent without an error.
        std::string atOnce, afterwards;
    } cases[] = {
        {"EnterState", "1/Play/Loud", 0, "r", ""}, {"EnterStateIgnoreTransition", "1/Play/Loud", 0, "", "r"},
        {"ExitState", "1/Rest", 0, "", "r"},       {"Time", "1/Play/Loud", 0, "r", ""},
        {"Time", "1/Play/Loud", 0.8f, "", "r"},    {"EnterState", "0/Play/Loud", 0, "", ""},
        {"EnterState", "2/Play/Loud", 0, "", ""},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(fmt::format("{} {}", one.behaviour, one.state));
        auto band = Template::FromText(
            fmt::format(R"({{"Animator": {{"states": "march"}}, "Drum": {{}}, "AnimatorCallback": {{
                "targetAnimator": ".", "callbackData": [{{"state": "{}", "behaviour": "{}", "percentage": {},
                "method": {{"method": "Drum/Roll"}}}}]}}}})",
                        one.state, one.behaviour, one.percentage),
            "band.json");
        SceneObject* made = band->Instantiate();
        std::string& beats = made->Get<Drum>()->beats;
        // Lets the animator get going in its first state, so that Play starts a transition out of
        // Rest.
        stage.Frames(2);
        made->Get<Animator>()->Play("Play/Loud");
        stage.Run(0.4f);
        // Emptied while it is compared, so that the second check sees only later calls.
        EXPECT_EQ(std::exchange(beats, ""), one.atOnce);
        stage.Run(1);
        EXPECT_EQ(beats, one.afterwards);
    }
    EXPECT_TRUE(stage.errors.empty());
}

TEST(Timeline, MovesAlongSplinesBendsTimeAndTellsItsMoments) {
    Stage stage;
    auto film = Template::FromText(R"({"name": "Film",
        "Timeline": {"length": 4, "onEnd": [{"target": ".", "action": "Roll"}]}, "Drum": {}, "AudioSignalReceiver": {},
        "PositionOnSplineTrack": {"bound": "Ball", "rotateToSpline": true, "clips": [
            {"length": 1, "behaviour": {"spline": "East", "normalizedT": 0.5}},
            {"start": 1, "length": 2, "easeOut": 1, "behaviour": {"spline": "East", "normalizedT": 0}},
            {"start": 2, "length": 2, "easeIn": 1, "behaviour": {"spline": "North", "normalizedT": 1}}]},
        "TimeDilationTrack": {"clips": [{"start": 1, "length": 1, "behaviour": {"timeScale": 0.5, "globalTimeScale": 0}}]},
        "SignalTrack": {"markers": [
            {"time": 0.5, "onSignal": [{"target": ".", "action": "Beat", "argument": 1}]},
            {"time": 0.6, "retroactive": true, "onSignal": [{"target": ".", "action": "Beat", "argument": 2}]},
            {"time": 0.7, "retroactive": true, "emitOnce": true,
             "onSignal": [{"target": ".", "action": "Beat", "argument": 3}]}]},
        "AudioSignalTrack": {"receiver": ".", "markers": [{"time": 0.6, "sfxId": "Kazoo"}]},
        "children": [{"name": "Ball"}, {"name": "East", "Spline": {"points": [[0, 0, 0], [10, 0, 0]]}},
                     {"name": "North", "Spline": {"points": [[0, 0, 0], [0, 0, 5], [0, 0, 10]]}}]})",
                                   "film.json");
    SceneObject* made = film->Instantiate();
    ASSERT_EQ(stage.errors, std::vector<std::string>());
    Transform& ball = *made->transform.Find("Ball");
    std::string& beats = made->Get<Drum>()->beats;
    // At 0.9 the first clip holds the ball halfway along East, at x = 5, looking along the spline.
    // The three signals and the unknown sound lie between 0.5 and 0.7 and have all had their turn.
    stage.Run(0.9f);
    EXPECT_EQ(ball.Position(), Vector3(5, 0, 0));
    EXPECT_GT(ball.Forward().x, 0.999f);
    EXPECT_EQ(beats, "123");
    EXPECT_EQ(std::exchange(stage.errors, {}), std::vector<std::string>{"Film: there is no sound 'Kazoo'"});
    // 1.1 lies within the dilation clip, which starts at 1. It sets the film's own speed and the
    // global scale apart from each other, and Stop must give both back although the clip isn't
    // over.
    stage.Run(0.2f);
    EXPECT_EQ(Time::Scale(), TimeDilationMixerBehaviour::MIN_SPEED) << "slow, but never still";
    EXPECT_EQ(made->Get<Timeline>()->speed, 0.5f);
    made->Get<Timeline>()->Stop();
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(made->Get<Timeline>()->speed, 1);

    // Starting at 2 skips all markers. The one at 0.5 isn't retroactive and stays silent, the one
    // at 0.6 is called again, and the one at 0.7 has used up its single call. With the "r" at the
    // end of the film this makes "1232r".
    made->Get<Timeline>()->Play(2);
    // At 2.5 East is half faded out at (0, 0, 0) and North half faded in at (0, 0, 10), which
    // gives (0, 0, 5).
    stage.Run(0.5f);
    EXPECT_LT(glm::distance(ball.Position(), Vector3(0, 0, 5)), 0.01f)
        << "half way from one spline to the other";
    stage.Run(2);
    EXPECT_LT(glm::distance(ball.Position(), Vector3(0, 0, 10)), 0.01f);
    EXPECT_EQ(beats, "1232r");
}

}  // namespace
}  // namespace keepfront
