/*
 * Works out world places from local ones on demand. A change of place or parent runs through
 * Moved, which marks the transform and all below it stale; ToWorld rebuilds a matrix when it is
 * next read, parents first. World setters convert into the parent's space and store local values.
 * Siblings stands for the parent's children or, at the top, the roots of the scene, so reparenting
 * and reordering need no second case.
 */
#include "engine/scene/Transform.h"

#include "engine/scene/World.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

void Transform::Moved() {
    version++;
    // Below a stale place everything is stale already, unless somebody read it since.
    stale = true;
    // Goes down even where a child is stale already, since its version must change too for those
    // who compare it.
    for (Transform* child : children) child->Moved();
}

void Transform::Place(const Vector3& value) {
    position = value;
    Moved();
}

void Transform::SetLocalPosition(const Vector3& value) {
    Place(value);
    if (rule) rule->OnMoved();
}

void Transform::SetLocalRotation(const Quaternion& value) {
    rotation = value;
    Moved();
}

void Transform::SetLocalScale(const Vector3& value) {
    scale = value;
    Moved();
}

const Matrix& Transform::ToWorld() const {
    if (stale) {
        glm::mat3 turn = glm::mat3_cast(rotation);
        // Turn and scale share the columns, so a point is scaled first, then turned, then moved,
        // and last taken through the parent.
        Matrix local(Vector4(turn[0] * scale.x, 0), Vector4(turn[1] * scale.y, 0),
                     Vector4(turn[2] * scale.z, 0), Vector4(position, 1));
        toWorld = parent ? parent->ToWorld() * local : local;
        stale = false;
    }
    return toWorld;
}

Vector3 Transform::Position() const { return parent ? Vector3(ToWorld()[3]) : position; }
Quaternion Transform::Rotation() const { return parent ? parent->Rotation() * rotation : rotation; }

Vector3 Transform::WorldScale() const {
    const Matrix& m = ToWorld();
    return {glm::length(Vector3(m[0])), glm::length(Vector3(m[1])), glm::length(Vector3(m[2]))};
}

void Transform::SetPosition(const Vector3& value) {
    SetLocalPosition(parent ? parent->InverseTransformPoint(value) : value);
}

void Transform::SetRotation(const Quaternion& value) {
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * value : value);
}

void Transform::SetPositionAndRotation(const Vector3& newPosition, const Quaternion& newRotation) {
    // Written directly, so that SetRotation marks the tree once for both values and the rule hears
    // of the finished place.
    position = parent ? parent->InverseTransformPoint(newPosition) : newPosition;
    SetRotation(newRotation);
    if (rule) rule->OnMoved();
}

void Transform::LookAt(const Vector3& point, const Vector3& up) {
    SetRotation(LookRotation(point - Position(), up));
}

Vector3 Transform::TransformPoint(const Vector3& local) const {
    return Vector3(ToWorld() * Vector4(local, 1));
}

Vector3 Transform::InverseTransformPoint(const Vector3& world) const {
    return Vector3(glm::inverse(ToWorld()) * Vector4(world, 1));
}

// -- the tree -------------------------------------------------------------------

std::vector<Transform*>& Transform::Siblings() const {
    return parent ? parent->children : object.GetScene()->roots;
}

void Transform::SetParent(Transform* to, bool keepWorldPlace) {
    if (to == parent) return;
    // Neither this transform nor one below it can become the parent, or the tree would close into
    // a ring.
    for (Transform* above = to; above; above = above->parent) {
        if (above == this) return;
    }
    Vector3 worldPosition = Position(), worldScale = WorldScale();
    Quaternion worldRotation = Rotation();
    std::erase(Siblings(), this);
    Transform* before = std::exchange(parent, to);
    if (to) object.MoveToScene(to->object.GetScene());
    Siblings().push_back(this);
    if (keepWorldPlace) {
        // A world scale of 2 below a parent of scale 4 becomes a local 0.5. WorldScale has no
        // sign, so the local scale lends its own; under a zero scale the local value stays.
        Vector3 above = to ? to->WorldScale() : Vector3(1);
        for (int i = 0; i < 3; i++)
            scale[i] = above[i] != 0 ? std::copysign(worldScale[i], scale[i]) / above[i] : scale[i];
        SetPositionAndRotation(worldPosition, worldRotation);
    } else {
        Moved();
    }
    if (rule) rule->OnParentChanged(before, keepWorldPlace);
    object.RefreshActivity();
}

Transform& Transform::Root() { return parent ? parent->Root() : *this; }

bool Transform::IsChildOf(const Transform& other) const {
    return this == &other || (parent && parent->IsChildOf(other));
}

Transform* Transform::Find(std::string_view path) const {
    size_t slash = path.find('/');
    for (Transform* child : children) {
        if (child->object.name != path.substr(0, slash)) continue;
        // If this child does not lead to the rest of the path, the next of the same name is tried.
        Transform* found = slash == path.npos ? child : child->Find(path.substr(slash + 1));
        if (found) return found;
    }
    return nullptr;
}

int Transform::SiblingIndex() const {
    auto& all = Siblings();
    return static_cast<int>(std::ranges::find(all, this) - all.begin());
}

void Transform::SetSiblingIndex(int index) {
    auto& all = Siblings();
    std::erase(all, this);
    // Clamped after the removal: of three siblings two are left, so the 3 from SetAsLastSibling
    // becomes 2, the end.
    all.insert(all.begin() + std::clamp(index, 0, static_cast<int>(all.size())), this);
    if (rule) rule->OnOrderChanged();
}

void Transform::SetAsLastSibling() { SetSiblingIndex(static_cast<int>(Siblings().size())); }

}  // namespace keepfront
