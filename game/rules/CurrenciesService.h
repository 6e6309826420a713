#pragma once

#include "engine/core/Event.h"
#include "framework/services/IService.h"
#include "game/data/ids/CurrencyType.h"

#include <array>

namespace keepfront {

// Live is what the rules use and the save keeps; Display runs after it on the screen.
ENUM(CurrencySpace, Live, Display)

// One thing that a run counts, as the rules and as the screen see it.
class Currency {
public:
    struct CurrencyValues {
        float currentValue = 0;
        float lastIncrement = 0;
        float maximumValue = 0;  // for the screen: nothing stops at it
        float spentOnWave = 0, earnedOnWave = 0;
        float spentTotal = 0, earnedTotal = 0;
    };
    const CurrencyValues& operator[](CurrencySpace space) const { return spaces[static_cast<size_t>(space)]; }

    Event<CurrencySpace> OnUpdate;  // a value or a maximum

    void Set(CurrencySpace space, float value);
    void SetMax(CurrencySpace space, float maximum);
    void StartNewGame();
    void StartNewWave();

private:
    std::array<CurrencyValues, 2> spaces;
};

// The money of the run, its allies, and the weights of what is offered.
class CurrenciesService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    Currency& GetCurrency(CurrencyType type) { return currencies[static_cast<size_t>(type)]; }
    float Get(CurrencySpace space, CurrencyType type) { return GetCurrency(type)[space].currentValue; }
    float GetMax(CurrencySpace space, CurrencyType type) { return GetCurrency(type)[space].maximumValue; }

    void Set(CurrencyType type, float value);  // in both spaces
    // Tells those who count progress, unless a game effect is taken back.
    void Add(CurrencySpace space, CurrencyType type, float value, bool isRevertGameEffect = false);

    // Asks the screen to run after the rules: by how much, how the maximum changes, in how many seconds.
    void VisuallyAdd(CurrencyType type, float value, float maximum, float seconds);
    Event<CurrencyType, float, float, float> OnVisuallyAdd;

    void StartNewGame();
    void StartNewWave();

private:
    std::array<Currency, EnumItems<CurrencyType>().size()> currencies;
};

}  // namespace keepfront
