#pragma once

#include "engine/render/Camera.h"
#include "framework/messaging/MessageRelay.h"

namespace keepfront {

// Its object is there only while the player places a zone. It listens on while the object is away.
class EnableCameraIfInZonePlacement final : public Component, public IMessageObserver {
public:
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnDestroy() override;
};

// Tells all shaders how much of the ground its camera sees from above.
class GroundMask final : public Component {
public:
    Ref<Camera> _camera;
    FIELDS(_camera)

protected:
    void OnStart() override { Globals().SetFloat("_GroundMaskSize", _camera->orthographicSize); }
};

class RandomOrientation final : public Component {
public:
    void SetRandomYrotation();
    ACTIONS(SetRandomYrotation)
};

// Turns for as long as it works.
class RotateSelf final : public Component {
public:
    Vector3 rotationVector{0};  // degrees a second, about its own axes
    FIELDS(rotationVector)

protected:
    void OnUpdate() override;
};

}  // namespace keepfront
