#pragma once

#include "engine/render/Properties.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

// Where those are whom an effect follows, frame by frame: a list of places among its properties. Who comes
// when it is full takes the place of the oldest.
class PersistentPositionBuffer final : public Component {
public:
    static constexpr size_t Capacity = 64;

    void Initialize(PropertyId id, Properties& effect);
    // Answers the place in the list.
    size_t InsertElement(SceneObject& target, float lifetime);
    void RemoveElement(size_t index);
    size_t ActiveElementCount() const;

protected:
    void OnLateUpdate() override;

private:
    struct Element {
        Ref<SceneObject> target;
        float left = 0;  // seconds; 0 for nobody
    };
    std::array<Element, Capacity> elements;
    size_t next = 0;
    std::optional<PropertyId> id;
    Properties* effect = nullptr;
};

}  // namespace keepfront
