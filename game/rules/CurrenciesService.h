#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ordered.h"
#include "framework/services/IService.h"
#include "game/rules/CurrencyType.h"

namespace keepfront {

// Live is what the rules use and the save keeps; Display runs after it on the screen.
ENUM(CurrencySpace, Live, Display)

// The money of the run, and what else a run counts.
class CurrenciesService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    float Get(CurrencySpace space, CurrencyType type) const;
    float GetMax(CurrencySpace space, CurrencyType type) const;
    void Set(CurrencyType type, float value);  // in both spaces
    // Taking back a game effect is neither gain nor expense.
    void Add(CurrencySpace space, CurrencyType type, float value, bool isRevertGameEffect = false);
    // Lets the display run after it.
    void VisuallyAdd(CurrencyType type, float value, float maximum, float seconds);

    void StartNewGame();
    void StartNewWave();
};

}  // namespace keepfront
