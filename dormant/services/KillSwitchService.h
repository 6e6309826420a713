#pragma once

#include "framework/services/IService.h"
#include "framework/util/AnyEnum.h"

namespace keepfront {

// Knows which features are switched off from afar.
class BaseKillswitchHandler : public IDependency {
public:
    enum class Device { Android, IOS };
    virtual bool IsKillSwitched(AnyEnum feature) const = 0;
    Device GetDeviceTarget() const { return Device::Android; }
};

// Asks the handler with which it was made. The game has none, and so no such service.
class KillSwitchService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override {
        for (auto& one : dependencies) {
            if (auto handler = std::dynamic_pointer_cast<BaseKillswitchHandler>(one))
                killswitchHandler = handler;
        }
        return {};
    }
    void Dispose() override {}

    bool IsKillSwitched(AnyEnum feature) const {
        return killswitchHandler && killswitchHandler->IsKillSwitched(feature);
    }

private:
    std::shared_ptr<BaseKillswitchHandler> killswitchHandler;
};

}  // namespace keepfront
