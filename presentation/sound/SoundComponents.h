#pragma once

#include "engine/ui/EventSystem.h"
#include "framework/audio/AudioEvents.h"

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

}  // namespace keepfront
