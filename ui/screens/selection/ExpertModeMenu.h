#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/parts/kit/Punch.h"
#include "ui/parts/tooltips/SimpleTooltipUI.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class SkillData;

// A challenge of the hardest expedition, to take on or to leave.
class ChallengeUI : public UiBehaviour {
public:
    Ref<Picture> icon;
    Ref<Label> titleText, descriptionText, costValue;
    Ref<keepfront::StyledToggle> styledToggle;
    FIELDS(icon, titleText, descriptionText, costValue, styledToggle)

    const SkillData& Data() const { return *data; }
    void SetData(const SkillData& skill, std::function<void(bool, const SkillData&)> onValueChanged);

private:
    const SkillData* data = nullptr;
};

// The second page before a run: challenges, and the help that comes with each five points of them.
class ExpertModeMenu : public UiBehaviour {
public:
    Ref<RectTransform> root, progressBarTransform;
    Ref<Label> currentScoreLabel;
    Ref<Graphic> fill, fillShadow, fillEmpty;
    std::vector<Color> fillColors, fillEmptyColors;  // of the three parts of the bar
    Ref<Label> levelImage;                           // the help level
    Ref<StyledButton> startButton;
    Ref<SimpleTooltipUI> tooltipUI;
    FIELDS(root, progressBarTransform, currentScoreLabel, fill, fillShadow, fillEmpty, fillColors,
           fillEmptyColors, levelImage, startButton, tooltipUI)

    void Initialize();
    void Clear();

private:
    static constexpr int32_t ScorePerLevel = 5, MaxLevel = 3, MaxScore = 15;

    int32_t currentScore = 0, shownLevel = 0;
    float currentLevelFloat = 0, targetLevelFloat = 0;
    RoutineHandle filling;
    Punch punch, levelPunch;

    void OnToggleChallengeUI(bool isOn, const SkillData& skill);
    void UpdateScore(bool isUp);
    Routine Fill(bool isUp);
    void ShowBar();
    void ChangeLevel(int32_t level);
    void ShowHelp(int32_t level);
    void Empty();
};

}  // namespace keepfront
