#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace keepfront {

// Lets the player's pointer act on an object that has a collider.
class ClickableCollider : public Component {
public:
    static constexpr float HOVER_COOLDOWN = 0.05f;  // seconds without a new hover

    Event<> OnLeftClick, OnRightClick, OnHoverIn, OnHoverOut, OnDown;

    // Told by whoever follows the pointer.
    void Hover();  // in every frame
    void HoverOut();
    void LeftClick();
    void RightClick();
    void Down() { OnDown(); }

private:
    bool isHover = false;
    double lastTimeStamp = -1;
};

}  // namespace keepfront
