/*
 * Keeps a list of scores for each difficulty, sorted from best to worst and limited in length, and
 * marks the file dirty after a change.
 */
#include "game/meta/HighscoreSaveComponent.h"

namespace keepfront {

void HighscoreSaveComponent::RegisterHighscore(int32_t difficulty, HighScore score) {
    score.Score = std::nearbyint(score.Score);
    auto& scores = SaveData().HighScores[difficulty];
    // The first score that is strictly lower marks the place: a new 70 goes into 90, 70, 50
    // between 70 and 50. If none is lower, it goes to the end.
    auto lower = std::ranges::find_if(scores, [&](const HighScore& one) { return one.Score < score.Score; });
    scores.insert(lower, std::move(score));
    // In a full list the last one drops out, which may be the new score itself.
    if (scores.size() > MAXIMUM_HIGHSCORE_COUNT) scores.pop_back();
    SetDirty();
}

void HighscoreSaveComponent::RemoveHighscore(int32_t difficulty, const HighScore& score) {
    auto& scores = SaveData().HighScores[difficulty];
    // All fields must match, and only the first match goes.
    auto found = std::ranges::find(scores, score);
    if (found == scores.end()) return;
    scores.erase(found);
    SetDirty();
}

std::vector<HighScore> HighscoreSaveComponent::GetHighscoreForDifficulty(int32_t difficulty) {
    // Find adds no empty list for a difficulty, which HasAtleastOneHighscore would take for a
    // score.
    auto* scores = SaveData().HighScores.Find(difficulty);
    return scores ? *scores : std::vector<HighScore>();
}

}  // namespace keepfront
