/*
 * Keeps at most one piece current across the process. A new request stops the current piece and
 * becomes next, then takes the slot at once if it is free or tries again on each OnUpdate.
 * FinishEvent frees the slot. An optional intro stands in for the main source until the first
 * RestartLoop.
 */
#include "framework/audio/Music.h"

#include "engine/core/ProcessState.h"
#include "framework/audio/AudioManager.h"

namespace keepfront {

COMPONENT(Music)

struct MusicState {
    Ref<Music> current, next;  // what plays, and what was asked for last
};
static ProcessState<MusicState> music;

Music* Music::Current() { return music->current; }

void Music::Play() {
    FadeInBlocked = false;
    if (Music* playing = music->current) {
        const float time = playing->fadeOut ? playing->fadeOutTime : 0;
        if (AudioManager* manager = AudioManager::Instance()) manager->Stop(playing, time);
    }
    music->next = this;
    looping = true;
    if (audioSource && audioSource->clip) audioSource->clip->Prepare();  // while it waits for its turn
    HandleIfMusicIsPlaying();
}

void Music::HandleIfMusicIsPlaying() {
    if (music->current || !GetObject().IsActive()) return;
    // The intro is swapped into audioSource before AudioEvent::Play, and the main source is kept
    // aside for RestartLoop or FinishEvent to put back.
    if (extraIntro && extraIntro->clip && !playingIntro) {
        mainClipReference = audioSource;
        audioSource = extraIntro;
        playingIntro = true;
    }
    music->current = this;
    AudioEvent::Play();
}

void Music::OnUpdate() {
    if (music->current == this) return AudioEvent::OnUpdate();
    // Superseded while waiting: if A plays, B waits and C is asked for, next is C, so B ends here
    // unheard.
    if (music->next && music->next != this) return FinishEvent();
    HandleIfMusicIsPlaying();
}

void Music::RestartLoop() {
    if (std::exchange(playingIntro, false)) audioSource = mainClipReference;
    // The piece is already under way, so its continuation must not fade in again.
    FadeInBlocked = true;
    AudioEvent::Play();
}

void Music::FinishEvent() {
    if (std::exchange(playingIntro, false)) audioSource = mainClipReference;  // the next play begins with it
    if (music->current == this) music->current = nullptr;
    AudioEvent::FinishEvent();
}

void Music::Stop(float fadeOutTime) {
    if (music->current == this) return AudioEvent::Stop(fadeOutTime);
    if (music->next != this) return;
    music->next = nullptr;  // its turn never comes
    FinishEvent();
}

void Music::Pause(bool pause) {
    if (music->current == this) AudioEvent::Pause(pause);
}

// However it ends: the samples of a piece are some 60 MB.
void Music::OnDisable() {
    for (const Ref<AudioSource>& source : {audioSource, extraIntro}) {
        if (source && source->clip) source->clip->Unload();
    }
}

}  // namespace keepfront
