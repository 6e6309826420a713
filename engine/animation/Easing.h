#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// How a motion gathers and loses speed.
ENUM(Easing, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
     InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc,
     OutCirc, InOutCirc, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce,
     InOutBounce, Spring)

// The part of the way that is done after a part of the time, both from 0 to 1. Some go beyond their end for a
// while.
float Eased(Easing easing, float time);

}  // namespace keepfront
