#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// Somebody who speaks: a portrait, a name, a title, and a text that writes itself. All of it runs on real
// time.
class DialogUI : public UiBehaviour {
public:
    bool isHero = false;  // the run's own: then the data's name and portrait are the hero's
    bool shouldHideSprite = false;
    Ref<Picture> heroPortrait, soldierPortrait, blueprintImage;
    Ref<SceneObject> blueprintFrame;
    Ref<StyledButton> CloseButton;
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> nameLabel, titleLabel, messageLabel;
    Ref<RectTransform> contentBackground;
    Ref<SceneObject> gradientContainer;
    LocalizedString nameLocString, titleLocString, messageLocString;
    float scale = 1;
    FIELDS(isHero, shouldHideSprite, heroPortrait, soldierPortrait, blueprintImage, blueprintFrame,
           CloseButton, canvasGroup, nameLabel, titleLabel, messageLabel, contentBackground,
           gradientContainer, nameLocString, titleLocString, messageLocString, scale)

    bool HasTextAnimationDone() const { return !revealing.IsPlaying(); }
    void FinishTextAnimation() { revealing.Complete(); }
    // Shrinks and goes, and then tells.
    void OnClickCloseButton(std::function<void()> onClosed);

    void SetActive(bool isActive) { GetObject().SetActive(isActive); }
    void SetIsHero(bool value) { isHero = value; }
    void SetShouldHideSprite(bool value);
    void SetPortraitSprite(Sprite* sprite);
    void SetBlueprintSprite(Sprite* sprite);
    void SetNameLoc(const LocalizedString& text);
    void SetTitleLoc(const LocalizedString& text);
    void SetMessageLoc(const LocalizedString& text);
    void SetContentWidth(bool isReduced);
    void SetGradientVisibility(bool isVisible);
    void DisableAllButtons();

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<Sprite> portraitSprite;
    TweenHandle appearing, pulsing, revealing;

    void ShowPortrait();
    void ShowMessage();
    void Reveal();
};

}  // namespace keepfront
