/*
 * Keeps the record of removed paths in a file of its own, Companion.gd, apart from the run's
 * Progress.gd.
 */
#pragma once

#include "framework/save/SaveComponentTemplate.h"
#include "game/meta/CompanionSaveData.h"

namespace keepfront {

class CompanionSaveComponent : public SaveComponentTemplate<CompanionSaveData> {
public:
    std::string SaveFileName() const override { return "Companion.gd"; }
    uint32_t TargetVersion() const override { return 1; }
};

}  // namespace keepfront
