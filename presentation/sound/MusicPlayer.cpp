/*
 * Decides which piece plays and when it changes. The start brings the menu piece; the message that
 * a game begins starts a routine that loads the faction's sounds and then picks a random track.
 * From there OnUpdate watches the playing track and calls the next. The methods share
 * currentMusic: while it is null, no track follows by itself.
 */
#include "presentation/sound/MusicPlayer.h"

#include "engine/core/Random.h"
#include "framework/audio/AudioManager.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

COMPONENT(MusicPlayer)

void MusicPlayer::OnStart() {
    MessageRelay::Register<GameplayEvent>(this);
    StartMenuMusic();
}

void MusicPlayer::OnDestroy() { MessageRelay::UnregisterFromAll(this); }

// The rules announce a run, and know nothing of music.
void MusicPlayer::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message != GameplayEvent::GameBegin) return;
    PlayGameStartSound();
    Start(BeginRunMusic());
}

Routine MusicPlayer::BeginRunMusic() {
    const std::string faction = RunningGame::Get().faction();
    // Any other name falls to F1, just as in GetGameplayTracks; the two must agree, or the context
    // loaded is not that of the tracks played.
    const AudioContextID context = faction == "Faction2"   ? AudioContextID::F2
                                   : faction == "Faction3" ? AudioContextID::F3
                                                           : AudioContextID::F1;
    co_await AudioManager::Instance()->LoadContext(context);
    StartGameplayMusic();
}

static Music* Play(std::string_view id) {
    AudioManager* manager = AudioManager::Instance();
    // Null if there is no manager or if what plays is not music.
    return manager ? dynamic_cast<Music*>(manager->Play(id)) : nullptr;
}

void MusicPlayer::StartMenuMusic() {
    RestoreMusicVolume();
    // Called again while the menu piece is current, this lets it go on instead of starting it
    // over.
    if (!currentMusic || currentMusic->id != menuMusic) currentMusic = Play(menuMusic);
}

const std::vector<std::string>& MusicPlayer::GetGameplayTracks() const {
    const std::string faction = RunningGame::Get().faction();
    return faction == "Faction2" ? f2Tracks : faction == "Faction3" ? f3Tracks : f1Tracks;
}

void MusicPlayer::PlayTrack(size_t index) {
    currentTrackIndex = index;
    currentTrack = GetGameplayTracks()[index];
    currentMusic = Play(currentTrack);
}

void MusicPlayer::StartGameplayMusic() {
    const auto count = static_cast<int32_t>(GetGameplayTracks().size());
    if (count > 0) PlayTrack(static_cast<size_t>(AudioMixer::Chance().Integer(count)));
}

void MusicPlayer::NextTrack() {
    const size_t count = GetGameplayTracks().size();
    // After the last of 3 tracks, (2 + 1) % 3 leads back to 0; a single track follows itself.
    if (count > 0) PlayTrack((currentTrackIndex + 1) % count);
}

void MusicPlayer::StopGameplayMusic() {
    StopSound(currentTrack);
    currentMusic = nullptr;  // while it fades, no other track follows
}

// Half a second before a track ends the next one is called. A track that still waits for its turn has no time
// to run out.
void MusicPlayer::OnUpdate() {
    // Once NextTrack has run, currentMusic is the waiting track, so the old one's last half second
    // doesn't call another in each frame.
    if (!currentMusic || currentMusic->id == menuMusic || Music::Current() != currentMusic) return;
    const AudioSource* source = currentMusic->TargetSource();
    if (source && source->clip && source->clip->Length() - source->Position() <= 0.5f) NextTrack();
}

void MusicPlayer::PlayWaveStartSirenSound() const { PlaySound(waveStartSirenId); }
void MusicPlayer::PlayGameStartSound() const { PlaySound(gameStartSoundId); }

// All music, also the track that begins meanwhile.
static void SetLevel(float decibels) {
    AudioMixer::Instance().SetParameter("MusicAsideVolume", decibels, 0.3f);
}
// -16.5 decibels leave about 0.15 of the amplitude; 0 leaves it unchanged.
void MusicPlayer::DampenMusicVolume() { SetLevel(-16.5f); }
void MusicPlayer::RestoreMusicVolume() { SetLevel(0); }

}  // namespace keepfront
