#pragma once

#include "engine/scene/Template.h"

namespace keepfront {

// One live effect for each kind, made when the first one is seen. Everybody sends events to it.
class VisualEffectPool {
public:
    // Whether effects show all their pieces, as the player or else his machine wants it.
    static bool IsVFXEnabled();
    static bool VFXWasEnabledOnBoot();  // the machine bears it: the player has the choice

    static void SendEvent(Template& effect, const Vector3& place, const Quaternion& turn, float size = 1);
    // Some of its pieces may fly from one place to the other.
    static void SendEvent(Template& effect, const Vector3& place, const Vector3& destination);
};

}  // namespace keepfront
