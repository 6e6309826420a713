#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/messaging/MessageRelay.h"

namespace keepfront {

// Arrows in the fog before each road's end, from where the foes come. While the player places a zone, its
// cells tell the same.
class SwarmArrows : public Component, public IMessageObserver {
protected:
    void OnWake() override;

private:
    void Clear();
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;
};

}  // namespace keepfront
