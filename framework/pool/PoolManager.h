#pragma once

#include "framework/pool/AbstractPool.h"
#include "framework/util/AnyEnum.h"
#include "framework/util/BaseSingleton.h"

namespace keepfront {

// All pools, each under the class of its objects and a value of any enumeration. Where there is no pool,
// nothing happens and nobody is called back.
class PoolManager : public BaseSingleton<PoolManager> {
public:
    template <class T>
    static void CreatePool(int poolSize, const std::string& templateAddress, AnyEnum identifier,
                           Transform* parent) {
        Instance().Create({&classTag<T>, identifier}, poolSize, templateAddress, parent);
    }

    template <class T>
    static void Acquire(AnyEnum identifier, std::function<void(T*)> callback) {
        AbstractPool* pool = Instance().Find({&classTag<T>, identifier});
        if (!pool) return;
        pool->Acquire([callback = std::move(callback)](IPoolable* object) {
            if (callback) callback(dynamic_cast<T*>(object));
        });
    }

    template <class T>
    static void SetPoolCountTo(int poolSize, AnyEnum identifier, std::function<void()> callback = nullptr) {
        if (AbstractPool* pool = Instance().Find({&classTag<T>, identifier}))
            pool->SetPoolSize(poolSize, std::move(callback));
    }

    // Empties all pools and lets go of their templates. They fill again when they are asked.
    static void UnloadAssets();

private:
    // Its address stands for the class, which need not be known in full.
    template <class T>
    static inline char classTag = 0;

    using Key = std::pair<const void*, AnyEnum>;
    OrderedMap<Key, AbstractPool*> pools;
    std::vector<std::unique_ptr<AbstractPool>> all;  // also those that were replaced: their objects come back

    void OnInitialize() override {}
    void Create(const Key& key, int poolSize, const std::string& templateAddress, Transform* parent);
    AbstractPool* Find(const Key& key);
};

}  // namespace keepfront
