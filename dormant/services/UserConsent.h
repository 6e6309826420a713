#pragma once

#include "engine/core/Enum.h"
#include "engine/core/ProcessState.h"
#include "framework/time/CoroutineRunner.h"

#include <memory>

namespace keepfront {

ENUM(ATTrackingEvent, ATTrackingRequestAccepted, ATTrackingRequestDenied)

// The player's word on whether others may follow him across programs.
class TrackingPermission {
public:
    virtual ~TrackingPermission() = default;
    virtual bool PermissionsSet() const = 0;
    virtual Routine RequestPermissions() = 0;
};

// Nobody follows him, so there is nothing to ask.
class DefaultTrackingPermission : public TrackingPermission {
public:
    bool PermissionsSet() const override { return true; }
    Routine RequestPermissions() override { co_await NextFrame{}; }
};

class UserConsent {
public:
    static inline ProcessState<std::unique_ptr<TrackingPermission>> trackingPermission;

    static void Initialize() {
        *trackingPermission = std::make_unique<DefaultTrackingPermission>();
        CoroutineRunner::RunCoroutine((*trackingPermission)->RequestPermissions());
    }
};

}  // namespace keepfront
