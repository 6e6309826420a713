#pragma once

#include "engine/core/Ordered.h"
#include "engine/scene/SceneObject.h"
#include "framework/pool/IPoolable.h"

#include <deque>
#include <functional>

namespace keepfront {

// Objects made from one template ahead of time, handed out and taken back, so that nothing is made in the
// middle of a wave. Callbacks may come inside the call or in a later frame.
class AbstractPool : public Object {
public:
    using Callback = std::function<void(IPoolable*)>;

    // Without a container it makes one, far outside the board.
    AbstractPool(int initialSize, std::string templateAddress, Transform* container);

    // The object that has waited longest, at the root of its scene. An empty pool grows by one.
    void Acquire(Callback callback);
    // An object that is back already is ignored.
    void Recycle(IPoolable* object);
    void RecycleAll();

    // Only objects that aren't handed out can go: the pool may stay larger than asked.
    void SetPoolSize(int targetSize, std::function<void()> callbackDone = nullptr);
    // Without those still being made.
    int Size() const { return static_cast<int>(pool.size()); }
    int AvailableItems() const { return static_cast<int>(available.size()); }

    // The end of the pool: of what waits in it, or of everything that it ever made.
    void Destroy();
    void DestroyAndDeallocateAll();

    // Lets go of the template, also for the other pools of the same container.
    void UnloadAssets();

private:
    struct Member {
        Ref<IPoolable> object;
        Ref<SceneObject> sceneObject;
        bool isAllocated = false;
    };

    std::string templateAddress;
    Ref<SceneObject> container;
    OrderedMap<int32_t, Member> pool;  // by the id of the object
    std::deque<int32_t> available;
    bool isDestroyed = false;

    void AugmentPool(int targetSize, std::function<void()> callbackDone);
    void ShrinkPool(int targetSize);
    void CreateNewInstance(std::function<void()> callback);
    void Add(SceneObject& made);
    Member* TakeAvailable();
    void TakeBack(Member& member);
    void Remove(int32_t id);
    void RequireLife(const char* otherwise) const;
};

}  // namespace keepfront
