#pragma once

#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "framework/pool/OnDemandObject.h"

namespace keepfront {

// Makes an object whenever none is left, and keeps some of those that come back. For what the player looks at
// now and then; what fights and flies comes from the PoolManager.
template <class T>
class OnDemandObjectPool : public Component {
public:
    Ref<Template> objectTemplate;
    int32_t _maxCapacity = 20;  // so many wait
    FIELDS(objectTemplate, _maxCapacity)

    T& Get() {
        std::erase(waiting, nullptr);
        if (waiting.empty()) Create();
        T& object = *waiting.back();
        waiting.pop_back();
        object.OnGet();
        return object;
    }

    void Release(T& object) {
        if (static_cast<int32_t>(waiting.size()) >= _maxCapacity) return Destroy(&object.GetObject());
        object.OnRelease();
        waiting.push_back(&object);
    }

private:
    std::vector<Ref<T>> waiting;

    void Create() {
        T* made = objectTemplate->Instantiate(&GetTransform())->template Get<T>();
        made->poolTransform = &GetObject();
        waiting.push_back(made);
    }
};

}  // namespace keepfront
