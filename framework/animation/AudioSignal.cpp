/*
 * Plays the sound whose name a timeline's marker carries, once that name is turned into an
 * AudioID.
 */
#include "framework/animation/AudioSignal.h"

#include "engine/core/Log.h"
#include "framework/audio/AudioManager.h"

namespace keepfront {

COMPONENT(AudioSignalReceiver)
COMPONENT(AudioSignalTrack)

void AudioSignalReceiver::OnNotify(const SFXEmitter& notification) {
    auto id = ValueOf<AudioID>(notification.sfxId);
    // An unknown name is logged and plays nothing; without an AudioManager the marker passes
    // silently.
    if (!id) return Log::Error("{}: there is no sound '{}'", GetObject().name, notification.sfxId);
    if (AudioManager* manager = AudioManager::Instance()) manager->Play(*id);
}

}  // namespace keepfront
