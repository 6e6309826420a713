/*
 * Gives access to the extended log in place. Whoever changes it must call Save afterwards, or the
 * change isn't marked for writing.
 */
#pragma once

#include "framework/services/IService.h"
#include "game/meta/ExtendedLogSaveComponent.h"

namespace keepfront {

class ExtendedLogSaveDataService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    keepfront::ExtendedLogSaveData& ExtendedLogSaveData() const { return log->SaveData(); }
    RoundLogEntry& CurrentRound() const;
    void Save() { log->SetDirty(); }

private:
    // Null until Initialize has run; the methods don't check.
    ExtendedLogSaveComponent* log = nullptr;
};

}  // namespace keepfront
