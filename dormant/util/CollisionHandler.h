#pragma once

#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"

namespace keepfront {

// Lets a template answer what touches its object: its trigger, or its bodies.
class CollisionHandler : public Component {
public:
    Event<Collider*> CollisionEnter, CollisionStay, CollisionExit;
    Event<Collider*> TriggerEnter, TriggerStay, TriggerExit;
    FIELDS(CollisionEnter, CollisionStay, CollisionExit, TriggerEnter, TriggerStay, TriggerExit)

protected:
    void OnUpdate() override;
    void OnTriggerEnter(Collider& other) override { TriggerEnter(&other); }
    void OnTriggerStay(Collider& other) override { TriggerStay(&other); }
    void OnTriggerExit(Collider& other) override { TriggerExit(&other); }

private:
    std::vector<Ref<Collider>> touching;
};

}  // namespace keepfront
