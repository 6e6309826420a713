/*
 * Registers pools by key and looks them up, while a separate list owns them.
 */
#include "framework/pool/PoolManager.h"

namespace keepfront {

void PoolManager::Create(const Key& key, int poolSize, const std::string& templateAddress,
                         Transform* parent) {
    all.push_back(std::make_unique<AbstractPool>(poolSize, templateAddress, parent));
    pools[key] = all.back().get();
}

AbstractPool* PoolManager::Find(const Key& key) {
    AbstractPool** found = pools.Find(key);
    return found ? *found : nullptr;
}

void PoolManager::UnloadAssets() {
    for (auto& [key, pool] : Instance().pools) {
        // Objects that are still handed out stay, since a pool shrinks only by those that wait.
        pool->SetPoolSize(0);
        pool->UnloadAssets();
    }
}

}  // namespace keepfront
