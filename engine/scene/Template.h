#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

// Objects as data: what is instantiated again and again. content/templates/<path>.json holds one:
//
//     { "name": "Tower", "position": [0, 1, 0],
//       "components": [ { "type": "Turret", "range": 3, "barrel": "Head/Barrel" } ],
//       "children": [ { "name": "Head", "children": [ { "name": "Barrel" } ] } ] }
//
// Shorter, a member that begins with a capital letter is a component of that type:
//
//     { "name": "Tower", "Turret": { "range": 3 } }
//
// A reference is the path of its target from the template's root, "." for the root itself. An event holds its
// bindings: "onFire": [ { "target": "Head", "action": "Recoil", "argument": 0.2 } ].
class Template : public Asset {
public:
    // Nothing when there is none.
    static Template* Load(const std::string& path);
    static std::unique_ptr<Template> LoadAsset(const std::string& path);
    static std::unique_ptr<Template> FromText(std::string_view text, std::string file);

    // The objects wake when all of them, their fields and references are there.
    SceneObject* Instantiate(Transform* parent = nullptr) const;
    // A scene: only what stands below the root, each at the root of the active scene.
    void InstantiateChildren() const;

    // Makes it once on trial without waking anybody, and lists every mistake.
    std::vector<std::string> Check() const;

    ~Template() override;

private:
    std::unique_ptr<Json> json;
    std::string file;

    struct Making;
    static SceneObject* Make(const JsonReader& from, Transform* parent, Making& making);
};

// Events in templates: see above. A binding without an argument passes on the event's own first argument
// where the operation takes one.
struct Binding {
    const Action* action;
    std::optional<Argument> argument;
};
void ReadBindings(const JsonReader& from, std::function<void(Component*, Binding)> add);

template <class... A>
void ReadJson(const JsonReader& from, Event<A...>& event) {
    ReadBindings(from, [&event](Component* target, const Binding& binding) {
        event.AddAuthored(target, [binding](Object* of) -> std::function<void(A...)> {
            return [binding, of](A... own) {
                Argument argument = binding.argument.value_or(Argument());
                if constexpr (sizeof...(A) > 0) {
                    const auto& first = std::get<0>(std::tie(own...));
                    if constexpr (std::is_constructible_v<Argument, decltype(first)>) {
                        if (!binding.argument) argument = first;
                    }
                }
                binding.action->Call(static_cast<Component&>(*of), argument);
            };
        });
    });
}
template <class... A>
void WriteJson(const Event<A...>&, Json& to) {
    WriteNull(to);
}

}  // namespace keepfront
