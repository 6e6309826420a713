#pragma once

#include "framework/messaging/MessageRelay.h"
#include "ui/parts/tooltips/TooltipUI.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// One difficulty in a row of them. A tap explains it, and so does the mouse that rests on it.
class DifficultyUI : public UiBehaviour,
                     public IPointerClickHandler,
                     public IPointerEnterHandler,
                     public IPointerExitHandler,
                     public IMessageObserver {
public:
    bool onlyDisplayWhenLocked = false;
    int32_t difficultyLevel = 0;  // the value of the run for which it stands
    Ref<keepfront::StyledToggle> styledToggle;
    Ref<DifficultyInfoUI> unlockedTooltipUI;
    Ref<SceneObject> lock;
    FIELDS(onlyDisplayWhenLocked, difficultyLevel, styledToggle, unlockedTooltipUI, lock)

    int32_t DifficultyLevel() const { return difficultyLevel; }
    keepfront::StyledToggle* StyledToggle() const { return styledToggle; }

    void Initialize(bool isLocked, const RunData& run, ZonePathType paths, Sprite* sprite);
    void SetData(bool isLocked, const RunData& run, ZonePathType paths);
    void SetPathIllustration(Sprite* sprite) { unlockedTooltipUI->SetPathIllustration(sprite); }

    void OnPointerClick(PointerEventData& data) override;
    void OnPointerEnter(PointerEventData& data) override;
    void OnPointerExit(PointerEventData& data) override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }

private:
    bool isLocked = false;
    RoutineHandle resting;

    void Explain();
};

}  // namespace keepfront
