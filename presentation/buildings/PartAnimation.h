#pragma once

#include "engine/animation/Easing.h"
#include "framework/messaging/MessageRelay.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "presentation/characters/Fade.h"

namespace keepfront {

// Turns parts of a building's model while a wave is on, or while a neutral building is at work: hatches,
// lids, what turns in the wind. A shot bursts them open.
class PartAnimation final : public Component, public IMessageObserver {
public:
    struct Part {
        std::string name;
        Vector3 rotation{0};  // in degrees, when it is open
        Vector3 spin{0};      // in degrees a second, as long as it is
        FIELDS(name, rotation, spin)
    };
    Ref<BuildingEntity> buildingEntity;
    std::vector<Part> parts;
    float duration = 0.25f;
    Easing easing = Easing::InOutQuad;
    FIELDS(buildingEntity, parts, duration, easing)

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnDestroy() override;
    void OnUpdate() override;

private:
    struct Moved {
        const Part& part;
        Ref<SceneObject> object;
        Quaternion rest;
    };
    std::vector<Moved> moved;
    std::optional<Fade> open;
    float shown = 0;     // how far they are open
    float spinning = 0;  // for how long, in seconds

    void FindParts();
};

}  // namespace keepfront
