#include "engine/scene/Template.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"

#include <nlohmann/json.hpp>

namespace keepfront {

// -- component types --------------------------------------------------------------

static std::unordered_map<std::string_view, const ComponentType*>& Types() {
    static std::unordered_map<std::string_view, const ComponentType*> types;
    return types;
}

bool RegisterComponentType(const ComponentType& type) { return Types().emplace(type.name, &type).second; }

const ComponentType* FindComponentType(std::string_view name) {
    auto found = Types().find(name);
    return found == Types().end() ? nullptr : found->second;
}

const Action* ComponentType::FindAction(std::string_view wanted) const {
    auto found = std::ranges::find(actions, wanted, &Action::name);
    return found == actions.end() ? nullptr : &*found;
}

// -- templates ----------------------------------------------------------------------

Template::~Template() = default;

Template* Template::Load(const std::string& path) { return Assets::Load<Template>(path); }

std::unique_ptr<Template> Template::LoadAsset(const std::string& path) {
    std::string file = "templates/" + path + ".json";
    auto text = ReadFile(Folders::Content() / file);
    return text ? FromText(*text, file) : nullptr;
}

std::unique_ptr<Template> Template::FromText(std::string_view text, std::string file) {
    auto made = std::make_unique<Template>();
    try {
        made->json = std::make_unique<Json>(ParseJson(text, file));
    } catch (const JsonError& error) {
        Log::Error("{}", error.what());
        return nullptr;
    }
    made->file = std::move(file);
    return made;
}

// References wait until every object is there.
struct Template::Making {
    SceneObject* root = nullptr;
    std::vector<std::string> mistakes;
    std::vector<std::function<void()>> links;
    JsonReader::Options options;

    explicit Making(const std::string& file) {
        options.file = file;
        options.mistakes = &mistakes;
        options.strict = true;
        options.link = [this](const JsonReader& from, std::function<bool(Object*)> accept) {
            std::string path;
            from.Read(path);
            links.push_back([this, path, place = from.Place(), accept = std::move(accept)] {
                Link(path, place, accept);
            });
        };
    }

    void Link(const std::string& path, const std::string& place, const std::function<bool(Object*)>& accept) {
        Transform* target = path == "." ? &root->transform : root->transform.Find(path);
        if (!target)
            return mistakes.push_back(
                fmt::format("{}: {}: there is no object '{}'", options.file, place, path));
        if (accept(&target->object)) return;
        for (Component* one : target->object.Components()) {
            if (accept(one)) return;
        }
        mistakes.push_back(fmt::format("{}: {}: '{}' is of the wrong kind", options.file, place, path));
    }

    void Finish() {
        for (auto& link : links) link();
        for (const std::string& mistake : mistakes) Log::Error("{}", mistake);
    }
};

static void AddComponent(const JsonReader& from, SceneObject& object) {
    std::string name;
    auto type = from.Find("type");
    if (!type) return from.Mistake("a component needs a type");
    type->Read(name);
    const ComponentType* known = FindComponentType(name);
    if (!known) return type->Mistake(fmt::format("there is no component '{}'", name));
    Component* made = object.Add(*known);
    for (size_t i = 0; i < from.Members(); i++) {
        if (from.Name(i) == "type") continue;
        auto field = std::ranges::find(known->fields, from.Name(i), &Field::name);
        if (field == known->fields.end()) {
            from[i].Mistake(fmt::format("{} has no such field", name));
        } else {
            field->read(from[i], known->self(made));
        }
    }
}

SceneObject* Template::Make(const JsonReader& from, Transform* parent, Making& making) {
    SceneObject* object = SceneObject::Create({}, parent);
    object->complete = object->active = false;
    if (!making.root) making.root = object;
    Vector3 position{0}, turn{0}, scale{1};
    for (size_t i = 0; i < from.Members(); i++) {
        std::string_view name = from.Name(i);
        JsonReader value = from[i];
        if (name == "name") {
            value.Read(object->name);
        } else if (name == "active") {
            value.Read(object->selfActive);
        } else if (name == "layer") {
            value.Read(object->layer);
        } else if (name == "position") {
            ReadJson(value, position);
        } else if (name == "scale") {
            ReadJson(value, scale);
        } else if (name == "rotation") {
            ReadJson(value, turn);
        } else if (name == "children") {
            for (size_t k = 0; k < value.Elements(); k++) Make(value[k], &object->transform, making);
        } else if (name == "components") {
            for (size_t k = 0; k < value.Elements(); k++) AddComponent(value[k], *object);
        } else {
            value.Mistake("no such field");
        }
    }
    object->transform.SetLocalPosition(position);
    object->transform.SetLocalRotation(Euler(turn.x, turn.y, turn.z));
    object->transform.SetLocalScale(scale);
    return object;
}

SceneObject* Template::Instantiate(Transform* parent) const {
    Making making(file);
    SceneObject* made = Make(JsonReader(*json, making.options), parent, making);
    making.Finish();
    SceneObject::Complete({&made, 1});
    return made;
}

void Template::InstantiateChildren() const {
    Making making(file);
    SceneObject* whole = Make(JsonReader(*json, making.options), nullptr, making);
    making.Finish();
    std::vector<SceneObject*> parts;
    while (whole->transform.ChildCount()) {
        parts.push_back(&whole->transform.Child(0)->object);
        parts.back()->transform.SetParent(nullptr, false);
    }
    DestroyNow(whole);
    SceneObject::Complete(parts);
}

std::vector<std::string> Template::Check() const {
    Making making(file);
    SceneObject* made = Make(JsonReader(*json, making.options), nullptr, making);
    for (auto& link : making.links) link();
    DestroyNow(made);
    return making.mistakes;
}

// -- bindings -------------------------------------------------------------------------

static std::optional<Argument> ReadArgument(const JsonReader& from, const Argument& example) {
    return std::visit(
        [&]<class A>(A value) -> std::optional<Argument> {
            if constexpr (!std::is_same_v<A, std::monostate>) Read(from, value);
            return Argument(value);
        },
        example);
}

void ReadBindings(const JsonReader& from, std::function<void(Component*, Binding)> add) {
    for (size_t i = 0; i < from.Elements(); i++) {
        JsonReader one = from[i];
        auto target = one.Find("target"), action = one.Find("action");
        if (!target || !action) {
            one.Mistake("a binding needs a target and an action");
            continue;
        }
        std::string name;
        action->Read(name);
        // The document outlives the links.
        const Json* argument = nullptr;
        if (auto given = one.Find("argument")) argument = &given->json;
        from.options.link(*target, [add, name, argument, &options = from.options](Object* object) {
            auto* component = dynamic_cast<Component*>(object);
            const Action* found = component ? component->Type().FindAction(name) : nullptr;
            if (!found) return false;
            Binding binding{found, {}};
            if (argument) binding.argument = ReadArgument(JsonReader(*argument, options), found->example);
            add(component, binding);
            return true;
        });
    }
}

// -- copies -----------------------------------------------------------------------------

SceneObject* Clone(const SceneObject& original, Transform* parent) {
    Copies copies;
    std::function<SceneObject*(const SceneObject&, Transform*)> copy = [&](const SceneObject& from,
                                                                           Transform* under) {
        SceneObject* made = SceneObject::Create(from.name, under);
        made->complete = made->active = false;
        made->selfActive = from.selfActive;
        made->layer = from.layer;
        made->transform.SetLocalPosition(from.transform.LocalPosition());
        made->transform.SetLocalRotation(from.transform.LocalRotation());
        made->transform.SetLocalScale(from.transform.LocalScale());
        copies[&from] = made;
        for (Component* one : from.components) {
            Component* twin = made->Add(*one->type);
            twin->enabled = one->enabled;
            copies[one] = twin;
            one->type->copy(*one, *twin);
        }
        for (Transform* child : from.transform.Children()) copy(child->object, &made->transform);
        return made;
    };
    SceneObject* made = copy(original, parent);
    made->Walk([&](SceneObject& one) {
        for (Component* component : one.components) component->type->relink(*component, copies);
    });
    SceneObject::Complete({&made, 1});
    return made;
}

}  // namespace keepfront
