#pragma once

#include "engine/core/Math.h"

#include <vector>

namespace keepfront {

class SceneObject;
class Transform;

// Decides where a transform stands, as rectangles of the interface do. It hears what others do to the
// transform.
class PlaceRule {
public:
    virtual void OnMoved() = 0;  // the local position was set
    virtual void OnParentChanged(Transform* before, bool keptWorldPlace) = 0;
    virtual void OnOrderChanged() = 0;  // among the siblings
    virtual void OnComplete() = 0;      // the fields of the whole new tree are read

protected:
    ~PlaceRule() = default;
};

// Where a scene object stands, and what stands on it.
class Transform {
public:
    explicit Transform(SceneObject& object) : object(object) {}
    Transform(const Transform&) = delete;

    SceneObject& object;

    const Vector3& LocalPosition() const { return position; }
    const Quaternion& LocalRotation() const { return rotation; }
    const Vector3& LocalScale() const { return scale; }
    void SetLocalPosition(const Vector3& value);
    void SetLocalRotation(const Quaternion& value);
    void SetLocalScale(const Vector3& value);

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 WorldScale() const;
    void SetPosition(const Vector3& value);
    void SetRotation(const Quaternion& value);
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);

    Vector3 Forward() const { return Rotation() * keepfront::Forward; }
    Vector3 Right() const { return Rotation() * keepfront::Right; }
    Vector3 Up() const { return Rotation() * keepfront::Up; }
    void LookAt(const Vector3& point, const Vector3& up = keepfront::Up);

    const Matrix& ToWorld() const;
    Vector3 TransformPoint(const Vector3& local) const;
    Vector3 InverseTransformPoint(const Vector3& world) const;

    // Changes whenever the place in the world does: for those who keep what they made of it.
    uint32_t Version() const { return version; }

    Transform* Parent() const { return parent; }
    // Without a parent, the object becomes a root of its scene.
    void SetParent(Transform* parent, bool keepWorldPlace = true);
    Transform& Root();
    bool IsChildOf(const Transform& other) const;

    const std::vector<Transform*>& Children() const { return children; }
    Transform* Child(size_t index) const { return children.at(index); }
    size_t ChildCount() const { return children.size(); }
    // By the names from here down, "Head/Barrel"; nothing when there is none.
    Transform* Find(std::string_view path) const;

    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();

    PlaceRule* Rule() const { return rule; }

private:
    friend class RectTransform;
    friend class SceneObject;
    friend class World;

    Vector3 position{0}, scale{1};
    Quaternion rotation = NoTurn;
    mutable Matrix toWorld{1};
    mutable bool stale = false;
    uint32_t version = 1;
    Transform* parent = nullptr;
    PlaceRule* rule = nullptr;
    std::vector<Transform*> children;

    void Place(const Vector3& value);
    void Moved();
    std::vector<Transform*>& Siblings() const;
};

}  // namespace keepfront
