#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

#include <optional>
#include <vector>

namespace keepfront {

// A small box that pops up over a place in the world and stays there while the view moves.
class WorldAnchoredBox : public UiBehaviour {
public:
    Ref<RectTransform> parentRectTransform, rectTransform;  // the screen, and the box on it
    Ref<CanvasGroup> root;
    float delay = 0.5f, duration = 0.2f;  // seconds
    FIELDS(parentRectTransform, rectTransform, root, delay, duration)

protected:
    Vector3 worldPosition{0};

    bool IsVisible() const { return isVisible; }
    void Show();
    void Hide();
    void SetVisible(bool value);  // at once
    void OnWake() override;
    void OnLateUpdate() override;
    // Where it belongs now, if that moves.
    virtual std::optional<Vector3> Anchor() const { return {}; }
    // What it speaks of, and doesn't cover.
    virtual std::vector<Vector3> Subject() const { return {}; }

private:
    bool isVisible = false;
    TweenHandle change;

    Vector2 BesideTheKeys(const Vector2& place) const;
    void Grow(float to, float wait, Easing easing);
};

}  // namespace keepfront
