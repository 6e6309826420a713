#pragma once

#include "engine/scene/Template.h"

namespace keepfront {

// One live effect for each kind, made when the first one is seen. Everybody sends events to it.
class VisualEffectPool {
public:
    static void SendEvent(Template& effect, const Vector3& place, const Quaternion& turn, float size = 1);
};

}  // namespace keepfront
