#include "engine/ui/Addressee.h"

#include "engine/core/Time.h"
#include "engine/ui/Selectable.h"

namespace keepfront {

static int32_t IdOf(const SceneObject* one) { return one ? one->InstanceId() : 0; }

void Addressee::Look(const SceneObject* one) {
    if (std::exchange(there, IdOf(one)) != IdOf(one)) since = Time::RealNow();
}

void Addressee::Choose(const SceneObject* one) {
    there = chosen = IdOf(one);
    since = -std::numeric_limits<double>::infinity();
}

bool Addressee::Means(const SceneObject* pressed) const {
    if (chosen == there || chosen == IdOf(pressed)) return true;
    const auto* control = pressed ? pressed->Get<Selectable>() : nullptr;
    // The press may be as old as the last frame.
    const double seen = Time::RealNow() - Time::RealDelta() - since;
    return seen >= (control ? control->patience : Selectable::Patience);
}

}  // namespace keepfront
