#pragma once

namespace keepfront {

class AbstractPool;

// What a pool hands out: a component on the object that the pool makes.
struct IPoolable {
    virtual ~IPoolable() = default;
    virtual void Init(AbstractPool& owner) = 0;  // once, when it has joined its pool: it keeps a Ref to it
    virtual void Allocate() = 0;                 // each time it is handed out
    virtual void Deallocate() = 0;               // each time it is back
    virtual void Destroy() = 0;                  // before the pool destroys its object
    virtual void Recycle() = 0;                  // it asks its owner to take it back
};

}  // namespace keepfront
