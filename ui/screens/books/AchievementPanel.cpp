/*
 * Fills one achievement row with picture, frame, texts and state of completion, then shows a
 * progress bar if there is something to count. The check mark has to be set before ShowProgress,
 * which reads from it whether the achievement is complete.
 */
#include "ui/screens/books/AchievementPanel.h"

#include "engine/ui/RectTransform.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/meta/achievements/Achievement.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(AchievementPanel)

void AchievementPanel::Initialize(const Achievement& achievement) {
    const AchievementData& data = achievement.Data();
    bool isComplete = achievement.IsAchievementComplete();
    // Both pictures get the sprite, whichever frame is seen.
    for (Picture* picture : {icon.Get(), icon_heroPortrait.Get()})
        picture->SetSprite(ContentPictures::Of(data));
    iconFrame->GetObject().SetActive(!data.IsOfHeroes());
    heroFrame->GetObject().SetActive(data.IsOfHeroes());
    // If the icon names no hero, the frame keeps its colours.
    if (const auto* hero = Database::Find<HeroData>(data.icon)) {
        auto [top, bottom] = ContentPictures::GroundOf(*hero->factionType);
        heroFrame->SetFaceColors(top, bottom);
    }
    for (HueSaturationBrightnessAsUV2* tone : tones) tone->SetSaturation(isComplete ? 0 : -0.85f);
    plate->SetLook(isComplete ? "done" : "open");
    title->SetKey(data.nameLocId.key);
    description->SetKey(data.descriptionLocId.key);
    checkMark->SetActive(isComplete);
    ShowProgress(achievement);
}

// Of the first condition, if it counts. Nobody counts any more once it is complete.
void AchievementPanel::ShowProgress(const Achievement& achievement) {
    std::vector<ContextTriggerProgress> conditions = achievement.GetConditionsProgress();
    // Asks for the mark's own state, so the answer also holds while the panel around it is hidden.
    bool isCount = !conditions.empty() && conditions.front().isCount && !checkMark->IsSelfActive();
    progressObject->SetActive(isCount);
    if (!isCount) return;
    auto [complete, counts, current, target] = conditions.front();
    progressText->SetText(fmt::format("{}/{}", current, target));
    // The right anchor is the share done: 3 of 12 gives 0.25, 15 of 12 stops at 1, and a target of
    // 0 gives an empty bar without dividing.
    progressFill->SetAnchorMax({target > 0 ? std::clamp(current / target, 0.0f, 1.0f) : 0, 1});
}

}  // namespace keepfront
