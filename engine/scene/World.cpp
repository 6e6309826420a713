/*
 * Runs the life of scene objects and components: making, waking, the calls of each frame, and
 * removal. Activity first spreads down a tree, then each changed object wakes its components and
 * sets them to work; new ones wait in a list until Start moves them into the two update lists.
 * Destroy only queues, and RemoveDestroyed carries out what is due and frees the memory. All of it
 * shares one WorldState. Since a hook may add, switch off or remove objects, references are tested
 * again after such calls, and what is removed stays in memory until RemoveDestroyed.
 */
#include "engine/scene/World.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/scene/Template.h"

namespace keepfront {

struct Doomed {
    Ref<Object> object;
    double when;
};

struct WorldState {
    std::unordered_map<std::string, std::function<void()>> definitions;
    std::vector<std::unique_ptr<Scene>> scenes;
    Scene surviving{.name = "surviving", .roots = {}};
    Scene* active = nullptr;

    std::vector<Ref<Component>> waking;  // not started yet
    // Leaving a list sets its place to null, so the slots of the others stay right during a walk;
    // WalkList closes the gaps afterwards.
    std::vector<Component*> updated, updatedLate;
    std::vector<Doomed> doomed;
    std::vector<std::unique_ptr<Object>> removed;  // freed when nobody can be inside them any more
    std::vector<Ref<SceneObject>> changed;         // kept for their room
    std::vector<Ref<Component>> told;
    int objects = 0;
    bool isEnding = false;

    WorldState() { active = scenes.emplace_back(std::make_unique<Scene>()).get(); }
    ~WorldState();
};
static ProcessState<WorldState> state;

// Without a word to anybody: the program is over.
WorldState::~WorldState() {
    auto free = [](Scene& scene) {
        std::vector<SceneObject*> all;
        // Everything is collected first: deleting during the walk would take away the children
        // still to be visited.
        for (Transform* root : scene.roots) root->object.Walk([&](SceneObject& one) { all.push_back(&one); });
        for (SceneObject* one : all) {
            for (Component* component : one->components) delete component;
            delete one;
        }
    };
    for (auto& scene : scenes) free(*scene);
    free(surviving);
}

// -- hooks ------------------------------------------------------------------------

// A component that fails is reported, and the program goes on.
template <class Call>
static void Guard(Component& component, Call call) {
    // Only what derives from std::exception is caught. A component that removed itself in the call
    // can still be named in the report, because removed keeps its memory.
    try {
        call(component);
    } catch (const std::exception& error) {
        std::string text = fmt::format("{} of '{}' failed: {}", component.ClassName(),
                                       component.GetObject().name, error.what());
        Log::Write(LogKind::Error, text, &component);
    }
}

void World::Wake(Component& component) {
    if (component.awake) return;
    // Set before the hook, so OnWake comes once even if it fails or leads back here. Remove gives
    // OnDestroy only to those awake.
    component.awake = true;
    Guard(component, [](Component& one) { one.OnWake(); });
}

void World::BeginWork(Component& component) {
    if (component.working || !component.enabled || !component.object->active) return;
    component.working = true;
    if (component.started) {
        state->updated.push_back(&component);
        state->updatedLate.push_back(&component);
        component.slot = static_cast<int32_t>(state->updated.size()) - 1;
        component.lateSlot = static_cast<int32_t>(state->updatedLate.size()) - 1;
    } else {
        state->waking.emplace_back(&component);
    }
    Guard(component, [](Component& one) { one.OnEnable(); });
}

static void Leave(std::vector<Component*>& list, int32_t& slot) {
    if (slot >= 0) list[slot] = nullptr;
    slot = -1;
}

void World::EndWork(Component& component) {
    if (!component.working) return;
    component.working = false;
    Leave(state->updated, component.slot);
    Leave(state->updatedLate, component.lateSlot);
    Guard(component, [](Component& one) { one.OnDisable(); });
}

void World::Start() {
    // Those that begin to work in an OnStart are started in this frame as well.
    for (size_t i = 0; i < state->waking.size(); i++) {
        Component* one = state->waking[i];
        // Switched off and on again before its start, a component is listed twice; the second
        // entry finds it started and is passed over.
        if (!one || !one->working || one->started) continue;
        one->started = true;
        // The slots are set before OnStart, so that a component that switches itself off there can
        // leave both lists.
        one->slot = static_cast<int32_t>(state->updated.size());
        state->updated.push_back(one);
        one->lateSlot = static_cast<int32_t>(state->updatedLate.size());
        state->updatedLate.push_back(one);
        Guard(*one, [](Component& starting) { starting.OnStart(); });
    }
    state->waking.clear();
}

// Calls everybody who was there at the beginning, and closes the gaps of those who left.
template <class Call>
static void WalkList(std::vector<Component*>& list, int32_t Component::*slot, bool Component::*wants,
                     Call call) {
    // Those added during the walk lie beyond count and are first called next time. The closing
    // pass keeps them: A, a gap, B and a new C get the slots 0, 1 and 2.
    size_t count = list.size(), kept = 0;
    for (size_t i = 0; i < count; i++) {
        if (Component* one = list[i]) {
            Guard(*one, call);
            // The flag is read after the call, so a component that does not want the calls still
            // gets one. list[i] is null when it left during its own call.
            if (list[i] && !(one->*wants)) Leave(list, one->*slot);
        }
    }
    for (Component* one : list) {
        if (!one) continue;
        one->*slot = static_cast<int32_t>(kept);
        list[kept++] = one;
    }
    list.resize(kept);
}

void World::Update() {
    WalkList(state->updated, &Component::slot, &Component::updates, [](Component& one) { one.OnUpdate(); });
}

void World::LateUpdate() {
    WalkList(state->updatedLate, &Component::lateSlot, &Component::updatesLate,
             [](Component& one) { one.OnLateUpdate(); });
}

template <class Hook>
void World::Notify(Hook hook) {
    // Collected first, because a hook may change the tree, which must not happen inside WalkWhile.
    // Components that are disabled but awake hear it too.
    std::vector<Ref<Component>> all;
    WalkWhile([&](SceneObject& object) {
        for (Component* one : object.components) all.emplace_back(one);
        return true;
    });
    for (const auto& one : all) {
        if (one && one->awake) Guard(*one, hook);
    }
}

void World::NotifyPause(bool paused) {
    Notify([&](Component& one) { one.OnApplicationPause(paused); });
}
void World::NotifyFocus(bool focused) {
    Notify([&](Component& one) { one.OnApplicationFocus(focused); });
}
void World::NotifyQuit() {
    Notify([](Component& one) { one.OnApplicationQuit(); });
}

// -- scenes -----------------------------------------------------------------------

Scene& World::ActiveScene() { return *state->active; }

void World::DefineScene(const std::string& name, std::function<void()> build) {
    state->definitions[name] = std::move(build);
}

static Scene* FindScene(const std::string& name) {
    for (auto& scene : state->scenes) {
        if (scene->name == name && !scene->leaving) return scene.get();
    }
    return nullptr;
}

bool World::IsLoaded(const std::string& name) { return FindScene(name); }

static void Dismiss(Scene& scene) {
    scene.leaving = true;
    for (Transform* root : scene.roots) Destroy(&root->object);
}

bool World::LoadScene(const std::string& name, SceneMode mode) {
    auto definition = state->definitions.find(name);
    // A definition in code goes before a template; without one, "Level" is looked up as
    // "scenes/Level". Nothing is dismissed yet, so a failed load leaves the scenes as they are.
    Template* prefab = definition == state->definitions.end() ? Template::Load("scenes/" + name) : nullptr;
    if (definition == state->definitions.end() && !prefab) {
        Log::Error("There is no scene '{}'.", name);
        return false;
    }
    if (mode == SceneMode::Single) {
        for (auto& scene : state->scenes) Dismiss(*scene);
        Time::PictureFirst();
    }
    Scene* before = state->active;
    // Active while it is built, because Create puts an object without a parent into the active
    // scene. An additive scene hands the place back afterwards.
    state->active =
        state->scenes.emplace_back(std::make_unique<Scene>(Scene{.name = name, .roots = {}})).get();
    if (prefab) {
        prefab->InstantiateChildren();
    } else {
        // A copy, so that the function stays whole if it defines a scene of the same name while it
        // runs.
        auto build = definition->second;
        build();
    }
    if (mode == SceneMode::Additive) state->active = before;
    return true;
}

void World::UnloadScene(const std::string& name) {
    if (Scene* scene = FindScene(name)) Dismiss(*scene);
}

void World::Survive(SceneObject& object) {
    Transform& root = object.transform.Root();
    // The whole tree goes along, from its root. One that survives already is taken out of the same
    // list and added again, so it stands there once. What Destroy has queued stays queued.
    std::erase(object.scene->roots, &root);
    state->surviving.roots.push_back(&root);
    root.object.MoveToScene(&state->surviving);
}

void World::WalkWhile(const std::function<bool(SceneObject&)>& visit) {
    std::function<bool(Transform&)> below = [&](Transform& at) {
        // An inactive object hides all below it, but the walk goes on with its siblings; a false
        // from visit ends it everywhere. visit must not change the lists being walked.
        if (!at.object.active) return true;
        if (!visit(at.object)) return false;
        return std::ranges::all_of(at.children, [&](Transform* child) { return below(*child); });
    };
    auto inScene = [&](Scene& scene) {
        return scene.leaving ||
               std::ranges::all_of(scene.roots, [&](Transform* root) { return below(*root); });
    };
    if (!inScene(state->surviving)) return;
    for (size_t i = 0; i < state->scenes.size(); i++) {
        if (!inScene(*state->scenes[i])) return;
    }
}

Component* World::Find(bool (*isWanted)(Component*)) {
    Component* found = nullptr;
    WalkWhile([&](SceneObject& object) {
        for (Component* one : object.Components()) {
            if (!found && one->IsEnabled() && isWanted(one)) found = one;
        }
        return !found;
    });
    return found;
}

SceneObject* World::FindObject(std::string_view name) {
    SceneObject* found = nullptr;
    WalkWhile([&](SceneObject& object) {
        if (object.name == name) found = &object;
        return !found;
    });
    return found;
}

int World::ObjectCount() { return state->objects; }

// -- the end ------------------------------------------------------------------------

void Destroy(Object* object, float delay) {
    if (!object) return;
    double when = Time::Now() + delay;
    for (Doomed& one : state->doomed) {
        if (one.object.Get() != object) continue;
        // The earlier time wins: asked for in 5 seconds and at once again in 2, it goes after 2. A
        // later call cannot put it off.
        one.when = std::min(one.when, when);
        return;
    }
    state->doomed.push_back({object, when});
}

void DestroyNow(Object* object) {
    if (auto* whole = dynamic_cast<SceneObject*>(object)) {
        World::Remove(*whole);
    } else if (auto* part = dynamic_cast<Component*>(object)) {
        World::Remove(*part);
    }
}

void World::Remove(Component& component) {
    // A hook may remove the component itself; the inner call has then done the rest, and this one
    // stops. The memory goes to removed, since a method of the component may still be running.
    Ref<Component> still = &component;
    EndWork(component);
    if (still && component.awake) Guard(component, [](Component& one) { one.OnDestroy(); });
    if (!still) return;
    component.StopRoutines();
    component.EndLife();
    std::erase(component.object->components, &component);
    state->removed.emplace_back(&component);
}

void World::Remove(SceneObject& object) {
    // Children go before components, both from the back. The lists are read anew each round
    // because hooks may change them.
    Ref<SceneObject> still = &object;
    while (still && !object.transform.children.empty()) Remove(object.transform.children.back()->object);
    while (still && !object.components.empty()) Remove(*object.components.back());
    if (!still) return;
    std::erase(object.transform.Siblings(), &object.transform);
    object.active = false;
    object.EndLife();
    state->objects--;
    state->removed.emplace_back(&object);
}

void World::RemoveDestroyed() {
    for (size_t i = 0; i < state->doomed.size();) {
        if (state->doomed[i].when > Time::Now() && state->doomed[i].object) {
            i++;
            continue;
        }
        // Taken out of the queue before the hooks run, since they may call Destroy and add to it.
        // i stays where it is, as the next entry has moved up, and what a hook queues without
        // delay still goes in this call.
        Ref<Object> object = std::move(state->doomed[i].object);
        state->doomed.erase(state->doomed.begin() + i);
        DestroyNow(object);
    }
    // The active scene stays even when it is empty, since active points to it.
    std::erase_if(state->scenes, [](auto& scene) {
        return scene->leaving && scene->roots.empty() && scene.get() != state->active;
    });
    // Until here a removed object may still be inside one of its own methods, so RemoveDestroyed
    // must not be called from a hook.
    state->removed.clear();
}

void World::Clear() {
    // From here on TellComponents wakes nobody, even if a hook switches an object on.
    state->isEnding = true;
    for (auto& scene : state->scenes) Dismiss(*scene);
    for (Transform* root : state->surviving.roots) Destroy(&root->object);
    for (Doomed& one : state->doomed) one.when = 0;
    RemoveDestroyed();
}

// -- scene objects ------------------------------------------------------------------

SceneObject* SceneObject::Create(std::string name, Transform* parent) {
    auto* object = new SceneObject();
    object->name = std::move(name);
    object->scene = parent ? parent->object.scene : state->active;
    object->transform.parent = parent;
    // Siblings reads parent and scene, so both are set by now.
    object->transform.Siblings().push_back(&object->transform);
    object->transform.stale = true;
    object->active = !parent || parent->object.active;
    state->objects++;
    return object;
}

Component* SceneObject::Add(const ComponentType& type, const std::function<void(Component&)>& prepare) {
    if (type.isSingle) {
        auto there = std::ranges::find(components, &type, &Component::type);
        if (there != components.end()) {
            if (prepare) prepare(**there);
            return *there;
        }
    }
    Component* made = type.create();
    made->type = &type;
    made->object = this;
    made->name = name;
    components.push_back(made);
    made->OnAdded();
    if (prepare) prepare(*made);
    // prepare has run by now, so OnWake finds the fields set. In a tree that is not complete,
    // waking is left to Complete.
    if (active && complete) {
        Ref<Component> still = made;
        World::Wake(*made);
        if (still) World::BeginWork(*made);
    }
    return made;
}

void SceneObject::SetActive(bool value) {
    if (selfActive == value) return;
    selfActive = value;
    RefreshActivity();
}

void SceneObject::Complete(std::span<SceneObject* const> trees) {
    for (SceneObject* tree : trees) {
        tree->Walk([](SceneObject& one) {
            one.complete = true;
            if (one.transform.rule) one.transform.rule->OnComplete();
        });
    }
    RefreshActivity(trees);
}

void SceneObject::RefreshActivity() {
    SceneObject* self = this;
    RefreshActivity({&self, 1});
}

// All are active before anybody wakes: who looks for others in OnWake finds them. Parents wake before their
// children, and children stop after them.
void SceneObject::RefreshActivity(std::span<SceneObject* const> trees) {
    // Taken out of the state, so that a hook that switches other objects fills a list of its own
    // and not the one walked here.
    std::vector<Ref<SceneObject>> changed = std::exchange(state->changed, {});
    for (SceneObject* tree : trees) tree->SpreadActivity(changed);
    for (const Ref<SceneObject>& one : changed) {
        if (one) one->TellComponents();
    }
    changed.clear();
    state->changed = std::move(changed);
}

void SceneObject::SpreadActivity(std::vector<Ref<SceneObject>>& changed) {
    bool now = selfActive && complete && (!transform.parent || transform.parent->object.active);
    // An unchanged object leaves all below it unchanged, so the walk stops. A child that is
    // switched off itself stays off when its parent goes on.
    if (now == active) return;
    active = now;
    changed.emplace_back(this);
    for (Transform* child : transform.children) child->object.SpreadActivity(changed);
}

void SceneObject::TellComponents() {
    bool now = active;
    std::vector<Ref<Component>> all = std::exchange(state->told, {});
    all.assign(components.begin(), components.end());
    for (const Ref<Component>& one : all) {
        // A hook may switch the object back. The nested call has then told the components the new
        // state, and the rest of this round is void.
        if (!one || active != now) continue;
        if (now && state->isEnding) continue;  // those whom it would need may be gone
        if (now) {
            World::Wake(*one);
            if (one && active) World::BeginWork(*one);
        } else {
            World::EndWork(*one);
            // Routines stop when the object goes inactive; SetEnabled(false) leaves them running.
            if (one) one->StopRoutines();
        }
    }
    all.clear();
    state->told = std::move(all);
}

void SceneObject::MoveToScene(Scene* to) {
    Walk([to](SceneObject& one) { one.scene = to; });
}

void SceneObject::Walk(const std::function<void(SceneObject&)>& visit) {
    visit(*this);
    for (size_t i = 0; i < transform.children.size(); i++) transform.children[i]->object.Walk(visit);
}

void SceneObject::Walk(const std::function<void(const SceneObject&)>& visit) const {
    visit(*this);
    for (Transform* child : transform.children) std::as_const(child->object).Walk(visit);
}

// -- components -----------------------------------------------------------------------

Transform& Component::GetTransform() const { return object->transform; }

void Component::SetEnabled(bool value) {
    if (enabled == value) return;
    // Set before BeginWork, which reads it. For a component not yet awake this is all, until Wake
    // and BeginWork come in their turn.
    enabled = value;
    if (!value) {
        World::EndWork(*this);
    } else if (awake) {
        World::BeginWork(*this);
    }
}

RoutineHandle Component::Start(Routine routine) {
    std::erase_if(routines, [](const RoutineHandle& one) { return !one.IsRunning(); });
    RoutineHandle handle = Routines::Prepare(std::move(routine));
    // In the list before Run, so that a StopRoutines called from inside the routine reaches it.
    routines.push_back(handle);
    Routines::Run(handle);
    return handle;
}

void Component::StopRoutines() {
    // The list is emptied first, so a routine started while these stop does not disturb the loop.
    for (const RoutineHandle& one : std::exchange(routines, {})) one.Stop();
}

}  // namespace keepfront
