/*
 * Lists the best runs of the difficulty whose toggle is on. Opening the window turns one toggle
 * on, its handler works out the level, and SetData builds the panels anew. The toggle at index 0
 * stands for level 2, so index and level always differ by FirstLevel.
 */
#include "ui/screens/books/HighscoreView.h"

#include "engine/scene/World.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"
#include "game/meta/HighscoreService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "ui/screens/books/HighscorePanel.h"
#include "ui/screens/selection/DifficultyUI.h"

namespace keepfront {

COMPONENT(HighscoreView)

void HighscoreView::OnWake() {
    int32_t open = Services::UnlockablesService().MaxDifficultyUnlocked();
    for (int32_t i = 0; StyledToggle * toggle : toggles) {
        toggle->SetInteractable(i++ < open);
        toggle->onValueChanged.Add(this, [this](bool isOn) { OnStateUpdate(isOn); });
    }
    InitializeDifficulty();
}

// The hardest difficulty with a high score comes first.
void HighscoreView::Initialize(ViewActionComplete onInitializationComplete) {
    BasicWindow::Initialize(std::move(onInitializationComplete));
    // Walks down from the last toggle and stops at index 0 without asking, so that one is taken
    // when there are no scores at all. If only levels 2 and 4 have scores, it ends at index 2.
    // There must be at least one toggle.
    size_t first = toggles.size() - 1;
    while (first > 0 && Services::HighscoreService()
                            .GetHighscoreForDifficulty(static_cast<int32_t>(first) + FirstLevel)
                            .empty())
        first--;
    toggles[first]->SetIsOn(true);
}

void HighscoreView::InitializeDifficulty() {
    int32_t open = Services::UnlockablesService().MaxDifficultyUnlocked();
    for (const RunData* run : GlobalSettingsData::Instance().runDatas) {
        auto found = std::ranges::find(difficultyUIs, run->difficultyValue,
                                       [](const auto& one) { return one->DifficultyLevel(); });
        // A run without a widget for its level is passed over.
        if (found != difficultyUIs.end())
            (*found)->Initialize(open < run->difficultyValue, *run, run->zonePathType, nullptr);
    }
}

void HighscoreView::OnStateUpdate(bool isOn) {
    if (!isOn) return;
    auto last = std::ranges::find_if(toggles.rbegin(), toggles.rend(), [](auto& one) { return one->IsOn(); });
    // With five toggles and the third one on, the distance to rend() is 3, which gives index 2 and
    // so level 4. None on gives index 0.
    size_t index = last == toggles.rend() ? 0 : static_cast<size_t>(toggles.rend() - last) - 1;
    expertModeObject->SetActive(index == ExpertIndex);
    SetData(static_cast<int32_t>(index) + FirstLevel);
}

void HighscoreView::SetData(int32_t difficultyLevel) {
    Clear();
    for (const HighScore& score : Services::HighscoreService().GetHighscoreForDifficulty(difficultyLevel)) {
        auto* panel = panelPrefab->Instantiate(&content->GetTransform())->Get<HighscorePanel>();
        panels.emplace_back(panel);
        // The rank is the count after adding, so it starts at 1 and follows the service's order.
        panel->SetData(static_cast<int32_t>(panels.size()), score);
    }
}

void HighscoreView::Clear() {
    // The objects go first, as clearing the list would lose track of them.
    for (HighscorePanel* panel : panels) DestroyNow(&panel->GetObject());
    panels.clear();
}

}  // namespace keepfront
