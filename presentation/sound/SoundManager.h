#pragma once

#include "framework/util/MonoSingleton.h"

namespace keepfront {

// How loud the player wants it: from the settings to the mixer and back.
class SoundManager final : public MonoSingleton<SoundManager> {
public:
    // From 0 to 1, for the world and the interface. While muted, what is saved stays.
    void SetGameSoundsVolume(float sliderValue);
    void SetMusicVolume(float sliderValue);

protected:
    void OnInitialize() override;
    void OnStart() override { Instance(); }  // standing in a scene is enough
};

// The last volume is in force before there are any settings.
class SoundBootstrap final : public Component {
protected:
    void OnWake() override;
};

}  // namespace keepfront
