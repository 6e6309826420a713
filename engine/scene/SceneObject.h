#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Transform.h"

#include <functional>
#include <span>
#include <string>
#include <vector>

namespace keepfront {

struct Scene;

// A thing in a scene: a name, a place, and components that make it what it is.
class SceneObject final : public Object {
public:
    // An empty object under `parent`, or at the root of the active scene.
    static SceneObject* Create(std::string name, Transform* parent = nullptr);

    Transform transform{*this};
    int layer = 0;

    // Active itself, and active together with all its parents.
    bool IsSelfActive() const { return selfActive; }
    bool IsActive() const { return active; }
    void SetActive(bool active);
    // Not while a template or a copy is still in the making.
    bool IsComplete() const { return complete; }

    // `prepare` sees the component before it wakes.
    template <class T>
    T* Add(std::function<void(T&)> prepare = nullptr) {
        return static_cast<T*>(Add(TypeOf<T>(), [&](Component& made) {
            if (prepare) prepare(static_cast<T&>(made));
        }));
    }
    Component* Add(const ComponentType& type, const std::function<void(Component&)>& prepare = nullptr);

    // The first component of a class or interface; also of inactive objects.
    template <class T>
    T* Get() const {
        for (Component* one : components) {
            if (T* found = dynamic_cast<T*>(one)) return found;
        }
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> all;
        for (Component* one : components) {
            if (T* found = dynamic_cast<T*>(one)) all.push_back(found);
        }
        return all;
    }

    // On this object and below it, parents before children.
    template <class T>
    T* GetInChildren(bool includeInactive = false) const {
        std::vector<T*> all = GetAllInChildren<T>(includeInactive);
        return all.empty() ? nullptr : all.front();
    }
    template <class T>
    std::vector<T*> GetAllInChildren(bool includeInactive = false) const {
        std::vector<T*> all;
        Walk([&](const SceneObject& one) {
            if (!includeInactive && !one.active) return;
            for (T* found : one.template GetAll<T>()) all.push_back(found);
        });
        return all;
    }
    template <class T>
    T* GetInParents() const {
        T* found = Get<T>();
        return found || !transform.Parent() ? found : transform.Parent()->object.GetInParents<T>();
    }

    std::span<Component* const> Components() const { return components; }
    Scene* GetScene() const { return scene; }

    // Each object of the tree, parents first.
    void Walk(const std::function<void(const SceneObject&)>& visit) const;
    void Walk(const std::function<void(SceneObject&)>& visit);

private:
    friend class Component;
    friend class Transform;
    friend class World;
    friend struct WorldState;
    friend class Template;
    friend SceneObject* Clone(const SceneObject&, Transform*);

    SceneObject() = default;

    std::vector<Component*> components;
    Scene* scene = nullptr;
    bool selfActive = true, active = false;
    bool complete = true;  // not while its components are still being made

    static void Complete(std::span<SceneObject* const> trees);
    static void RefreshActivity(std::span<SceneObject* const> trees);
    void RefreshActivity();
    void SpreadActivity(std::vector<Ref<SceneObject>>& changed);
    void TellComponents();
    void MoveToScene(Scene* to);
};

// A copy of a live object with all below it: the fields of its components, and references inside the tree.
SceneObject* Clone(const SceneObject& original, Transform* parent = nullptr);

template <class T>
T* Component::Get() const {
    return object->Get<T>();
}

}  // namespace keepfront
