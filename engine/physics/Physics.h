#pragma once

#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"

namespace keepfront {

struct RayHit {
    Collider* collider = nullptr;
    Vector3 point{};
    float distance = 0;
    explicit operator bool() const { return collider; }
};

class Physics {
public:
    // The nearest body on the ray, however far.
    static RayHit Cast(const Ray& ray, uint32_t layers = Layers::AllButIgnoreRays);
    // All bodies on the ray, the nearest first.
    static std::vector<RayHit> CastAll(const Ray& ray, uint32_t layers = Layers::AllButIgnoreRays);

    // All bodies that touch this one now.
    static std::vector<Collider*> Overlapping(const Collider& collider);

    // Tells who has come since the last time, who stays and who has gone. `inside` remembers them.
    using Notice = std::function<void(const Ref<Collider>&)>;
    static void Compare(std::vector<Ref<Collider>>& inside, const std::vector<Collider*>& now,
                        const Notice& enter, const Notice& stay, const Notice& exit);

    // Tells the components on a trigger's object who has entered, stays or has left. What was inside when the
    // trigger began to work counts as entering.
    static void Step();
};

}  // namespace keepfront
