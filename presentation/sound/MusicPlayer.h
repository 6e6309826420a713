#pragma once

#include "framework/audio/Music.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/MonoSingleton.h"

namespace keepfront {

// Chooses the music: one piece for the title, and for a run the tracks of its faction, one after another.
class MusicPlayer final : public MonoSingleton<MusicPlayer>, public IMessageObserver {
public:
    std::vector<std::string> f1Tracks, f2Tracks, f3Tracks;  // events, by faction
    std::string menuMusic = "Music_Menu";
    std::string waveStartSirenId, gameStartSoundId;
    FIELDS(f1Tracks, f2Tracks, f3Tracks, menuMusic, waveStartSirenId, gameStartSoundId)

    void StartMenuMusic();
    void StartGameplayMusic();  // with any of the tracks; when a run begins it starts by itself
    void NextTrack();
    void StopGameplayMusic();

    void PlayWaveStartSirenSound() const;
    void PlayGameStartSound() const;

    // While a screen wants attention.
    void DampenMusicVolume();
    void RestoreMusicVolume();

    const std::vector<std::string>& GetGameplayTracks() const;

protected:
    void OnInitialize() override {}
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    Ref<Music> currentMusic;
    std::string currentTrack;
    size_t currentTrackIndex = 0;

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;
    Routine BeginRunMusic();
    void PlayTrack(size_t index);
};

}  // namespace keepfront
