/*
 * Turns hover calls repeated in every frame into single in and out events, and answers a left
 * click only while hovered.
 */
#include "game/board/pointer/ClickableCollider.h"

#include "engine/scene/ComponentType.h"

namespace keepfront {

COMPONENT(ClickableCollider)

ClickableCollider& ClickableCollider::Meant(const Vector3& place) {
    ClickableCollider* other = findMeant ? findMeant(place) : nullptr;
    return other ? *other : *this;
}

void ClickableCollider::Hover() {
    // The flag changes before listeners run, so a nested call raises nothing twice.
    if (!std::exchange(isHover, true)) OnHoverIn();
}

void ClickableCollider::HoverOut() {
    if (std::exchange(isHover, false)) OnHoverOut();
}

void ClickableCollider::LeftClick() {
    if (isHover) OnLeftClick();
}

}  // namespace keepfront
