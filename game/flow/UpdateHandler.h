#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace keepfront {

// The first thing of every frame: saves, those who registered for updates, and the player's touch on the
// world.
class UpdateHandler : public Component {
public:
    static UpdateHandler* Instance();

    // Screens with lasting tooltips switch it off while they are open.
    bool EnableTooltipCanceling = true;

    Event<> OnEachFrame;
    Subscription RegisterUpdate(std::function<void()> callback) { return OnEachFrame += std::move(callback); }
    void UnregisterUpdate(Subscription subscription) { OnEachFrame -= subscription; }

    double FrameRate() const { return frameRate; }  // of the last frame, in game time

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    double frameRate = 0;

    void TellOfPress() const;
};

}  // namespace keepfront
