#pragma once

#include "framework/util/MonoSingleton.h"

namespace keepfront {

// Brings the window and the picture to what the player has chosen, as soon as his settings are read.
class SettingsBootstrap final : public MonoSingleton<SettingsBootstrap> {
public:
    void InitializeQuality();
    void InitializeVsync();
    void InitializeResolution();

protected:
    void OnInitialize() override {}
};

}  // namespace keepfront
