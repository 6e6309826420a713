/*
 * Places and turns the arrow of a lesson, and swings its image for as long as it is enabled.
 */
#include "ui/toolkit/lessons/PointOfInterestArrow.h"

namespace keepfront {

COMPONENT(PointOfInterestArrow)

void PointOfInterestArrow::UpdateArrow(const Vector2& position, ArrowDirection direction) {
    // In degrees, in the order of ArrowDirection: Up, Down, Left, Right. A changed enum needs a
    // changed table.
    constexpr float Turns[] = {0, 180, 90, -90};
    RectTransform& rect = GetRectTransform();
    if (rect.AnchoredPosition() != position) rect.SetAnchoredPosition(position);
    Quaternion turn = Euler(0, 0, Turns[static_cast<int>(direction)]);
    if (GetTransform().LocalRotation() != turn) GetTransform().SetLocalRotation(turn);
}

void PointOfInterestArrow::OnEnable() {
    // Moves the image within the turned parent, so it draws back from the tip whatever the
    // direction.
    auto move = [this](float away) { image->SetAnchoredPosition({0, -away}); };
    swinging =
        Tween::Value(this, 0, swing, 0.45f, move).Ease(Easing::InOutQuad).InRealTime().Loop(-1, true).Play();
}

}  // namespace keepfront
