/*
 * Keeps running sums about play and currency in a save component of their own. Each Increment
 * method names one field of the save data and hands it to Add, which changes it and marks the save
 * as changed.
 */
#pragma once

// Nobody counts here, so this save stays empty. The journal of events is device/analytics.

#include "framework/save/SaveComponentTemplate.h"

namespace keepfront {

// Sums over the life of an installation. HC and SC are hard and soft currency.
struct TelemetrySaveData : BaseSaveData {
    int32_t totalMinigamesPlayed = 0, sessionCount = 0;
    int32_t totalHCPurchased = 0, totalHCEarned = 0, totalHCSpent = 0;
    // In seconds, as IncrementTotalPlayTime takes them.
    float totalPlayTime = 0;
    int32_t totalSCPurchased = 0, totalSCEarned = 0, totalSCSpent = 0;
    FIELDS_OF(BaseSaveData, totalMinigamesPlayed, sessionCount, totalHCPurchased, totalHCEarned, totalHCSpent,
              totalPlayTime, totalSCPurchased, totalSCEarned, totalSCSpent)
};

class TelemetrySaveComponent : public SaveComponentTemplate<TelemetrySaveData> {
public:
    std::string SaveFileName() const override { return "Telemetry.gd"; }
    uint32_t TargetVersion() const override { return 1; }

    void IncrementTotalMinigamePlayedCount() { Add(SaveData().totalMinigamesPlayed, 1); }
    void IncrementSessionCount() { Add(SaveData().sessionCount, 1); }
    void IncrementTotalHCPurchased(int32_t amount) { Add(SaveData().totalHCPurchased, amount); }
    void IncrementTotalHCEarned(int32_t amount) { Add(SaveData().totalHCEarned, amount); }
    void IncrementTotalHCSpent(int32_t amount) { Add(SaveData().totalHCSpent, amount); }
    void IncrementTotalPlayTime(float seconds) { Add(SaveData().totalPlayTime, seconds); }
    void IncrementTotalSCPurchased(int32_t amount) { Add(SaveData().totalSCPurchased, amount); }
    void IncrementTotalSCEarned(int32_t amount) { Add(SaveData().totalSCEarned, amount); }
    void IncrementTotalSCSpent(int32_t amount) { Add(SaveData().totalSCSpent, amount); }

private:
    // T is deduced from both arguments, so the amount must have exactly the type of its sum: an
    // int32_t for counts and currency, a float for time. The amount is added as it comes, without
    // a check of its sign or of the range.
    template <class T>
    void Add(T& sum, T amount) {
        sum += amount;
        // Tells the save component about the change, since writing through the reference alone
        // would not.
        SetDirty();
    }
};

}  // namespace keepfront
