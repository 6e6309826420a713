/*
 * Declares the key, the signs and the view through which the player looks at the challenges of the
 * run. The key goes through ViewManager, so it holds no reference to the view. The view makes the
 * signs from a template, gives each a callback for taps and keeps references to them, so that it
 * can move the border from one to another.
 */
#pragma once

#include "engine/scene/Template.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

class SkillData;

// The key that opens the challenges of the run, if it has any.
class ExpertModeUI : public UiBehaviour, public IMessageObserver {
public:
    Ref<SceneObject> ExpertModeGO;
    Ref<StyledButton> button;
    FIELDS(ExpertModeGO, button)

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Refresh();
    static void OpenExpertModeView();
};

// A challenge as its sign. Who taps it reads below what it does.
class ChallengeCompactUI : public UiBehaviour {
public:
    Ref<Picture> iconImage;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    Ref<SceneObject> border;
    FIELDS(iconImage, tooltipTrigger, border)

    int32_t Cost() const { return cost; }
    // Returned by reference, since the view compares the address of the data inside.
    const UniversalTooltipTrigger& TooltipTrigger() const { return *tooltipTrigger; }
    // False, too, for a sign that has no border.
    bool BorderShown() const { return border && border->IsActive(); }
    void ShowBorder(bool isShown);
    // Has to come before Cost() is read, which gives 0 until then.
    void Initialize(const SkillData& challenge);
    void SetTooltipAlternateCallback(std::function<void(const TooltipData&)> callback);

private:
    int32_t cost = 0;
};

// The challenges of the run, and the points that they bring.
class ExpertModeView : public BasicView, public IMessageObserver {
public:
    Ref<Template> challengeCompactUIPrefab;
    Ref<RectTransform> root;
    Ref<StyledButton> closeButton;
    Ref<Label> expertScoreLabel;
    Ref<SceneObject> tooltipVisual;
    Ref<Label> titleTooltip, descriptionTooltip, cost;
    FIELDS_OF(BasicView, challengeCompactUIPrefab, root, closeButton, expertScoreLabel, tooltipVisual,
              titleTooltip, descriptionTooltip, cost)

    void Initialize(ViewActionComplete onInitializationComplete) override;
    // Undoes the registration that Initialize makes, so that no message reaches a view that is
    // gone.
    void DestroyView() override { MessageRelay::UnregisterFromAll(this); }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    // Filled in Initialize, in the order of the owned challenges.
    std::vector<Ref<ChallengeCompactUI>> challenges;

    void OnTooltipClicked(const TooltipData& data);
    void SetBorderOnClick(const TooltipData& data);
};

}  // namespace keepfront
