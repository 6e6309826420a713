/*
 * These components let scene objects make sounds and know the volume of the world. Ids from an
 * object's own list go to the AudioManager, a single AudioEvent is played directly, and one
 * volume, shared by all instances through a static, is read from the mixer on start.
 */
#include "presentation/sound/SoundComponents.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "framework/audio/AudioManager.h"

namespace keepfront {

COMPONENT(SFXPlayer)
COMPONENT(UIElementReleaseSoundEvent)
COMPONENT(CameraRelativeSoundControl)

void SFXPlayer::PlaySFX(int32_t index) {
    // With two ids only 0 and 1 pass; anything else, -1 included, leaves a warning and plays
    // nothing.
    if (index < 0 || index >= static_cast<int32_t>(SFXIds.size()))
        return Log::Warning("Could not play sound at index :{} on object : {}", index, GetObject().name);
    if (AudioManager* manager = AudioManager::Instance())
        manager->Play(SFXIds[static_cast<size_t>(index)], &GetTransform());
}

void SFXPlayer::StopSFX(float fadeout) {
    if (SFXIds.empty()) return;
    if (AudioManager* manager = AudioManager::Instance()) manager->Stop(SFXIds.front(), fadeout);
}

void UIElementReleaseSoundEvent::PlaySound() {
    if (!sound) return;
    sound->GetObject().SetActive(true);
    sound->Play();
}

static ProcessState<float> baseGameSoundsVolume;
float CameraRelativeSoundControl::BaseGameSoundsVolume() { return *baseGameSoundsVolume; }
void CameraRelativeSoundControl::ForceVolumeOverride(float value) { *baseGameSoundsVolume = value; }

void CameraRelativeSoundControl::OnStart() {
    // If the mixer doesn't have the parameter, 0 is taken, which in dB is unchanged loudness and
    // not silence.
    ForceVolumeOverride(AudioMixer::Instance().GetParameter("GameSoundsVolume").value_or(0));
}

}  // namespace keepfront
