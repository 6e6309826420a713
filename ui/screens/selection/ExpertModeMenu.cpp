/*
 * Lets the player take on challenges before a run and turns their summed cost into a help level.
 * Initialize makes a row for each challenge; a row's toggle leads to OnToggleChallengeUI, which
 * keeps the owned list and the score in SkillService in step with the rows. UpdateScore then sets
 * the target towards which the Fill routine moves the bar. The score and the help level in the
 * service hold at once, while bar, badge and help text follow over several frames.
 */
#include "ui/screens/selection/ExpertModeMenu.h"

#include "engine/core/Texts.h"
#include "engine/core/Time.h"
#include "engine/scene/NeededTemplate.h"
#include "engine/scene/World.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/TransformExtensions.h"
#include "game/Services.h"
#include "game/data/player/SkillData.h"
#include "game/rewards/SkillService.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/Formatted.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

COMPONENT(ChallengeUI)
COMPONENT(ExpertModeMenu)

void ChallengeUI::SetData(const SkillData& skill,
                          std::function<void(bool, const SkillData&)> onValueChanged) {
    // The address is kept and read again at each toggle, so the skill must outlive this row.
    data = &skill;
    icon->SetSprite(ContentPictures::Of(skill).Icon());
    titleText->SetKey(skill.skillTitleLocString.key);
    descriptionText->SetKey(skill.skillDescriptionLocString.key);
    costValue->SetText(std::to_string(skill.expertCost));
    styledToggle->onValueChanged.Add(
        this, [this, tell = std::move(onValueChanged)](bool isOn) { tell(isOn, *data); });
}

void ExpertModeMenu::Initialize() {
    // Rows of an earlier call have to go first, or the challenges would be listed twice.
    Empty();
    const Template& challenge = NeededTemplate::Get<"selection/Challenge">();
    for (const SkillData* skill : Services::SkillService().ExpertSkillDatas()) {
        challenge.Instantiate(&root->GetTransform())
            ->Get<ChallengeUI>()
            ->SetData(*skill, [this](bool isOn, const SkillData& one) { OnToggleChallengeUI(isOn, one); });
    }
    startButton->SetInteractable(false);
    currentScoreLabel->SetText("0");
    levelImage->GetObject().SetActive(false);
    Services::SkillService().CurrentHelpLevel = 0;
    ShowBar();
    ShowHelp(0);
}

void ExpertModeMenu::Clear() {
    Empty();
    startButton->SetInteractable(true);
    Services::SkillService().CleanUp(false);
}

void ExpertModeMenu::Empty() {
    // Fill writes currentLevelFloat and shownLevel as it runs, so it stops before they go back to
    // zero.
    filling.Stop();
    DestroyChildren(root->GetTransform());
    currentScore = shownLevel = 0;
    currentLevelFloat = targetLevelFloat = 0;
}

void ExpertModeMenu::OnToggleChallengeUI(bool isOn, const SkillData& skill) {
    MessageRelay::Dispatch(GameViewEvent::CancelTooltip);  // it may lie over the next one
    SkillService& skills = Services::SkillService();
    auto& owned = skills.OwnedExpertSkillDatas;
    auto place = std::ranges::find(owned, &skill);
    // Acts when switch and list disagree: on but not yet owned, or off but still owned. A repeated
    // signal therefore neither adds a skill twice nor counts its cost twice.
    if (isOn == (place == owned.end())) {
        isOn ? owned.push_back(&skill) : (void)owned.erase(place);
        currentScore += isOn ? skill.expertCost : -skill.expertCost;
        skills.ExpertScore = currentScore;
        startButton->SetInteractable(currentScore > 0);
    }
    UpdateScore(isOn);
}

void ExpertModeMenu::UpdateScore(bool isUp) {
    currentScoreLabel->SetText(std::to_string(currentScore));
    punch.Play(currentScoreLabel->GetTransform(), 0.25f, 0.25f);
    // 12 points give 12 / 5 = 2.4, which is help level 2 with the third part 40 percent full. 17
    // points count as 15 and give 3.
    targetLevelFloat = static_cast<float>(std::min(currentScore, MaxScore)) / ScorePerLevel;
    // At once: the run may begin before the bar is full.
    Services::SkillService().CurrentHelpLevel = static_cast<int32_t>(targetLevelFloat);
    filling.Stop();
    filling = Start(Fill(isUp));
}

Routine ExpertModeMenu::Fill(bool isUp) {
    bool wasFull = currentLevelFloat >= MaxLevel && !isUp;
    // At two levels a second, five points take half a second. After a quick change of mind the bar
    // may already be past the new target; then the loop is skipped and the bar is set to the
    // target below.
    while (isUp ? currentLevelFloat < targetLevelFloat : currentLevelFloat > targetLevelFloat) {
        currentLevelFloat = MoveTowards(currentLevelFloat, targetLevelFloat, 2 * Time::RealDelta());
        ShowBar();
        int32_t level = static_cast<int32_t>(currentLevelFloat);
        if (wasFull || shownLevel != level) ChangeLevel(level);
        co_await FrameEnd();
    }
    currentLevelFloat = targetLevelFloat;
    ShowBar();
}

// The bar fills once for each level.
void ExpertModeMenu::ShowBar() {
    // 2.4 gives part 2 at scale 0.4. A whole number stays with the part it completes: 2.0 gives
    // part 1 at scale 1, a full bar and not an empty next one. Zero would give -1, hence the lower
    // bound.
    int32_t part = std::max(static_cast<int32_t>(std::ceil(currentLevelFloat)) - 1, 0);
    progressBarTransform->GetTransform().SetLocalScale({currentLevelFloat - static_cast<float>(part), 1, 1});
    size_t color = static_cast<size_t>(std::min(part, MaxLevel - 1));
    Color full = fillColors.at(color);
    fill->SetColor(full);
    fillShadow->SetColor({full.r * 0.8f, full.g * 0.8f, full.b * 0.8f, 1});
    fillEmpty->SetColor(fillEmptyColors.at(color));
}

void ExpertModeMenu::ChangeLevel(int32_t level) {
    shownLevel = level;
    // Whether the badge shows depends on the score, which is already final; the number in it
    // follows the moving bar.
    levelImage->GetObject().SetActive(currentScore >= ScorePerLevel);
    levelImage->SetText(std::to_string(std::min(level, MaxLevel)));
    levelPunch.Play(levelImage->GetTransform(), 0.25f, 0.25f);
    ShowHelp(level);
}

void ExpertModeMenu::ShowHelp(int32_t level) {
    std::string text =
        level > 0 ? Formatted(Texts::Find("UI.ExpertMode_Help_Description_Unlocked"), {std::to_string(level)})
                  : Texts::Find("UI.ExpertMode_Help_Description_Locked");
    tooltipUI->SetData(Texts::Find("UI.ExpertMode_Help_Title"), text);
}

}  // namespace keepfront
