/*
 * Gives the game its access to the highscores without showing it the save file behind them.
 */
#pragma once

#include "framework/services/IService.h"
#include "game/meta/HighscoreSaveComponent.h"

namespace keepfront {

// The best runs of each difficulty.
class HighscoreService final : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override {}

    void RegisterHighscore(int32_t difficulty, HighScore score);
    void RemoveHighscore(int32_t difficulty, const HighScore& score);
    // Returns a copy, so changing it leaves the saved list alone.
    std::vector<HighScore> GetHighscoreForDifficulty(int32_t difficulty) const;
    bool HasAtleastOneHighscore() const;

private:
    // Fetched from SaveSystem by Initialize and null before that.
    HighscoreSaveComponent* save = nullptr;
};

}  // namespace keepfront
