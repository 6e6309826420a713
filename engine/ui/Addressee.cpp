/*
 * Decides whether a press is meant for the one who stands in a place now, by how long he has been
 * in sight. Look notes a newcomer and starts his time only on a later call, so it has to be called
 * again and again; Means then compares that time with the patience.
 */
#include "engine/ui/Addressee.h"

#include "engine/core/Time.h"

namespace keepfront {

static int32_t IdOf(const SceneObject* one) { return one ? one->InstanceId() : 0; }

constexpr double NotYet = std::numeric_limits<double>::infinity();

static double LastPicture() { return Time::RealNow() - Time::RealDelta(); }

// Whoever comes is seen from the next picture on.
void Addressee::Look(const SceneObject* one) {
    if (std::exchange(there, IdOf(one)) != IdOf(one)) {
        since = NotYet;
    } else if (since == NotYet && Time::PictureDelta() > 0) {
        since = LastPicture();
    }
}

void Addressee::Choose(const SceneObject* one) {
    there = chosen = IdOf(one);
    since = -std::numeric_limits<double>::infinity();
}

void Addressee::Refuse(double lastPress) {
    const double now = Time::RealNow();
    if (lastPress <= since && now - lastPress < patience) since = now;
}

void Addressee::Renew(const SceneObject& one) {
    if (!Is(one)) return;
    chosen = -1;
    since = NotYet;
}

bool Addressee::Means(const SceneObject* pressed, float itsPatience) const {
    if (chosen == there || chosen == IdOf(pressed)) return true;
    // While since is NotYet the difference is minus infinity, which meets no patience.
    return LastPicture() - since >= std::max(patience, itsPatience);
}

}  // namespace keepfront
