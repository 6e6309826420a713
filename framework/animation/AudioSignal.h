#pragma once

#include "engine/animation/Timeline.h"

namespace keepfront {

// A sound at a moment of a timeline.
struct SFXEmitter : TimelineMarker {
    std::string sfxId;  // the name of an AudioID
    FIELDS_OF(TimelineMarker, sfxId)
};

// Plays the sounds that a timeline tells it.
class AudioSignalReceiver final : public Component {
public:
    void OnNotify(const SFXEmitter& notification);
};

class AudioSignalTrack final : public MarkerTrack<SFXEmitter> {
public:
    Ref<AudioSignalReceiver> receiver;
    FIELDS_OF(MarkerTrack, receiver)

private:
    void OnMarker(const SFXEmitter& marker) override {
        if (receiver) receiver->OnNotify(marker);
    }
};

}  // namespace keepfront
