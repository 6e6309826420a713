/*
 * Keeps lists of the enabled colliders, bodies apart from triggers, and answers rays and overlaps
 * by testing the bodies one by one through their own Hit, Sphere and Nearest. Step finds the
 * bodies that overlap each working trigger, and Compare sets them against the trigger's `inside`
 * from the step before to choose between enter, stay and exit. Listeners run in the middle of this
 * and may destroy colliders, so both work on copies made of Ref.
 */
#include "engine/physics/Physics.h"

#include "engine/core/ProcessState.h"
#include "engine/scene/World.h"

namespace keepfront {

COMPONENT(BoxCollider)
COMPONENT(SphereCollider)

struct Colliders {
    std::vector<Collider*> bodies, triggers;
};
static ProcessState<Colliders> all;

static std::vector<Collider*>& ListOf(const Collider& collider) {
    return collider.isTrigger ? all->triggers : all->bodies;
}

void Collider::OnEnable() { ListOf(*this).push_back(this); }

void Collider::OnDisable() {
    // Both lists are searched, because isTrigger may have changed since the collider was enabled.
    // Such a change moves it to the other list only when it is enabled again.
    std::erase(all->bodies, this);
    std::erase(all->triggers, this);
    inside.clear();
}

// -- shapes --------------------------------------------------------------------------

const Matrix& BoxCollider::ToLocal() const {
    const Transform& transform = GetTransform();
    if (version != transform.Version()) {
        toLocal = glm::inverse(transform.ToWorld());
        version = transform.Version();
    }
    return toLocal;
}

std::optional<float> BoxCollider::Hit(const Ray& ray) const {
    Vector3 origin = Vector3(ToLocal() * Vector4(ray.origin, 1)) - center;
    // Not brought back to length 1, so that what is measured in the box's space is still the
    // distance along the world's ray, whatever the scale.
    Vector3 way = Vector3(ToLocal() * Vector4(ray.direction, 0));
    float enter = 0, leave = std::numeric_limits<float>::max();
    for (int i = 0; i < 3; i++) {
        float half = size[i] * 0.5f;
        if (std::abs(way[i]) < 1e-12f) {
            if (std::abs(origin[i]) > half) return {};
            continue;
        }
        // Where the ray crosses the two planes of this axis: a half of 1, an origin of -5 and a
        // way of 1 give 4 and 6. The ray is in the box from the last entry to the first exit.
        float a = (-half - origin[i]) / way[i], b = (half - origin[i]) / way[i];
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    // From within, a ray leaves without a hit.
    if (enter > leave || enter == 0) return {};
    return enter;
}

Vector4 BoxCollider::Sphere() const {
    Vector3 scale = GetTransform().WorldScale();
    return {GetTransform().TransformPoint(center), glm::length(size * scale) * 0.5f};
}

Vector3 BoxCollider::Nearest(const Vector3& point) const {
    Vector3 local = Vector3(ToLocal() * Vector4(point, 1));
    return GetTransform().TransformPoint(glm::clamp(local, center - size * 0.5f, center + size * 0.5f));
}

std::optional<float> SphereCollider::Hit(const Ray& ray) const {
    Vector4 sphere = Sphere();
    Vector3 to = Vector3(sphere) - ray.origin;
    float along = glm::dot(to, ray.direction), beside = glm::dot(to, to) - along * along;
    float depth = sphere.w * sphere.w - beside;
    // A negative depth means that the ray passes by, and has to be ruled out before the root is
    // taken. With the center 5 straight ahead and a radius of 1, the hit is at 4. From within, the
    // difference is negative and nothing is hit.
    if (depth < 0 || along - std::sqrt(depth) < 0) return {};
    return along - std::sqrt(depth);
}

Vector4 SphereCollider::Sphere() const {
    Vector3 scale = GetTransform().WorldScale();
    // It stays a sphere under uneven scale: a radius of 0.5 with scales of 1, 2 and 3 gives 1.5.
    return {GetTransform().TransformPoint(center), radius * std::max({scale.x, scale.y, scale.z})};
}

Vector3 SphereCollider::Nearest(const Vector3& point) const {
    Vector4 sphere = Sphere();
    Vector3 away = point - Vector3(sphere);
    float distance = glm::length(away);
    return distance <= sphere.w ? point : Vector3(sphere) + away * (sphere.w / distance);
}

// Exact with a sphere on either side; two boxes may count as touching a little before they do.
bool Collider::Overlaps(const Collider& other) const {
    Vector4 mine = Sphere(), theirs = other.Sphere();
    if (glm::distance(Vector3(mine), Vector3(theirs)) > mine.w + theirs.w) return false;
    // Starts from the other's center and goes to the nearest place in this shape, then from there
    // to the nearest in the other. They touch if that last place lies in this shape, too.
    Vector3 towards = Nearest(Vector3(theirs));
    Vector3 back = other.Nearest(towards);
    return glm::distance(Nearest(back), back) < 1e-4f;
}

// -- questions -------------------------------------------------------------------------

static bool IsOn(const Collider& collider, uint32_t layers) {
    return Layers::Mask(collider.GetObject().layer) & layers;
}

RayHit Physics::Cast(const Ray& ray, uint32_t layers) {
    RayHit nearest;
    for (Collider* one : all->bodies) {
        if (!IsOn(*one, layers)) continue;
        auto distance = one->Hit(ray);
        // At equal distances the earlier one in the list stays.
        if (distance && (!nearest || *distance < nearest.distance))
            nearest = {one, ray.At(*distance), *distance};
    }
    return nearest;
}

std::vector<RayHit> Physics::CastAll(const Ray& ray, uint32_t layers) {
    std::vector<RayHit> hits;
    for (Collider* one : all->bodies) {
        if (auto distance = IsOn(*one, layers) ? one->Hit(ray) : std::nullopt)
            hits.push_back({one, ray.At(*distance), *distance});
    }
    std::ranges::stable_sort(hits, {}, &RayHit::distance);
    return hits;
}

std::vector<Collider*> Physics::Overlapping(const Collider& collider) {
    std::vector<Collider*> found;
    for (Collider* one : all->bodies) {
        if (one != &collider && collider.Overlaps(*one)) found.push_back(one);
    }
    return found;
}

// Whoever is told may destroy anybody, also who remembers.
void Physics::Compare(std::vector<Ref<Collider>>& inside, const std::vector<Collider*>& all,
                      const Notice& enter, const Notice& stay, const Notice& exit) {
    // Here `all` is the parameter, not this file's lists. `inside` is renewed before the first
    // notice and not touched afterwards, since its owner may be gone by then. With A and B before
    // and B and C now, B stays and C enters, then A exits.
    const std::vector<Ref<Collider>> now(all.begin(), all.end()), before = std::exchange(inside, now);
    auto in = [](const std::vector<Ref<Collider>>& list, Collider* who) {
        return std::ranges::find(list, who, &Ref<Collider>::Get) != list.end();
    };
    for (const auto& who : now) (in(before, who) ? stay : enter)(who);
    for (const auto& who : before) {
        if (!in(now, who)) exit(who);
    }
}

void Physics::Step() {
    // Listeners may enable or disable colliders and so change the list. A trigger that is enabled
    // meanwhile waits for the next step.
    std::vector<Ref<Collider>> triggers(all->triggers.begin(), all->triggers.end());
    for (const Ref<Collider>& trigger : triggers) {
        if (!trigger || !trigger->IsWorking()) continue;
        auto tell = [&](void (Component::*hook)(Collider&)) {
            return [&trigger, hook](const Ref<Collider>& who) {
                if (!trigger || !who) return;
                // Copied, as a listener may add or remove components while others are still to be
                // told.
                std::vector<Ref<Component>> listeners(trigger->GetObject().Components().begin(),
                                                      trigger->GetObject().Components().end());
                for (const auto& one : listeners) {
                    if (one && who) (*one.*hook)(*who);
                }
            };
        };
        Compare(trigger->inside, Overlapping(*trigger), tell(&Component::OnTriggerEnter),
                tell(&Component::OnTriggerStay), tell(&Component::OnTriggerExit));
    }
}

}  // namespace keepfront
