#pragma once

#include "engine/core/Routine.h"

#include <functional>
#include <vector>

namespace keepfront {

class ComponentInitializationManager;

// One unit of the start-up: a list of tasks that run one after another.
class ComponentInitialization {
public:
    using Callback = std::function<void(ComponentInitialization&)>;

    virtual ~ComponentInitialization() = default;

    // Runs once, until it is reset. A second start ends at once and calls nobody.
    Routine StartInitialization(ComponentInitializationManager& manager, Callback onCompleted);
    float PercentageDone() const { return percentageDone; }

    // Makes it ready to run again, if its kind does that.
    void Reset();
    virtual void Stop() {}

protected:
    std::vector<Routine> tasks;

    virtual Routine RunInitializationSteps();
    virtual bool MustReset() const = 0;
    virtual void RunReset() = 0;

private:
    ComponentInitializationManager* manager = nullptr;
    float percentageDone = 0;
    bool wasReset = true;
};

}  // namespace keepfront
