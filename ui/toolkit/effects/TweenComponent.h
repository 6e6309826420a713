#pragma once

#include "engine/animation/Easing.h"
#include "engine/ui/RectTransform.h"
#include "framework/messaging/GameEvent.h"

namespace keepfront {

// Moves its element when an event is raised, or when somebody plays it.
class TweenComponent : public Component, public IGameEventListener {
public:
    Ref<GameEvent> gameEvent;
    Event<> onCompleteEvent;
    bool singleUse = false;                 // answers the event only once
    bool unscaledTime = true;               // also while the game is paused
    bool initializeWithStartValue = false;  // as soon as it is enabled
    float animationDuration = 0, startDelay = 0;
    FIELDS(gameEvent, onCompleteEvent, singleUse, unscaledTime, initializeWithStartValue, animationDuration,
           startDelay)
    ACTIONS(Play)

    void Play() { Start(Playing()); }
    void OnEventRaised() override;

protected:
    void OnEnable() override;
    void OnDisable() override;

    virtual void OnInitialize() = 0;  // with the start value
    virtual void OnAnimationStart() = 0;
    virtual void OnAnimationUpdate(float normalizedTime) = 0;
    virtual void OnAnimationEnd() = 0;

private:
    bool isUsed = false;

    Routine Playing();
};

// One value of the element, from start to end.
template <class T>
class ValueTweenComponent : public TweenComponent {
public:
    T startValue{}, endValue{};
    Easing ease = Easing::InOutQuad;
    FIELDS_OF(TweenComponent, startValue, endValue, ease)

protected:
    virtual void Show(const T& value) = 0;

private:
    void OnInitialize() override { Show(startValue); }
    void OnAnimationStart() override { Show(startValue); }
    void OnAnimationUpdate(float normalizedTime) override {
        Show(startValue + (endValue - startValue) * std::clamp(Eased(ease, normalizedTime), 0.0f, 1.0f));
    }
    void OnAnimationEnd() override { Show(endValue); }
};

class AnchorPosTweenComponent : public ValueTweenComponent<Vector2> {
public:
    AnchorPosTweenComponent() { ease = Easing::Linear; }

private:
    void Show(const Vector2& value) override;
};

class AnchorPosXTweenComponent : public ValueTweenComponent<float> {
    void Show(const float& value) override;
};

class AnchorPosYTweenComponent : public ValueTweenComponent<float> {
    void Show(const float& value) override;
};

// Of a canvas group, or of a label without one.
class FadeTweenComponent : public ValueTweenComponent<float> {
    void Show(const float& value) override;
};

class ScaleTweenComponent : public ValueTweenComponent<Vector3> {
    void Show(const Vector3& value) override;
};

}  // namespace keepfront
