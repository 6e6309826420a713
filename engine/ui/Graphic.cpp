/*
 * Notes what must be redone when a graphic changes: a new colour or rectangle has the mesh filled
 * again, while material, fade and enabling only have it placed again.
 */
#include "engine/ui/Graphic.h"

#include "engine/core/Gradient.h"

namespace keepfront {

COMPONENT(RectMask)

void Graphic::OnEnable() { isPlaced = false; }
void Graphic::OnDisable() { isPlaced = false; }
void Graphic::OnRectChanged() { SetVerticesDirty(); }

void Graphic::SetColor(const Color& value) {
    if (std::exchange(color, value) != value) SetVerticesDirty();
}

void Graphic::SetMaterial(Material* value) {
    material = value;
    isPlaced = false;
}

void Graphic::CrossFadeColor(const Color& target, float duration, bool ignoreTimeScale) {
    fading.Kill();
    // Starts from the fade now shown, so one that cuts off another goes on without a jump.
    auto show = [this, from = fade, target](float part) {
        fade = Mixed(from, target, part);
        isPlaced = false;
    };
    if (duration <= 0) return show(1);
    Tween tween = Tween::Value(this, 0, 1, duration, show).Ease(Easing::Linear);
    fading = ignoreTimeScale ? std::move(tween).InRealTime().Play() : std::move(tween).Play();
}

void Graphic::CrossFadeAlpha(float alpha, float duration, bool ignoreTimeScale) {
    CrossFadeColor({fade.r, fade.g, fade.b, alpha}, duration, ignoreTimeScale);
}

}  // namespace keepfront
