/*
 * Registers component types and builds trees of objects, from JSON templates or from live objects.
 * Instantiate lets a Making create the objects and fill their components, then resolve the
 * references it has put off, and at last calls SceneObject::Complete on the tree. Clone keeps the
 * same order, but finds references through a table of copies instead of paths. Mistakes don't stop
 * the building: they go to one list that nested templates share, which Instantiate logs and Check
 * returns.
 */
#include "engine/scene/Template.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/ObjectMember.h"
#include "engine/scene/World.h"

#include <nlohmann/json.hpp>

namespace keepfront {

// -- component types --------------------------------------------------------------

static std::map<std::string_view, const ComponentType*>& Types() {
    // Made on first use, because COMPONENT registers from initialisers of globals in other source
    // files, whose order is not fixed.
    static std::map<std::string_view, const ComponentType*> types;
    return types;
}
const std::map<std::string_view, const ComponentType*>& ComponentTypes() { return Types(); }

// The key is a view of the type's own name, so the type has to stay where it is, as the static one
// in TypeOf does. If the name is taken, the first type stays and the answer is false.
bool RegisterComponentType(const ComponentType& type) { return Types().emplace(type.name, &type).second; }

const ComponentType* FindComponentType(std::string_view name) {
    auto found = Types().find(name);
    return found == Types().end() ? nullptr : found->second;
}

const Action* ComponentType::FindAction(std::string_view wanted) const {
    auto found = std::ranges::find(actions, wanted, &Action::name);
    return found == actions.end() ? nullptr : &*found;
}

static std::vector<ObjectMember>& Members() {
    static std::vector<ObjectMember> members;
    return members;
}

const std::vector<ObjectMember>& ObjectMembers() { return Members(); }

bool RegisterObjectMembers(std::initializer_list<ObjectMember> members) {
    // The order of registration is kept, and AddSingles reads the members in it.
    Members().insert(Members().end(), members);
    return true;
}

// -- templates ----------------------------------------------------------------------

Template::~Template() = default;

Template* Template::Load(const std::string& path) { return Assets::Load<Template>(path); }

std::unique_ptr<Template> Template::LoadAsset(const std::string& path) {
    std::string file = "templates/" + path + ".json";
    auto text = ReadFile(Folders::Content() / file);
    // A missing file gives null without a word. One that can't be parsed gives null too, but
    // FromText logs why.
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

// References wait until every object is there: those of a template inside another until its own are.
struct Template::Making {
    const Template& of;
    // The Making whose template holds this one, or null for the outermost.
    const Making* around;
    std::vector<std::string>& mistakes;
    SceneObject* root = nullptr;
    std::vector<std::function<void()>> links;
    std::set<const SceneObject*> changed;  // of those that came from another template
    JsonReader::Options options;

    Making(const Template& of, std::vector<std::string>& mistakes, const Making* around = nullptr)
        : of(of), around(around), mistakes(mistakes) {
        options.file = of.file;
        options.mistakes = &mistakes;
        options.strict = true;
        // The function keeps `this`, so a Making has to stay in its place until its links have
        // run. The place in the document is noted now, for mistakes that show only then.
        options.link = [this](const JsonReader& from, std::function<bool(Object*)> accept) {
            std::string path;
            from.Read(path);
            links.push_back([this, path, place = from.Place(), accept = std::move(accept)] {
                Link(path, place, accept);
            });
        };
    }

    // Tells the mistakes to the log.
    static SceneObject* Make(const Template& of, Transform* parent);
    SceneObject* Make(Transform* parent);
    SceneObject* Make(const JsonReader& from, Transform* parent);
    void Fill(const JsonReader& from, SceneObject& object);
    void FillChildren(const JsonReader& from, SceneObject& object);

    // Goes outwards through all levels: if A holds B and B names A again, the Making of B finds A
    // around itself, and the endless nesting is refused.
    bool IsInside(const Template& one) const { return &of == &one || (around && around->IsInside(one)); }

    void Link(const std::string& path, const std::string& place, const std::function<bool(Object*)>& accept) {
        // Paths start at the root of the template that holds the reference, even when that
        // template is inside another.
        Transform* target = path == "." ? &root->transform : root->transform.Find(path);
        if (!target)
            return mistakes.push_back(
                fmt::format("{}: {}: there is no object '{}'", options.file, place, path));
        // The object itself is offered first, then its components in their order. The first that
        // is accepted ends the search.
        if (accept(&target->object)) return;
        for (Component* one : target->object.Components()) {
            if (accept(one)) return;
        }
        mistakes.push_back(fmt::format("{}: {}: '{}' is of the wrong kind", options.file, place, path));
    }
};

static const ComponentType* KnownType(const JsonReader& at, std::string_view name) {
    const ComponentType* known = FindComponentType(name);
    if (!known) at.Mistake(fmt::format("there is no component '{}'", name));
    return known;
}

// `inherited` are those that the object has already, most from another template. Each is changed by one
// entry.
static void FillComponent(const JsonReader& from, const ComponentType& type, SceneObject& object,
                          std::vector<Component*>& inherited) {
    auto there = std::ranges::find(inherited, &type, [](Component* one) { return &one->Type(); });
    Component* component = there != inherited.end() ? *there : object.Add(type);
    // Once used, it leaves the list. With one inherited component of a type, the first entry
    // changes that one and a second entry calls Add.
    if (there != inherited.end()) inherited.erase(there);
    for (size_t i = 0; i < from.Members(); i++) {
        if (from.Name(i) == "type") continue;
        auto field = std::ranges::find(type.fields, from.Name(i), &Field::name);
        if (field == type.fields.end()) {
            from[i].Mistake(fmt::format("{} has no such field", type.name));
        } else {
            // Fields expect the address of the component's own class, which may differ from that
            // of its Component part if the class has several bases.
            field->read(from[i], type.self(component));
        }
    }
}

static void FillListed(const JsonReader& from, SceneObject& object, std::vector<Component*>& inherited) {
    std::string name;
    auto type = from.Find("type");
    if (!type) return from.Mistake("a component needs a type");
    type->Read(name);
    if (const ComponentType* known = KnownType(*type, name)) FillComponent(from, *known, object, inherited);
}

// A capital letter at the start tells a component from the object's own fields. The name must not
// be empty, as its first letter is read.
static bool IsComponentName(std::string_view member) {
    return std::isupper(static_cast<unsigned char>(member[0]));
}

// Those that an object has only once come first: others add them by themselves.
static void AddSingles(const JsonReader& from, SceneObject& object) {
    auto add = [&](std::string_view name) {
        const ComponentType* type = FindComponentType(name);
        // Unknown names are passed over in silence, because Fill comes to the same entries later
        // and reports them.
        if (type && type->isSingle) object.Add(*type);
    };
    for (size_t i = 0; i < from.Members(); i++) {
        if (!from.Name(i).empty() && IsComponentName(from.Name(i))) add(from.Name(i));
    }
    auto list = from.Find("components");
    for (size_t i = 0; list && list->IsList() && i < list->Elements(); i++) {
        auto type = (*list)[i].IsObject() ? (*list)[i].Find("type") : std::nullopt;
        std::string name;
        if (type && type->IsText()) type->Read(name);
        add(name);
    }
    for (const ObjectMember& member : ObjectMembers()) {
        // This is where object members are read. Fill just recognises their names afterwards, so
        // as not to report them.
        if (auto value = from.Find(member.name)) member.read(*value, *object.Add(*member.type));
    }
}

void Template::Making::FillChildren(const JsonReader& from, SceneObject& object) {
    // Who is there already is looked for before anybody is added.
    std::vector<Transform*> there(from.Elements());
    // Of two new children with the same name, the second would otherwise find the first and change
    // it instead of becoming a child of its own.
    for (size_t i = 0; i < there.size() && object.transform.ChildCount(); i++) {
        std::string path;
        if (auto name = from[i].Find("name")) name->Read(path);
        if (!path.empty()) there[i] = object.transform.Find(path);
    }
    for (size_t i = 0; i < there.size(); i++) {
        if (!there[i]) {
            SceneObject* made = Make(from[i], &object.transform);
            // A name with a slash is a path to an object further down, and Find has met none. The
            // object is made all the same, so that the mistakes in its entry are found too.
            if (made->name.find('/') != std::string::npos)
                from[i].Mistake("there is no such object to change");
        } else if (changed.insert(&there[i]->object).second) {
            Fill(from[i], there[i]->object);
        } else {
            from[i].Mistake("is changed already");
        }
    }
}

void Template::Making::Fill(const JsonReader& from, SceneObject& object) {
    auto ownName = from.Find("name");
    // For a changed object `name` is the path by which it was found, such as "body/lamp", and must
    // not replace its real name.
    if (ownName && !changed.contains(&object)) ownName->Read(object.name);
    AddSingles(from, object);
    // Taken after AddSingles, so that the singles are in it: the entry that names one then fills
    // it and doesn't ask for another.
    std::vector<Component*> inherited(object.components);
    for (size_t i = 0; i < from.Members(); i++) {
        std::string_view name = from.Name(i);
        JsonReader value = from[i];
        if (name == "name") {
            continue;
        } else if (name == "active") {
            value.Read(object.selfActive);
        } else if (name == "layer") {
            value.Read(object.layer);
        } else if (name == "position") {
            Vector3 position{0};
            ReadJson(value, position);
            object.transform.SetLocalPosition(position);
        } else if (name == "scale") {
            Vector3 scale{1};
            ReadJson(value, scale);
            object.transform.SetLocalScale(scale);
        } else if (name == "rotation") {
            Vector3 turn{0};
            ReadJson(value, turn);
            object.transform.SetLocalRotation(Euler(turn.x, turn.y, turn.z));
        } else if (name == "children") {
            FillChildren(value, object);
        } else if (name == "components") {
            for (size_t k = 0; k < value.Elements(); k++) FillListed(value[k], object, inherited);
        } else if (!name.empty() && IsComponentName(name)) {
            if (const ComponentType* type = KnownType(value, name))
                FillComponent(value, *type, object, inherited);
        } else if ((name != "template" || changed.contains(&object)) &&
                   !std::ranges::count(ObjectMembers(), name, &ObjectMember::name)) {
            // A `template` also ends here if the entry changes an object that is there already,
            // since that can't be built from another template any more.
            value.Mistake("no such field");
        }
    }
}

SceneObject* Template::Making::Make(const JsonReader& from, Transform* parent) {
    SceneObject* object = nullptr;
    if (auto inner = from.Find("template")) {
        std::string path;
        inner->Read(path);
        const Template* found = Load(path);
        if (!found) {
            inner->Mistake(fmt::format("there is no template '{}'", path));
        } else if (IsInside(*found)) {
            inner->Mistake(fmt::format("'{}' would contain itself", path));
        } else {
            // The inner template gets a Making of its own, which resolves its references from its
            // own root before the entry here changes anything in it.
            object = Making(*found, mistakes, this).Make(parent);
        }
    }
    // This also serves when the inner template is missing or refused: an empty object takes its
    // place, and the rest of the entry can still be read.
    if (!object) {
        object = SceneObject::Create({}, parent);
        object->complete = object->active = false;
    }
    // Has to be set before Fill, which makes the children through this same method: one of them
    // would become the root otherwise.
    if (!root) root = object;
    Fill(from, *object);
    return object;
}

SceneObject* Template::Making::Make(Transform* parent) {
    SceneObject* made = Make(JsonReader(*of.json, options), parent);
    // A link must not put off another one, as that would change the list during the walk.
    for (auto& link : links) link();
    return made;
}

SceneObject* Template::Making::Make(const Template& of, Transform* parent) {
    std::vector<std::string> mistakes;
    SceneObject* made = Making(of, mistakes).Make(parent);
    for (const std::string& mistake : mistakes) Log::Error("{}", mistake);
    return made;
}

SceneObject* Template::Instantiate(Transform* parent) const {
    SceneObject* made = Making::Make(*this, parent);
    SceneObject::Complete({&made, 1});
    return made;
}

void Template::InstantiateChildren() const {
    SceneObject* whole = Making::Make(*this, nullptr);
    std::vector<SceneObject*> parts;
    // Each part leaves the first place, so that the next one moves up, the order is kept and the
    // loop ends.
    while (whole->transform.ChildCount()) {
        parts.push_back(&whole->transform.Child(0)->object);
        parts.back()->transform.SetParent(nullptr, false);
    }
    // The parts have left the tree by now, so just the emptied root goes. They are completed
    // together, when all of them are in their places.
    DestroyNow(whole);
    SceneObject::Complete(parts);
}

std::vector<std::string> Template::Check() const {
    std::vector<std::string> mistakes;
    if (json->empty()) mistakes.push_back(file + ": it is empty");
    // The tree is really built, for that is how mistakes are found, but it is destroyed without
    // being completed.
    DestroyNow(Making(*this, mistakes).Make(nullptr));
    return mistakes;
}

// -- bindings -------------------------------------------------------------------------

static std::optional<Argument> ReadArgument(const JsonReader& from, const Argument& example) {
    // The example's kind decides what is read: an int32_t takes a whole number from the document,
    // and std::monostate reads nothing.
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
            // False makes Link go on to the object's next component. So the binding goes to the
            // first one whose type has an action of this name.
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
        // Objects and components both go into the table, as a field may refer to either.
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
    // References are exchanged in a second walk, when the table is full: a field may point to an
    // object that is copied later than its own.
    made->Walk([&](SceneObject& one) {
        for (Component* component : one.components) component->type->relink(*component, copies);
    });
    SceneObject::Complete({&made, 1});
    return made;
}

}  // namespace keepfront
