// The short words for what stands on a part of the kit: {"template": "kit/Key", "text": "UI.Play"}.

#include "engine/scene/ObjectMember.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

// The first on the object or below it. An object that has none gets one.
template <class T>
static T& PartOf(Component& component) {
    SceneObject& object = component.GetObject();
    T* part = object.GetInChildren<T>(true);
    return part ? *part : *object.Add<T>();
}

static void ReadText(const JsonReader& from, Component& component) {
    std::string key;
    from.Read(key);
    PartOf<Label>(component).SetKey(key);
}

static void ReadIcon(const JsonReader& from, Component& component) {
    Ref<Sprite> sprite;
    ReadJson(from, sprite);
    PartOf<Picture>(component).SetSprite(sprite);
}

[[maybe_unused]] static const bool registered = RegisterObjectMembers({
    {"text", &TypeOf<RectTransform>(), ReadText},
    {"icon", &TypeOf<RectTransform>(), ReadIcon},
});

}  // namespace keepfront
