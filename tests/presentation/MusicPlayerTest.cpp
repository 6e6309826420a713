/*
 * Follows the music from the menu into a run, round its tracks, through the lowered volume and
 * back, then into a run of another faction and to silence. The fixture loads the audio context
 * first and adds the player afterwards. It is one long story in which each step starts from where
 * the last one left the player, so the steps can't be reordered freely.
 */
#include "framework/audio/AudioManager.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "presentation/sound/MusicPlayer.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// Nobody listens: the tracks are as long as their recipes say.
class MusicPlayerTest : public testing::Test {
protected:
    Stage stage;
    MusicPlayer* player = nullptr;

    void SetUp() override {
        // Loading is a routine and goes on only while frames pass, so the loop drives it to its
        // end before the player is added.
        const RoutineHandle loading =
            Routines::Start(AudioManager::Instance()->LoadContext(AudioContextID::Default));
        while (loading.IsRunning()) stage.Frames(1);
        player = stage.Add<MusicPlayer>([](MusicPlayer& one) {
            one.f1Tracks = {"Music_Track01", "Music_Track02", "Music_Track03"};
            one.f2Tracks = {"Music_Track04"};
            one.gameStartSoundId = "GameStart1";
        });
        stage.Frames(2);
    }
    static std::string Heard() { return Music::Current() ? Music::Current()->id : ""; }
};

TEST_F(MusicPlayerTest, TheTitleHasItsMusicAndARunTheTracksOfItsFaction) {
    EXPECT_EQ(Heard(), "Music_Menu");
    stage.Run(120);
    EXPECT_EQ(Heard(), "Music_Menu") << "it goes round";

    Signal<GameplayEvent::GameBegin>::Send(false);
    stage.Run(3);
    const std::vector<std::string>& tracks = player->f1Tracks;
    // Any of the three may come first, so the test finds out which one plays and follows the order
    // from there.
    auto at = std::ranges::find(tracks, Heard());
    ASSERT_NE(at, tracks.end());
    for (int i = 0; i < 3; i++) {  // and after the last one the first
        // From Music_Track03 the next is Music_Track01. Three steps therefore end on the track
        // that was heard first.
        at = at + 1 == tracks.end() ? tracks.begin() : at + 1;
        stage.Run(100);
        EXPECT_EQ(Heard(), *at);
    }

    auto aside = [] { return AudioMixer::Instance().GetParameter("MusicAsideVolume").value(); };
    player->DampenMusicVolume();
    EXPECT_LT(aside(), -16);
    player->RestoreMusicVolume();
    EXPECT_EQ(aside(), 0);
    player->DampenMusicVolume();  // and who leaves the run then isn't told
    // The menu music must lift the lowered volume by itself, as RestoreMusicVolume isn't called
    // here.
    player->StartMenuMusic();
    EXPECT_EQ(aside(), 0);
    stage.Run(3);
    EXPECT_EQ(Heard(), "Music_Menu");

    // This faction has a single track, so here the test can name it.
    RunningGame::Get().faction = [] { return "Faction2"; };
    Signal<GameplayEvent::GameBegin>::Send(false);
    stage.Run(3);
    EXPECT_EQ(Heard(), "Music_Track04");
    const AudioSource& source = *Music::Current()->TargetSource();
    // Goes to one second before the end of the track. The three seconds after the stop then pass
    // the moment at which the next one would have begun.
    stage.Run(source.clip->Length() - source.Position() - 1);
    player->StopGameplayMusic();
    stage.Run(3);
    EXPECT_EQ(Heard(), "") << "also when the next one was due";
    EXPECT_TRUE(stage.errors.empty());
}

}  // namespace
}  // namespace keepfront
