#pragma once

#include "engine/core/Object.h"
#include "engine/core/Routine.h"

#include <vector>

namespace keepfront {

class Collider;
class SceneObject;
class Transform;
struct ComponentType;

// What a scene object does. A component's class overrides the hooks it needs:
//
//     OnWake         once, when its object is first active; inside the call that creates or activates it
//     OnEnable       each time it begins to work, and OnDisable each time it stops
//     OnStart        once, before its first frame
//     OnUpdate       each frame, and OnLateUpdate after the routines
//     OnDestroy      once, when it goes, if it ever woke
class Component : public Object {
public:
    SceneObject& GetObject() const { return *object; }
    Transform& GetTransform() const;
    const ComponentType& Type() const { return *type; }

    // Works as long as it is enabled and its object is active.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);
    bool IsWorking() const { return working; }

    // Ends when the component is destroyed or its object deactivated, not when the component is disabled.
    RoutineHandle Start(Routine routine);
    void StopRoutines();

    template <class T>
    T* Get() const;

protected:
    // As soon as the object has it: also on an inactive one, and before its fields are read.
    virtual void OnAdded() {}
    virtual void OnWake() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnUpdate() { updates = false; }
    virtual void OnLateUpdate() { updatesLate = false; }
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    // Notices of the application.
    virtual void OnApplicationPause(bool) {}
    virtual void OnApplicationFocus(bool) {}
    virtual void OnApplicationQuit() {}

    // A body touches a trigger on this object.
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {}
    virtual void OnTriggerExit(Collider&) {}

private:
    friend class Physics;
    friend class SceneObject;
    friend class World;
    friend SceneObject* Clone(const SceneObject&, Transform*);

    SceneObject* object = nullptr;
    const ComponentType* type = nullptr;
    std::vector<RoutineHandle> routines;
    int32_t slot = -1, lateSlot = -1;  // places in the world's lists
    bool enabled = true, awake = false, working = false, started = false;
    bool updates = true, updatesLate = true;
};

}  // namespace keepfront
