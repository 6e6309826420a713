/*
 * Passes each request on to the save component, which does the sorting, the limiting and the
 * marking for writing. This layer adds only the lookup of that component, which must come before
 * the first request.
 */
#include "game/meta/HighscoreService.h"

#include "framework/save/SaveSystem.h"

namespace keepfront {

Routine HighscoreService::Initialize(const Dependencies&) {
    save = SaveSystem::GetComponent<HighscoreSaveComponent>();
    co_await NextFrame{};
}

void HighscoreService::RegisterHighscore(int32_t difficulty, HighScore score) {
    // The score is rounded there, so the caller's value may differ from the one kept.
    save->RegisterHighscore(difficulty, std::move(score));
}

void HighscoreService::RemoveHighscore(int32_t difficulty, const HighScore& score) {
    save->RemoveHighscore(difficulty, score);
}

std::vector<HighScore> HighscoreService::GetHighscoreForDifficulty(int32_t difficulty) const {
    return save->GetHighscoreForDifficulty(difficulty);
}

bool HighscoreService::HasAtleastOneHighscore() const { return save->HasAtleastOneHighscore(); }

}  // namespace keepfront
