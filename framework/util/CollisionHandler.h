#pragma once

#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"

namespace keepfront {

// Lets a template answer what touches the trigger on its object.
class CollisionHandler : public Component {
public:
    Event<Collider*> TriggerEnter, TriggerStay, TriggerExit;
    FIELDS(TriggerEnter, TriggerStay, TriggerExit)

protected:
    void OnTriggerEnter(Collider& other) override { TriggerEnter(&other); }
    void OnTriggerStay(Collider& other) override { TriggerStay(&other); }
    void OnTriggerExit(Collider& other) override { TriggerExit(&other); }
};

}  // namespace keepfront
