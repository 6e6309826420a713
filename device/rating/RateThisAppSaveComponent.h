#pragma once

#include "framework/save/SaveComponentTemplate.h"

namespace keepfront {

struct RateThisAppSaveData : BaseSaveData {
    bool hasRatedApp = false;     // nobody tells the game
    bool popupIsPending = false;  // a run was won, and the player hasn't been asked since
    int32_t popupShownTimes = 0;  // how often he wanted to rate it
    FIELDS_OF(BaseSaveData, hasRatedApp, popupIsPending, popupShownTimes)
};

class RateThisAppSaveComponent : public SaveComponentTemplate<RateThisAppSaveData> {
public:
    std::string SaveFileName() const override { return "RateThisApp.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

}  // namespace keepfront
