/*
 * Ties the name of a recipe to its shared samples and decides when to ask for them.
 */
#include "engine/audio/AudioMixer.h"
#include "engine/audio/SoundWorkshop.h"

namespace keepfront {

std::unique_ptr<AudioClip> AudioClip::LoadAsset(const std::string& name) {
    std::shared_ptr<SoundData> data = SoundWorkshop::Instance().Find(name);
    if (!data) return nullptr;
    auto clip = std::make_unique<AudioClip>();
    clip->name = name;
    clip->data = std::move(data);
    return clip;
}

void AudioClip::Prepare() {
    if (data->isReady) return;
    const AudioMixer& mixer = AudioMixer::Instance();
    // A recorded mixer takes the direct call, a heard one only places an order. With neither,
    // nothing is asked for: a voice that starts before the data is ready passes in silence, for
    // the length in the data.
    if (mixer.IsRecorded()) {
        SoundWorkshop::Instance().Make(*data);
    } else if (mixer.IsHeard()) {
        SoundWorkshop::Instance().Order(data);
    }
}

// Who still plays the old samples keeps them until the end.
void AudioClip::Unload() { data = SoundWorkshop::Instance().Find(name); }

std::vector<std::string> AudioClip::Names() { return SoundWorkshop::Instance().Names(); }
std::vector<std::string> AudioClip::Check() { return SoundWorkshop::Instance().Check(); }

}  // namespace keepfront
