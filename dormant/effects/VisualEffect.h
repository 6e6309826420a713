#pragma once

#include "dormant/effects/PersistentPositionBuffer.h"
#include "dormant/effects/VisualEffectEvent.h"
#include "engine/core/Event.h"

namespace keepfront {

// An effect that lives on and is told by events what to show. Whoever draws it listens, and reads its
// properties.
class VisualEffect final : public Component {
public:
    Properties properties;
    Event<const std::string&, const Properties&> OnEvent;  // its name and its attributes

    void SendEvent(const VisualEffectEventData& event);
    void Kill();  // all that it shows, at once

private:
    std::map<int32_t, Ref<PersistentPositionBuffer>> buffers;  // by the number of their property

    PersistentPositionBuffer& BufferOf(PropertyId id);
    Routine KillForAMoment();
};

}  // namespace keepfront
