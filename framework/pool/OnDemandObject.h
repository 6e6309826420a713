/*
 * Marks an object as lent or waiting by its name, and on release switches it off and puts it back
 * under its pool.
 */
#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// What an OnDemandObjectPool lends out.
class OnDemandObject : public Component {
public:
    static constexpr const char* ActiveName = "[Active]";
    static constexpr const char* StandByName = "[On Stand By]";

    // The pool's Create sets it before the first OnGet, and OnRelease relies on it.
    Ref<SceneObject> poolTransform;  // where it waits
    virtual void OnGet() { GetObject().name = ActiveName; }
    virtual void OnRelease() {
        GetObject().SetActive(false);
        GetObject().name = StandByName;
        GetTransform().SetParent(&poolTransform->transform, false);
    }
};

}  // namespace keepfront
