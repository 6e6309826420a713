/*
 * Small independent scene helpers: one switches its object by a message, one gives shaders a
 * camera's size, and two turn their objects, once at random or steadily.
 */
#include "presentation/world/SceneParts.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/data/signals/GameplayMessages.h"

namespace keepfront {

COMPONENT(EnableCameraIfInZonePlacement)
COMPONENT(GroundMask)
COMPONENT(RandomOrientation)
COMPONENT(RotateSelf)

void EnableCameraIfInZonePlacement::OnWake() { MessageRelay::Register<GameplayEvent>(this); }
// Unregistering on disable instead would leave the object off for good, as the message that brings
// it back wouldn't arrive.
void EnableCameraIfInZonePlacement::OnDestroy() { MessageRelay::Unregister<GameplayEvent>(this); }

void EnableCameraIfInZonePlacement::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message != GameplayEvent::EnterZonePlacement) return;
    auto isPlacing = Signal<GameplayEvent::EnterZonePlacement>::Read(data);
    GetObject().SetActive(isPlacing);
}

void RandomOrientation::SetRandomYrotation() {
    GetTransform().SetRotation(Yaw(Random::Cosmetic().Range(0.0f, 360.0f)));
}

void RotateSelf::OnUpdate() {
    // Scaling by the frame's time keeps the speed the same at any frame rate: 90 degrees a second
    // over 0.02 seconds is 1.8 degrees.
    Vector3 turn = rotationVector * Time::Delta();
    GetTransform().SetLocalRotation(GetTransform().LocalRotation() * Euler(turn.x, turn.y, turn.z));
}

}  // namespace keepfront
