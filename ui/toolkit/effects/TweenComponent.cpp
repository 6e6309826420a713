/*
 * Runs a value from start to end over several frames, set off by Play or by a game event while
 * enabled. Playing calls the hooks in the order start, update, end and then raises
 * onCompleteEvent. The concrete tweens supply Show, which puts the value on the element.
 */
#include "ui/toolkit/effects/TweenComponent.h"

#include "engine/core/Time.h"
#include "framework/util/UiExtensions.h"

namespace keepfront {

COMPONENT(AnchorPosTweenComponent)
COMPONENT(AnchorPosXTweenComponent)
COMPONENT(AnchorPosYTweenComponent)
COMPONENT(FadeTweenComponent)
COMPONENT(ScaleTweenComponent)

void TweenComponent::OnEnable() {
    if (gameEvent) gameEvent->RegisterListener(this);
    if (initializeWithStartValue) OnInitialize();
}

void TweenComponent::OnDisable() {
    if (gameEvent) gameEvent->UnregisterListener(this);
}

void TweenComponent::OnEventRaised() {
    // The one use is spent before the object is asked whether it is active. Calling Play directly
    // doesn't count as a use.
    if (singleUse && std::exchange(isUsed, true)) return;
    if (GetObject().IsActive()) Play();
}

Routine TweenComponent::Playing() {
    // In real time, whatever unscaledTime says.
    if (startDelay > 0) co_await RealSeconds(startDelay);
    OnAnimationStart();
    for (float time = 0; time < animationDuration;) {
        time += unscaledTime ? Time::RealDelta() : Time::Delta();
        // May exceed 1 in the last step: 0.1 s in frames of 0.04 s gives 0.4, 0.8 and 1.2.
        // ValueTweenComponent clamps after easing.
        OnAnimationUpdate(time / animationDuration);
        co_await FrameEnd();
    }
    OnAnimationEnd();
    onCompleteEvent();
}

static RectTransform& RectOf(Component& one) { return *one.Get<RectTransform>(); }

void AnchorPosTweenComponent::Show(const Vector2& value) { RectOf(*this).SetAnchoredPosition(value); }

void AnchorPosXTweenComponent::Show(const float& value) {
    // Y is read back each time, so that a tween of the other axis can run beside this one.
    RectOf(*this).SetAnchoredPosition({value, RectOf(*this).AnchoredPosition().y});
}

void AnchorPosYTweenComponent::Show(const float& value) {
    RectOf(*this).SetAnchoredPosition({RectOf(*this).AnchoredPosition().x, value});
}

void FadeTweenComponent::Show(const float& value) {
    // A canvas group goes first; the graphic is then left alone.
    if (auto* group = Get<CanvasGroup>()) return group->SetAlpha(value);
    if (auto* graphic = Get<Graphic>()) SetAlpha(*graphic, value);
}

void ScaleTweenComponent::Show(const Vector3& value) { GetTransform().SetLocalScale(value); }

}  // namespace keepfront
