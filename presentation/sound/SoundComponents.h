#pragma once

#include "engine/ui/EventSystem.h"
#include "framework/audio/AudioEvents.h"
#include "presentation/camera/CameraMovement.h"

namespace keepfront {

// Plays sounds from where its object stands; animations and controls say which.
class SFXPlayer final : public Component {
public:
    std::vector<std::string> SFXIds;
    FIELDS(SFXIds)
    ACTIONS(PlaySFX, StopSFX)

    void PlaySFX(int32_t index);
    void StopSFX(float fadeout);  // the first one
};

// Sounds when a pointer that was pressed on its element is released. The event is its own: it stands on a
// child that nobody else needs, since a finished event switches its object off.
class UIElementReleaseSoundEvent final : public Component, public IPointerUpHandler {
public:
    Ref<AudioEvent> sound;
    FIELDS(sound)
    ACTIONS(PlaySound)

    void OnPointerUp(PointerEventData&) override { PlaySound(); }
    void PlaySound();
};

// Knows how loud the world is before the camera's distance counts. Nothing makes it softer yet: the mixer
// hears the distance itself.
class CameraRelativeSoundControl final : public Component {
public:
    Ref<CameraMovement> cameraMovement;
    float attenuationMultiplier = 0.5f;
    FIELDS(cameraMovement, attenuationMultiplier)

    static float BaseGameSoundsVolume();  // in dB
    static void ForceVolumeOverride(float value);

protected:
    void OnStart() override;
};

}  // namespace keepfront
