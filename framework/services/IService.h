#pragma once

#include "engine/core/Routine.h"

#include <memory>
#include <vector>

namespace keepfront {

// What a service may ask for: another service, or an object made for it alone.
struct IDependency {
    virtual ~IDependency() = default;
};
using Dependencies = std::vector<std::shared_ptr<IDependency>>;

// The game's long-lived logic: an object without a place in a scene, made during start-up and found through
// the ServiceHub.
class IService : public IDependency {
public:
    // Sets it up, over as many frames as it takes. Only the services made before it can be found meanwhile.
    virtual Routine Initialize(const Dependencies& dependencies) = 0;
    // Lets go of what Initialize took hold of.
    virtual void Dispose() = 0;
};

}  // namespace keepfront
