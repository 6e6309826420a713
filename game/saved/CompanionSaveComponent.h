/*
 * Names the file and version under which the companion data is saved, and gives direct access to
 * that data through the save system.
 */
#pragma once

#include "framework/save/SaveComponentTemplate.h"
#include "framework/save/SaveSystem.h"
#include "game/saved/CompanionSaveData.h"

namespace keepfront {

class CompanionSaveComponent : public SaveComponentTemplate<CompanionSaveData> {
public:
    std::string SaveFileName() const override { return "Companion.gd"; }
    uint32_t TargetVersion() const override { return 1; }

    static CompanionSaveData& Data() {
        return SaveSystem::GetComponent<CompanionSaveComponent>()->SaveData();
    }
};

}  // namespace keepfront
