#pragma once

#include "engine/core/Event.h"
#include "engine/core/Math.h"

namespace keepfront {

// What the rest of the game says to the camera and hears from it, without knowing it. Scripted moves go by
// messages: see GameplayMobileEvent.
struct CameraControl {
    bool canUpdate = false;  // false: only the back key works, and raises onReturn
    Event<> onReturn;

    Event<bool> onRequestInputFreeze;
    Event<> onRetry;                       // back to where it began
    Event<float> onPanSpeed, onZoomSpeed;  // from the settings

    Event<bool> onToggleUpgrade;  // the keys of the switches on the screen
    Event<> onToggleAutoStart;
    Event<bool> onToggleSpeedUp;

    Event<Vector3> onCameraMovementFinished;
    Event<> onMoveTargetToZoneStart, onMoveTargetToZoneStop;
    Event<> onCameraZoomFinished;
    Event<bool> onKeysChange;  // other things stand over the board now; true: they leave room

    static CameraControl& Instance();
};

}  // namespace keepfront
