#pragma once

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

#include <vector>

namespace keepfront {

// The nearest object from here upward with a working component that hears T.
template <class T>
SceneObject* FindHandler(SceneObject* from) {
    while (from) {
        for (Component* one : from->Components()) {
            if (one->IsWorking() && dynamic_cast<T*>(one)) return from;
        }
        Transform* above = from->transform.Parent();
        from = above ? &above->object : nullptr;
    }
    return nullptr;
}

// Calls all handlers on one object. One that fails is reported, and the program goes on.
template <class T, class Call>
void Execute(SceneObject* on, Call call) {
    if (!on) return;
    std::vector<Ref<Component>> all(on->Components().begin(), on->Components().end());
    for (const Ref<Component>& one : all) {
        T* handler = one && one->IsWorking() ? dynamic_cast<T*>(one.Get()) : nullptr;
        if (!handler) continue;
        try {
            call(*handler);
        } catch (const std::exception& error) {
            std::string text =
                fmt::format("{} of '{}' failed: {}", one->ClassName(), one->GetObject().name, error.what());
            Log::Write(LogKind::Error, text, one);
        }
    }
}

}  // namespace keepfront
