/*
 * Finds what overlaps the object's solid colliders on each update, and compares it with the
 * previous set to raise enter, stay and exit events.
 */
#include "dormant/util/CollisionHandler.h"

#include "engine/physics/Physics.h"

namespace keepfront {

COMPONENT(CollisionHandler)

void CollisionHandler::OnUpdate() {
    std::vector<Collider*> others;
    for (Collider* body : GetObject().GetAll<Collider>()) {
        if (body->isTrigger || !body->IsWorking()) continue;
        for (Collider* other : Physics::Overlapping(*body)) {
            // Two bodies may overlap the same collider, which must count once.
            if (&other->GetObject() != &GetObject() && !std::ranges::count(others, other))
                others.push_back(other);
        }
    }
    auto raise = [](Event<Collider*>& event) {
        return [&event](const Ref<Collider>& who) {
            // A remembered collider may be gone by now; then no event is raised.
            if (who) event(who);
        };
    };
    Physics::Compare(touching, others, raise(CollisionEnter), raise(CollisionStay), raise(CollisionExit));
}

}  // namespace keepfront
