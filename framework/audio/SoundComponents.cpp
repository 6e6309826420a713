// Sounds that templates attach to objects: no code of their own is needed. See the README of content/sounds.

#include "framework/audio/AudioManager.h"

namespace keepfront {

// Sounds for the events of controls and animations, by their place in the list.
class PlaySFX final : public Component {
public:
    std::vector<std::string> audioId;
    FIELDS(audioId)
    ACTIONS(Play, Play3D)

    void Play(int32_t index) { PlaySound(At(index)); }
    void Play3D(int32_t index) {
        if (AudioManager* manager = AudioManager::Instance()) manager->Play(At(index), &GetTransform());
    }

private:
    std::string_view At(int32_t index) const { return audioId.at(static_cast<size_t>(index)); }
};
COMPONENT(PlaySFX)

template <auto Do, bool whenEnabled>
class SFXOnChange : public Component {
public:
    std::string audioId;
    FIELDS(audioId)

protected:
    void OnEnable() override {
        if (whenEnabled) Do(audioId);
    }
    void OnDisable() override {
        if (!whenEnabled) Do(audioId);
    }
};

static void PlayIt(const std::string& id) {
    if (AudioManager* manager = AudioManager::Instance()) manager->Play(id);
}
static void StopIt(const std::string& id) {
    if (AudioManager* manager = AudioManager::Instance()) manager->Stop(id);
}

class PlaySFXOnEnable final : public SFXOnChange<PlayIt, true> {};
class PlaySFXOnDisable final : public SFXOnChange<PlayIt, false> {};
class StopSFXOnEnable final : public SFXOnChange<StopIt, true> {};
class StopSFXOnDisable final : public SFXOnChange<StopIt, false> {};
COMPONENT(PlaySFXOnEnable)
COMPONENT(PlaySFXOnDisable)
COMPONENT(StopSFXOnEnable)
COMPONENT(StopSFXOnDisable)

}  // namespace keepfront
