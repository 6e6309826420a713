#pragma once

#include "engine/scene/Template.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

class DifficultyUI;
class HighscorePanel;

// The best runs of one difficulty at a time.
class HighscoreView : public BasicWindow {
public:
    std::vector<Ref<StyledToggle>> toggles;  // from the second difficulty on: the first has no high scores
    std::vector<Ref<DifficultyUI>> difficultyUIs;
    Ref<Template> panelPrefab;
    Ref<RectTransform> content;
    Ref<SceneObject> expertModeObject;  // seen while the hardest difficulty is listed
    FIELDS_OF(BasicWindow, toggles, difficultyUIs, panelPrefab, content, expertModeObject)

    void Initialize(ViewActionComplete onInitializationComplete) override;

    void SetData(int32_t difficultyLevel);
    void Clear();

protected:
    void OnWake() override;

private:
    static constexpr int32_t FirstLevel = 2;
    static constexpr size_t ExpertIndex = 4;

    std::vector<Ref<HighscorePanel>> panels;

    void InitializeDifficulty();
    void OnStateUpdate(bool isOn);
};

}  // namespace keepfront
