/*
 * Keeps instances of one template for reuse. Free members wait under a container with their ids in
 * a queue; Acquire takes one from the front, detaches it and hands it to the callback, and Recycle
 * puts it back at the end. New instances are made in the callback of a template load, so the pool
 * may still be growing after the call that asked for it. After Destroy, acquiring and recycling
 * throw.
 */
#include "framework/pool/AbstractPool.h"

#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/util/AssetAddressUtils.h"

namespace keepfront {

static const Vector3 AUTO_CONTAINER_POSITION{-9999, 0, 0};

AbstractPool::AbstractPool(int initialSize, std::string address, Transform* parent)
    : templateAddress(std::move(address)) {
    if (templateAddress.empty()) throw std::invalid_argument("A pool needs a template.");
    if (parent) {
        // The caller's own object serves as the container, so Destroy destroys it as well.
        container = &parent->object;
    } else {
        container = SceneObject::Create(templateAddress + "Pool");
        container->transform.SetPosition(AUTO_CONTAINER_POSITION);
    }
    AugmentPool(initialSize, nullptr);
}

void AbstractPool::RequireLife(const char* otherwise) const {
    if (isDestroyed) throw std::logic_error(otherwise);
}

// -- handing out and taking back -----------------------------------------------------

void AbstractPool::Acquire(Callback callback) {
    RequireLife("The Pool has been destroyed. Objects can no longer be Aquired from it.");
    Member* member = TakeAvailable();
    if (!member) {
        // None is free, so the pool grows by one and the request is repeated once that instance
        // has joined the queue. The bare this is only used after the Ref in CreateNewInstance has
        // shown that the pool still exists.
        return CreateNewInstance([this, callback = std::move(callback)] { Acquire(callback); });
    }
    member->isAllocated = true;
    member->object->Allocate();
    Transform& transform = member->sceneObject->transform;
    transform.SetParent(nullptr);
    // Comes after Allocate, so a position, rotation or scale set there is overwritten; the
    // callback is the place for them.
    transform.SetPositionAndRotation(Vector3(0), NoTurn);
    transform.SetLocalScale(Vector3(1));
    SafeInvoke(callback, member->object.Get());
}

// Those that somebody else destroyed are forgotten on the way.
AbstractPool::Member* AbstractPool::TakeAvailable() {
    while (!available.empty()) {
        int32_t id = available.front();
        available.pop_front();
        Member& member = pool.At(id);
        if (member.object) return &member;
        pool.Remove(id);
    }
    return nullptr;
}

static int32_t IdOf(IPoolable* object) {
    auto* component = dynamic_cast<Component*>(object);
    return component ? component->GetObject().InstanceId() : 0;
}

void AbstractPool::Recycle(IPoolable* object) {
    RequireLife("The Pool has been destroyed. Objects can no longer be Recycled into it.");
    Member* member = pool.Find(IdOf(object));
    if (!member) throw std::logic_error("Cannot Recycle Objects into a Pool that did not originate from it.");
    // A second Recycle of the same object does nothing; otherwise its id would be queued twice and
    // handed to two callers.
    if (member->isAllocated) TakeBack(*member);
}

void AbstractPool::TakeBack(Member& member) {
    if (!container) return;  // its scene is being destroyed, and the object with it or soon after
    member.object->Deallocate();
    member.isAllocated = false;
    available.push_back(member.sceneObject->InstanceId());
    member.sceneObject->transform.SetParent(&container->transform);
    member.sceneObject->transform.SetLocalPosition(Vector3(0));
}

void AbstractPool::RecycleAll() {
    RequireLife("Pool has already been destroyed.");
    for (auto& [id, member] : pool) {
        if (member.isAllocated && member.object) TakeBack(member);
    }
}

// -- size ---------------------------------------------------------------------------

void AbstractPool::SetPoolSize(int targetSize, std::function<void()> callbackDone) {
    if (Size() < targetSize) return AugmentPool(targetSize, std::move(callbackDone));
    ShrinkPool(targetSize);
    SafeInvoke(callbackDone);
}

void AbstractPool::AugmentPool(int targetSize, std::function<void()> callbackDone) {
    // Shared by the callbacks, which count it down. The loop counts on a copy, since a load that
    // answers at once already lowers it. Going from 2 to 5 makes 3, and the third runs
    // callbackDone.
    auto missing = std::make_shared<int>(targetSize - Size());
    for (int i = *missing; i > 0; i--) {
        CreateNewInstance([missing, callbackDone] {
            if (--*missing == 0) SafeInvoke(callbackDone);
        });
    }
}

void AbstractPool::CreateNewInstance(std::function<void()> callback) {
    auto make = [self = Ref<AbstractPool>(this), callback = std::move(callback)](Template* prefab) {
        // The template may arrive after the pool's end. Then, as with a missing template, the
        // callback never runs.
        if (!self || self->isDestroyed) return;
        if (!prefab) return LogError(*self, "There is no template '{}'.", self->templateAddress);
        self->Add(*prefab->Instantiate(&self->container->transform));
        callback();
    };
    AssetAddressUtils::Load<Template>(container, templateAddress, std::move(make));
}

void AbstractPool::Add(SceneObject& made) {
    made.transform.SetLocalPosition(Vector3(0));
    Member member{made.Get<IPoolable>(), &made};
    if (!member.object)
        throw std::logic_error("The template '" + templateAddress + "' has nothing that a pool can keep.");
    pool.Add(made.InstanceId(), member);
    available.push_back(made.InstanceId());
    member.object->Init(*this);
}

void AbstractPool::ShrinkPool(int targetSize) {
    // Only idle members go: of 10 with 7 handed out, a target of 5 leaves 7.
    while (Size() > targetSize && !available.empty()) {
        int32_t id = available.front();
        available.pop_front();
        Remove(id);
    }
}

void AbstractPool::Remove(int32_t id) {
    // A copy, since the entry leaves the pool before its objects are destroyed.
    Member member = pool.At(id);
    pool.Remove(id);
    if (member.object) member.object->Destroy();
    keepfront::Destroy(member.sceneObject);
}

// -- the end --------------------------------------------------------------------------

void AbstractPool::Destroy() {
    RequireLife("Pool has already been destroyed.");
    // Objects still handed out are not destroyed by this and cannot be recycled afterwards.
    ShrinkPool(0);
    isDestroyed = true;
    keepfront::Destroy(container);
}

void AbstractPool::DestroyAndDeallocateAll() {
    // Must come first: it makes members idle, and Destroy shrinks away only idle ones.
    RecycleAll();
    Destroy();
}

void AbstractPool::UnloadAssets() {
    // Uses the same owner under which CreateNewInstance loaded the template.
    if (container) AssetAddressUtils::Release(container);
}

}  // namespace keepfront
