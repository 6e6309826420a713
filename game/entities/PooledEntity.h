#pragma once

#include "framework/pool/AbstractPool.h"

namespace keepfront {

// An entity that comes from a pool, and goes back to it instead of being destroyed.
class PooledEntity : public IPoolable {
public:
    void Init(AbstractPool& pool) override { owner = &pool; }
    void Destroy() override {}
    void Recycle() override {
        if (owner) owner->Recycle(this);
    }

private:
    Ref<AbstractPool> owner;
};

}  // namespace keepfront
