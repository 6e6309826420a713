#include "game/board/pointer/ClickableCollider.h"

#include "engine/core/Time.h"
#include "engine/scene/ComponentType.h"

namespace keepfront {

COMPONENT(ClickableCollider)

ClickableCollider& ClickableCollider::Meant(const Vector3& place) {
    ClickableCollider* other = findMeant ? findMeant(place) : nullptr;
    return other ? *other : *this;
}

void ClickableCollider::Hover() {
    if (Time::RealNow() - lastTimeStamp < HOVER_COOLDOWN) return;
    lastTimeStamp = Time::RealNow();
    if (!std::exchange(isHover, true)) OnHoverIn();
}

void ClickableCollider::HoverOut() {
    if (std::exchange(isHover, false)) OnHoverOut();
}

void ClickableCollider::LeftClick() {
    if (!isHover) return;
    lastTimeStamp = Time::RealNow();
    OnLeftClick();
}

void ClickableCollider::RightClick() {
    lastTimeStamp = Time::RealNow();
    OnRightClick();
}

}  // namespace keepfront
