/*
 * Ties the data of the run in progress to the file Progress.gd, with 2 as its target version.
 */
#pragma once

#include "framework/save/SaveComponentTemplate.h"
#include "game/meta/ProgressSaveData.h"

namespace keepfront {

class ProgressSaveComponent : public SaveComponentTemplate<ProgressSaveData> {
public:
    std::string SaveFileName() const override { return "Progress.gd"; }
    uint32_t TargetVersion() const override { return 2; }
};

}  // namespace keepfront
