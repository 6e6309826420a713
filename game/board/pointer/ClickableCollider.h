#pragma once

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

#include <functional>

namespace keepfront {

// Lets the player's pointer act on an object that has a collider.
class ClickableCollider : public Component {
public:
    Event<> OnLeftClick, OnRightClick, OnHoverIn, OnHoverOut, OnDown;

    // A building and its ground are one to the player. Answers who is meant where the pointer meets it:
    // itself, if `findMeant` knows nobody else.
    std::function<ClickableCollider*(const Vector3& place)> findMeant;
    ClickableCollider& Meant(const Vector3& place);

    // Told by whoever follows the pointer.
    void Hover();  // in every frame
    void HoverOut();
    void LeftClick();
    void RightClick() { OnRightClick(); }
    void Down() { OnDown(); }

private:
    bool isHover = false;
};

}  // namespace keepfront
