#pragma once

#include "framework/util/MonoSingleton.h"

namespace keepfront {

// Knows whether a dialog of the operating system is on the screen.
class MobileNativeMonitor : public MonoSingleton<MobileNativeMonitor> {
public:
    static bool HasActiveNativePopup() { return *status; }
    static void SetHasActiveNativePopup(bool value) {
        if (std::exchange(*status, value) != value) Instance()->OnActivePopupStatusChanged(value);
    }

    Event<bool> OnActivePopupStatusChanged;

private:
    static inline ProcessState<bool> status;
    void OnInitialize() override {}
};

}  // namespace keepfront
