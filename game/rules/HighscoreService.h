/*
 * Takes in how a run ended, with its difficulty, hero, wave and score, and tells whether there is
 * any highscore at all.
 */
#pragma once

#include "framework/services/IService.h"

#include <string>

namespace keepfront {

// The best runs of each difficulty.
class HighscoreService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    void RegisterHighscore(int32_t difficulty, const std::string& heroId, int32_t wave, float score,
                           bool dead, bool endless, int32_t frontierModCount);
    bool HasAtleastOneHighscore() const;
};

}  // namespace keepfront
