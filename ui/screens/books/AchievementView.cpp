/*
 * Builds the achievement window once, as it wakes. The active achievements are sorted a single
 * time and then dealt out to the categories, so each list keeps that order; the header counts come
 * from the same lists, and the bar and percentage from all of them together.
 */
#include "ui/screens/books/AchievementView.h"

#include "game/Services.h"
#include "game/meta/achievements/AchievementsService.h"
#include "ui/parts/cards/GroupUI.h"
#include "ui/screens/books/AchievementPanel.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

COMPONENT(AchievementView)

static int32_t CountComplete(const std::vector<Achievement*>& achievements) {
    return static_cast<int32_t>(std::ranges::count_if(achievements, &Achievement::IsAchievementComplete));
}

void AchievementView::OnWake() {
    std::vector<Achievement*> achievements = Services::AchievementsService().GetActiveAchievements();
    std::ranges::stable_sort(achievements, {}, [](const Achievement* one) {
        // False sorts before true, so complete ones come first, and customOrder decides within
        // each half: a complete one with order 7 stands before an open one with order 1. Equal
        // ones keep the order of the service.
        return std::pair(!one->IsAchievementComplete(), one->Data().customOrder);
    });
    for (const CategoryAssignments& place : categoryAssignments) {
        std::vector<Achievement*> ours;
        std::ranges::copy_if(achievements, std::back_inserter(ours),
                             [&](const Achievement* one) { return one->Data().category == place.category; });
        place.groupUI->InitializeHeader(CountComplete(ours), static_cast<int32_t>(ours.size()));
        for (const Achievement* one : ours)
            panelPrefab->Instantiate(&place.content->GetTransform())
                ->Get<AchievementPanel>()
                ->Initialize(*one);
    }
    int32_t complete = CountComplete(achievements), total = static_cast<int32_t>(achievements.size());
    // 5 of 20 fills a quarter; with no achievements the bar stays empty.
    fill->SetAnchorMax({total > 0 ? static_cast<float>(complete) / static_cast<float>(total) : 0, 1});
    pourcentageComplete->SetKey("Effects.percent", {std::to_string(PercentDone(complete, total))});
}

}  // namespace keepfront
