#pragma once

#include "engine/core/Event.h"
#include "framework/util/MonoSingleton.h"

#include <array>

namespace keepfront {

// What a finger or a mouse button does.
struct InputData {
    Vector2 screenPosition{0};
    Vector2 deltaPosition{0};  // since the last report
    int Id = 0;                // the finger's place among those of this frame, or the button
    float radius = 0;
    float altitudeAngle = 0;  // of a pen
    bool isOverUI = false;
};

// One stream of fingers and mouse buttons, for those who don't care which it is.
class CoreInputs : public MonoSingleton<CoreInputs> {
public:
    using Callback = Event<const InputData&>;
    static Callback& OnTouchBegin() { return Instance()->begin; }
    static Callback& OnTouchMove() { return Instance()->moved; }
    static Callback& OnTouchPause() { return Instance()->pause; }  // held, and at rest
    static Callback& OnTouchEnd() { return Instance()->end; }      // also when the system took it away

protected:
    void OnInitialize() override {}
    void OnUpdate() override;

private:
    Callback begin, moved, pause, end;
    std::array<std::optional<Vector2>, 3> last;  // where each mouse button was

    void TellTouches();
    void TellMouse();
};

}  // namespace keepfront
