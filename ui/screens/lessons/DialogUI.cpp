/*
 * Shows a speaker with a portrait, a name, a title and a message, and moves it all with tweens in
 * real time. The setters store what they are given and show it at once, and OnEnable shows the
 * stored values again before the dialog appears. One handle serves both appearing and closing, so
 * the two never run against each other.
 */
#include "ui/screens/lessons/DialogUI.h"

#include "engine/ui/Layout.h"
#include "game/data/player/HeroData.h"
#include "game/data/signals/RunningGame.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(DialogUI)

static const HeroData* Hero() { return Database::Find<HeroData>(RunningGame::Get().hero()); }

void DialogUI::OnWake() {
    GetTransform().SetLocalScale(Vector3(scale));
    canvasGroup->SetAlpha(0);
}

void DialogUI::OnEnable() {
    // Stored texts are put back without Reveal, which only SetMessageLoc starts.
    SetNameLoc(nameLocString);
    SetTitleLoc(titleLocString);
    ShowMessage();
    ShowPortrait();
    auto show = [this](float alpha) { canvasGroup->SetAlpha(alpha); };
    // Scale and alpha run together. After a close the scale is 0 and the dialog grows; the first
    // time OnWake has already set it to full size, so it only fades in.
    appearing = Tween::Sequence()
                    .Append(Tween::Scale(GetTransform(), Vector3(scale), 0.1f).Ease(Easing::OutCubic))
                    .Join(Tween::Value(this, 0, 1, 0.1f, show).Ease(Easing::OutCubic))
                    .InRealTime()
                    .Play();
    // The button is optional. Its pulse loops without end until OnDisable kills it.
    if (CloseButton)
        pulsing =
            Tween::Scale(CloseButton->GetTransform(), Vector3(1.1f), 0.5f).InRealTime().Loop(-1, true).Play();
}

void DialogUI::OnDisable() {
    for (TweenHandle* one : {&appearing, &pulsing, &revealing}) one->Kill();
    // The pulse may be stopped halfway, for example at 1.06, and the next one should start from 1.
    if (CloseButton) CloseButton->GetTransform().SetLocalScale(Vector3(1));
}

void DialogUI::OnClickCloseButton(std::function<void()> onClosed) {
    // Otherwise a dialog that is closed while it still appears would have two tweens pulling at
    // its scale and alpha.
    appearing.Kill();
    auto show = [this](float alpha) { canvasGroup->SetAlpha(alpha); };
    appearing = Tween::Sequence()
                    .Append(Tween::Scale(GetTransform(), Vector3(0), 0.05f).Ease(Easing::InCubic))
                    .Join(Tween::Value(this, 1, 0, 0.05f, show).Ease(Easing::InCubic))
                    .Call([this, tell = std::move(onClosed)] {
                        // Hidden before it tells, so onClosed finds the dialog inactive. An empty
                        // onClosed is allowed.
                        SetActive(false);
                        if (tell) tell();
                    })
                    .InRealTime()
                    .Play();
}

// -- who speaks ----------------------------------------------------------------------------------

void DialogUI::ShowPortrait() {
    heroPortrait->GetObject().SetActive(isHero && !shouldHideSprite);
    soldierPortrait->GetObject().SetActive(!isHero && !shouldHideSprite);
    const HeroData* hero = Hero();
    // Without data for the hero the portrait keeps the sprite it had.
    if (isHero && hero) heroPortrait->SetSprite(ContentPictures::Of(*hero));
    if (!isHero) soldierPortrait->SetSprite(portraitSprite);
}

void DialogUI::SetShouldHideSprite(bool value) {
    shouldHideSprite = value;
    ShowPortrait();
}

void DialogUI::SetPortraitSprite(Sprite* sprite) {
    portraitSprite = sprite;
    ShowPortrait();
}

void DialogUI::SetBlueprintSprite(Sprite* sprite) {
    blueprintImage->SetSprite(sprite);
    // No sprite hides the frame along with the picture.
    blueprintFrame->SetActive(sprite);
}

void DialogUI::SetNameLoc(const LocalizedString& text) {
    nameLocString = text;
    const HeroData* hero = Hero();
    // For a hero the given text only has to be there, and the hero's own name is shown in its
    // place. SetIsHero refreshes nothing, so call it before this and before the portrait is set.
    // An empty text leaves the label as it was.
    if (!text.IsEmpty()) nameLabel->SetKey((isHero && hero ? hero->heroNameLocString : text).key);
}

// -- what is said ----------------------------------------------------------------------------------

void DialogUI::SetTitleLoc(const LocalizedString& text) {
    titleLocString = text;
    if (!text.IsEmpty()) titleLabel->SetKey(text.key);
}

void DialogUI::ShowMessage() {
    if (messageLocString.IsEmpty()) return;
    const HeroData* hero = Hero();
    // The message gets the hero's form of address as its argument, or an empty one without a hero.
    messageLabel->SetKey(messageLocString.key, {hero ? hero->heroAddressTitleLocString.key : ""});
}

void DialogUI::SetMessageLoc(const LocalizedString& text) {
    messageLocString = text;
    ShowMessage();
    if (!text.IsEmpty()) Reveal();
}

void DialogUI::Reveal() {
    constexpr float Duration = 2;  // whatever the length
    revealing.Kill();
    // The length is taken once, so the label must have its new text before Reveal. Of 80
    // characters 40 are visible after one second; at the end the limit is lifted altogether.
    auto write = [this, all = static_cast<float>(messageLabel->CharacterCount())](float part) {
        bool isWhole = part >= 1;
        messageLabel->SetMaxVisibleCharacters(isWhole ? std::numeric_limits<int>::max()
                                                      : static_cast<int>(part * all));
    };
    // Hides the text at once, before the first step of the tween.
    write(0);
    revealing = Tween::Value(this, 0, 1, Duration, write).Ease(Easing::Linear).InRealTime().Play();
}

void DialogUI::SetContentWidth(bool isReduced) {
    if (!isReduced) return;
    Vector2 corner = contentBackground->OffsetMax();
    // Pulls the right edge in by half the present width: 600 wide gives an offset of -300. Passing
    // false doesn't widen it again.
    contentBackground->SetOffsetMax({-contentBackground->Size().x / 2, corner.y});
}

void DialogUI::SetGradientVisibility(bool isVisible) { gradientContainer->SetActive(isVisible); }

void DialogUI::DisableAllButtons() {
    // Switches off the buttons' whole objects, and nothing here turns them on again.
    for (Button* one : GetObject().GetAllInChildren<Button>(true)) one->GetObject().SetActive(false);
}

}  // namespace keepfront
