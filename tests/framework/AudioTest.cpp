/*
 * Checks how sounds and music are played by id: how they overlap, fade, loop, wait for one
 * another, and give back what they used. SetUp writes a small content of sounds, templates and
 * contexts into the stage's folder and loads the Default context through the manager. The tests
 * then play ids and let the stage's time run, and look at volumes, active objects, the mixer's
 * count of playing sources and the current music. Many of the times are chosen just before or
 * after the end of a one-second sound or a half-second fade.
 */
#include "engine/audio/SoundWorkshop.h"
#include "engine/core/Files.h"
#include "framework/audio/AudioManager.h"
#include "framework/audio/Music.h"
#include "tests/Stage.h"

#include <gmock/gmock.h>

namespace keepfront {
namespace {

using testing::ElementsAre;

// A content of its own: a sound of a second, and each way to play it.
class AudioTest : public testing::Test {
protected:
    // Declared before the manager pointer and made anew for each test; its folder holds the
    // content written below.
    Stage stage;
    AudioManager* manager = nullptr;

    void SetUp() override {
        // Held for 0.5 and decaying for 0.5, the beep lasts one second, on which the times in the
        // tests rest.
        Write("sounds/families/beeps.json", R"({ "voices": 8, "sounds": { "Beep": { "layers": [
            { "tone": "sine", "pitch": 440, "attack": 0, "hold": 0.5, "decay": 0.5 } ] } } })");
        Write("sounds/materials.json", "{}");
        Write("sounds/instruments.json", R"({ "pipe": { "layers": [ { "tone": "sine", "pitch": 440 } ] } })");
        for (const char* track : {"A", "B"})
            Write(fmt::format("sounds/music/{}.json", track),
                  R"({ "bar": 2, "form": "A", "chords": { "A": "D" }, "lines": {
                       "one": { "sound": "pipe", "loudness": -20, "pattern": "1" } } })");
        Template("Overlap", R"("type": "AudioEvent", "multiSoundBehaviourType": "Overlap")");
        Template("Ignore", R"("type": "AudioEvent", "multiSoundBehaviourType": "IgnoreNew")");
        // Names no behaviour for several sounds at once; the test of fading shows that a new one
        // then takes the place of the old.
        Template("Cancel", R"("type": "AudioEvent", "fadeOut": true, "fadeOutTime": 0.5)");
        Template("Loop", R"("type": "AudioEvent", "looping": true)");
        Template("Sequence", R"("type": "AudioSequence", "sequence": [".", ".", "."])");
        Write("templates/Swell.json",
              R"({ "components": [ { "type": "AudioSource", "clip": "Beep", "volume": 0.8 },
            { "type": "AudioEvent", "audioSource": ".", "looping": true, "fadeIn": true, "fadeInTime": 0.8 } ] })");
        // Two sources of the same clip: only by the source can a test tell which of them is
        // playing.
        Write("templates/Random.json", R"({ "children": [
            { "name": "One", "components": [{ "type": "AudioSource", "clip": "Beep" }] },
            { "name": "Two", "components": [{ "type": "AudioSource", "clip": "Beep" }] } ],
            "components": [ { "type": "AudioRandom", "looping": true, "avoidRepeatFactor": 1,
                "container": [ { "audioSource": "One" }, { "audioSource": "Two" } ] } ] })");
        // A fades out over half a second and B has no fade. The tests of music need both, as a
        // change waits only for the one that fades.
        Template("A", R"("type": "Music", "fadeOut": true, "fadeOutTime": 0.5)", "A");
        Template("B", R"("type": "Music")", "B");
        // In a PathList the key is the template and the list holds the ids to play it by. So F1
        // and F2 offer the same Overlap as "One" and as "Two".
        Write("sounds/AudioResources.json", R"({ "contexts": [
            { "name": "Default", "PathList": { "Overlap": ["Overlap"], "Ignore": ["Ignore"], "Cancel": ["Cancel"],
                "Loop": ["Loop"], "Sequence": ["Sequence"], "Swell": ["Swell"], "Random": ["Random"], "A": ["A"], "B": ["B"] } },
            { "name": "F1", "unique": true, "loadingType": "Bundle", "PathList": { "Overlap": ["One"] } },
            { "name": "F2", "unique": true, "loadingType": "Bundle", "PathList": { "Overlap": ["Two"] } } ] })");
        // The content has to be written and its folder set before the manager is asked for and
        // loads a context from it.
        Folders::SetContent(stage.folder);
        manager = AudioManager::Instance();
        Load(AudioContextID::Default);
    }

    void Write(const std::string& file, const std::string& text) {
        const std::filesystem::path path = stage.folder / file;
        std::filesystem::create_directories(path.parent_path());
        WriteFile(path, text);
    }
    void Template(const std::string& name, const std::string& event, const std::string& clip = "Beep") {
        // A sequence gets no source of its own, as it lists its sources in "sequence", all three
        // being the one on the same object. The kind is told by searching the text for that word.
        const std::string source =
            event.find("sequence") == std::string::npos ? R"(, "audioSource": ".")" : "";
        Write("templates/" + name + ".json",
              fmt::format(R"({{ "components": [ {{ "type": "AudioSource", "clip": "{}" }}, {{ {}{} }} ] }})",
                          clip, event, source));
    }
    void Load(AudioContextID context) {
        // Loading is a routine that needs frames to go on, so frames are run until it has ended;
        // the ids can be played after that.
        const RoutineHandle loading = Routines::Start(manager->LoadContext(context));
        while (loading.IsRunning()) stage.Frames(1);
    }
};

TEST_F(AudioTest, InstancesPlayAndComeBack) {
    int ended = 0;
    Ref<AudioEventBase> first;
    for (int i = 0; i < 3; i++) {
        // By the time the callback runs, the instance is already inactive and can be used again.
        // It is called once for each of the three, so the count shows that none was cut off by the
        // next.
        AudioEventBase* event = manager->Play("Overlap", nullptr, [&](AudioEventBase& one) {
            EXPECT_FALSE(one.GetObject().IsActive());
            ended++;
        });
        ASSERT_TRUE(event);
        if (i == 0) first = event;
    }
    EXPECT_EQ(AudioMixer::Instance().PlayingCount(), 3);
    stage.Run(0.8f);
    EXPECT_EQ(ended, 0);
    stage.Run(0.4f);
    EXPECT_EQ(ended, 3);
    EXPECT_EQ(AudioMixer::Instance().PlayingCount(), 0);
    EXPECT_EQ(manager->Play("Overlap"), first) << "what has ended serves again";

    EXPECT_TRUE(manager->Play("Ignore"));
    // The first one still plays, so the second is refused and Play returns nothing. That is no
    // error, nor is the id None; only an unknown id is reported.
    EXPECT_FALSE(manager->Play("Ignore"));
    EXPECT_FALSE(manager->Play(AudioID::None));
    EXPECT_TRUE(stage.errors.empty());
    EXPECT_FALSE(manager->Play("Nothing"));
    EXPECT_THAT(stage.errors, ElementsAre("Could not play SFX [Nothing] because the context wasn't loaded."));
}

TEST_F(AudioTest, WhoeverHearsOfTheEndMayPlayTheSameAgain) {
    int rounds = 0;
    // Ignore refuses to play twice at once, so the ended sound must no longer count as playing
    // when its callback runs, or the chain would break after the first round. Three sounds of a
    // second fit into the 3.5. The function hands itself on and is captured by reference, so it
    // has to outlive the run.
    std::function<void(AudioEventBase&)> again = [&](AudioEventBase&) {
        if (++rounds < 3) manager->Play("Ignore", nullptr, again);
    };
    manager->Play("Ignore", nullptr, again);
    stage.Run(3.5f);
    EXPECT_EQ(rounds, 3);
}

TEST_F(AudioTest, APreviousSoundFadesUnderTheNewOne) {
    AudioEventBase* old = manager->Play("Cancel");
    stage.Run(0.1f);
    AudioEventBase* fresh = manager->Play("Cancel");
    ASSERT_NE(old, fresh);
    // Half of the old sound's fade of 0.5 has passed, but the curve begins slowly: 1 - 0.5 * 0.5 =
    // 0.75 and not 0.5. After another 0.3 the fade is over and the old one inactive, while the new
    // one is 0.55 into its second.
    stage.Run(0.25f);
    EXPECT_NEAR(old->TargetSource()->volume, 0.75f, 0.08f);
    EXPECT_EQ(fresh->TargetSource()->volume, 1);
    stage.Run(0.3f);
    EXPECT_FALSE(old->GetObject().IsActive());
    EXPECT_TRUE(fresh->GetObject().IsActive());
}

TEST_F(AudioTest, LoopsAndSequencesRunUntilTheirEnd) {
    std::vector<bool> loops;
    AudioEventBase::Watch().OnEventPlayed +=
        [&](const std::string&, bool isLoop) { loops.push_back(isLoop); };
    AudioEventBase* loop = manager->Play("Loop");
    stage.Run(2.5f);
    // The first play isn't a loop, and the rounds that begin after one and two seconds are.
    EXPECT_THAT(loops, ElementsAre(false, true, true));
    manager->Stop("Loop");
    EXPECT_FALSE(loop->GetObject().IsActive());

    AudioEventBase* sequence = manager->Play("Sequence");
    // Three beeps make three seconds: at 2.8 the last one still sounds, at 3.3 the sequence is
    // over.
    stage.Run(2.8f);
    EXPECT_TRUE(sequence->IsPlaying());
    stage.Run(0.5f);
    EXPECT_FALSE(sequence->IsPlaying());
}

TEST_F(AudioTest, ALoopFadesInOnce) {
    const AudioSource* source = manager->Play("Swell")->TargetSource();
    // Halfway through the fade of 0.8 seconds the volume is a quarter of the full 0.8, so 0.2. The
    // full volume is the one set on the source, not 1. The last check falls 0.2 seconds into the
    // second round, where a fade begun anew would be far lower.
    stage.Run(0.4f);
    EXPECT_NEAR(source->volume, 0.2f, 0.04f) << "slowly at first";
    stage.Run(0.5f);
    EXPECT_FLOAT_EQ(source->volume, 0.8f);
    stage.Run(0.3f);
    EXPECT_FLOAT_EQ(source->volume, 0.8f) << "in its second round";
}

TEST_F(AudioTest, ASoundWithTwoVoicesTakesThemInTurn) {
    const AudioEventBase* event = manager->Play("Random");
    for (int i = 0; i < 6; i++) {
        const AudioSource* before = event->TargetSource();
        // Slightly more than a round, so that each step crosses one change of source. Over six
        // steps the surplus adds up to 0.6 seconds, not enough to cross two at once.
        stage.Run(1.1f);
        EXPECT_NE(event->TargetSource(), before);
    }
}

TEST_F(AudioTest, NewMusicWaitsUntilTheOldHasFaded) {
    AudioEventBase *a = manager->Play("A"), *b = nullptr;
    stage.Run(5);  // it goes round
    EXPECT_EQ(Music::Current(), a);
    // A fades for half a second and stays the current music all that time; B becomes current only
    // afterwards, between the checks at 0.3 and 0.7.
    b = manager->Play("B");
    stage.Run(0.3f);
    EXPECT_EQ(Music::Current(), a);
    stage.Run(0.4f);
    EXPECT_EQ(Music::Current(), b);
    EXPECT_FALSE(a->GetObject().IsActive());
    manager->Play("A");
    EXPECT_EQ(Music::Current(), a) << "without a fade it changes at once";
    // B waits for A's fade and is stopped while it waits. A still fades out, and then nobody
    // follows.
    manager->Play("B");
    manager->Stop("B");
    stage.Run(0.7f);
    EXPECT_EQ(Music::Current(), nullptr) << "whoever is stopped before its turn doesn't begin";
    manager->Play("B");
    manager->StopAllSounds(0);
    EXPECT_EQ(Music::Current(), nullptr);
}

TEST_F(AudioTest, MusicThatIsOverLeavesNoSamplesBehind) {
    AudioMixer::Instance().Record([](auto) {});  // somebody listens
    const AudioClip& clip = *Assets::Load<AudioClip>("A");
    // A round of this music is two seconds. 1.8 leaves about 0.2, less than the fade of 0.5, so
    // the music ends while it is still fading. Its samples must be given up on that way too.
    const auto playNearlyToItsEnd = [&] {
        AudioEventBase* a = manager->Play("A");
        stage.Run(1.8f);
        EXPECT_EQ(Music::Current(), a);
        EXPECT_TRUE(clip.Data()->isReady);
    };
    playNearlyToItsEnd();
    manager->Play("B");  // it has no time left to fade
    stage.Run(0.4f);
    EXPECT_FALSE(clip.Data()->isReady);
    manager->StopAllSounds(0);

    playNearlyToItsEnd();
    // Unloading the context while its music plays has to end the music and give up its samples as
    // well.
    manager->UnloadContext(AudioContextID::Default);
    EXPECT_FALSE(clip.Data()->isReady);
    EXPECT_EQ(Music::Current(), nullptr);
}

// Samples are made in the order in which they are asked for.
TEST_F(AudioTest, ADeviceThatComesLateBringsTheMusicThatPlays) {
    manager->Play("A");
    AudioMixer::Instance().SetDevice(true);
    // Asked for after the device came, so by the order of work the music's samples are finished
    // once these are. Had the device not asked for them itself, the wait would end without them.
    const std::shared_ptr<SoundData> next = Assets::Load<AudioClip>("Beep")->Data();
    SoundWorkshop::Instance().Order(next);
    while (!next->isReady) std::this_thread::yield();
    EXPECT_TRUE(Assets::Load<AudioClip>("A")->Data()->isReady);
}

TEST_F(AudioTest, WhateverHasPlayedEndsIdle) {
    for (const char* id : {"Overlap", "Overlap", "Ignore", "Cancel", "Loop", "Sequence", "Random", "A"})
        manager->Play(id);
    // Everything still sounds when Cancel and B come, so one sound is replaced in the middle and A
    // has to fade away for B. The sequence needs three seconds and is over well before the count.
    stage.Run(0.3f);
    manager->Play("Cancel");
    manager->Play("B");
    stage.Run(3.5f);
    EXPECT_EQ(AudioMixer::Instance().PlayingCount(), 3) << "the loops and the music";
    for (const char* id : {"Loop", "Random", "B"}) manager->Stop(id);
    stage.Run(0.1f);
    EXPECT_EQ(AudioMixer::Instance().PlayingCount(), 0);
    for (const AudioEventBase* one : manager->GetObject().GetAllInChildren<AudioEventBase>(true))
        EXPECT_FALSE(one->IsPlaying() || one->GetObject().IsActive()) << one->id;
}

TEST_F(AudioTest, OneUniqueContextAtATime) {
    Load(AudioContextID::F1);
    bool told = false;
    EXPECT_TRUE(manager->Play("One", nullptr, [&](AudioEventBase&) { told = true; }));
    // Both contexts are unique, so loading F2 puts F1 out, while Default, which isn't, stays. The
    // sound "One" is cut off with its context and its callback is dropped: two seconds later, long
    // past its natural end, it still hasn't been told.
    Load(AudioContextID::F2);
    EXPECT_FALSE(manager->IsContextLoaded(AudioContextID::F1));
    EXPECT_TRUE(manager->IsContextLoaded(AudioContextID::Default));
    EXPECT_TRUE(manager->Play("Two"));
    stage.Run(2);
    EXPECT_FALSE(told);
}

TEST_F(AudioTest, VolumesAreHeardInDecibels) {
    // The decibels are 40 * log10(level), with -80 as the least: 0.5 gives -12.04 and 0.1 gives
    // -40, while 0.001 would give -120. The logarithm of 0 has no finite value and ends at -80
    // too.
    const std::pair<float, float> levels[] = {{1, 0}, {0.5f, -12.04f}, {0.1f, -40}, {0.001f, -80}, {0, -80}};
    for (auto [level, decibels] : levels) {
        manager->SetVolume(level, "MusicVolume");
        EXPECT_NEAR(*AudioMixer::Instance().GetParameter("MusicVolume"), decibels, 0.01f);
    }
}

}  // namespace
}  // namespace keepfront
