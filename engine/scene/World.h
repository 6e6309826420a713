#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace keepfront {

struct Scene {
    std::string name;
    std::vector<Transform*> roots;
    bool leaving = false;  // unloaded, and gone at the end of this frame
};

enum class SceneMode { Single, Additive };

// All that lives: the scenes with their objects, and the calls to their hooks.
class World {
public:
    // What a scene holds when it is loaded. Without a definition the template "scenes/<name>" is used.
    static void DefineScene(const std::string& name, std::function<void()> build);

    // The new scene's objects exist when the call returns. Single: all other scenes leave; their objects
    // answer until the end of the frame. An unknown scene is an error and changes nothing.
    static bool LoadScene(const std::string& name, SceneMode mode = SceneMode::Single);
    static void UnloadScene(const std::string& name);
    static bool IsLoaded(const std::string& name);
    static Scene& ActiveScene();

    // The object stays when its scene goes.
    static void Survive(SceneObject& object);

    // The first enabled component of a class or interface on an active object of the loaded scenes.
    template <class T>
    static T* Find() {
        return dynamic_cast<T*>(Find([](Component* one) { return dynamic_cast<T*>(one) != nullptr; }));
    }
    static Component* Find(bool (*isWanted)(Component*));
    template <class T>
    static std::vector<T*> FindAll() {
        std::vector<T*> all;
        WalkWhile([&](SceneObject& object) {
            for (Component* one : object.Components()) {
                if (T* found = one->IsEnabled() ? dynamic_cast<T*>(one) : nullptr) all.push_back(found);
            }
            return true;
        });
        return all;
    }
    static SceneObject* FindObject(std::string_view name);

    // The stages of a frame, in this order.
    static void Start();
    static void Update();
    static void LateUpdate();
    static void RemoveDestroyed();

    // Hands a notice to every awake component.
    static void NotifyPause(bool paused);
    static void NotifyFocus(bool focused);
    static void NotifyQuit();

    static int ObjectCount();

    // Everything goes at once, scene by scene.
    static void Clear();

private:
    friend class Component;
    friend class SceneObject;
    friend class Transform;
    friend class Template;
    friend void Destroy(Object*, float);
    friend void DestroyNow(Object*);
    friend struct WorldState;

    // Active objects of all scenes that stay, until `visit` says false.
    static void WalkWhile(const std::function<bool(SceneObject&)>& visit);
    static void BeginWork(Component& component);
    static void EndWork(Component& component);
    static void Wake(Component& component);
    static void Remove(SceneObject& object);
    static void Remove(Component& component);
    template <class Hook>
    static void Notify(Hook hook);
};

// Takes effect at the end of the frame, or later by so many seconds of game time. Until then the object
// answers as always. A second call does nothing. Assets and nothing are ignored.
void Destroy(Object* object, float delay = 0);

// For the few places that must not see the object again in this frame.
void DestroyNow(Object* object);

}  // namespace keepfront
