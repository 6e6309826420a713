#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

struct Ray {
    Vector3 origin{};
    Vector3 direction = Forward;  // of length 1
    Vector3 At(float distance) const { return origin + direction * distance; }
};

// The body of an object: what rays hit and triggers notice.
class Collider : public Component {
public:
    // A trigger is a space rather than a body. It notices the bodies that enter it, and no ray hits it.
    bool isTrigger = false;
    FIELDS(isTrigger)

    // How far along the ray its surface is met, from outside.
    virtual std::optional<float> Hit(const Ray& ray) const = 0;
    // The smallest sphere around it, and the place in it that is nearest to a point.
    virtual Vector4 Sphere() const = 0;
    virtual Vector3 Nearest(const Vector3& point) const = 0;

    bool Overlaps(const Collider& other) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Physics;
    std::vector<Ref<Collider>> inside;
};

class BoxCollider : public Collider {
public:
    Vector3 center{0}, size{1};
    FIELDS_OF(Collider, center, size)

    std::optional<float> Hit(const Ray& ray) const override;
    Vector4 Sphere() const override;
    Vector3 Nearest(const Vector3& point) const override;

private:
    mutable Matrix toLocal{1};
    mutable uint32_t version = 0;
    const Matrix& ToLocal() const;
};

class SphereCollider : public Collider {
public:
    Vector3 center{0};
    float radius = 0.5f;
    FIELDS_OF(Collider, center, radius)

    std::optional<float> Hit(const Ray& ray) const override;
    Vector4 Sphere() const override;
    Vector3 Nearest(const Vector3& point) const override;
};

}  // namespace keepfront
