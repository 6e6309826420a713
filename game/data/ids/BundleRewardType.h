#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// What may lie on a reward card.
ENUM(BundleRewardType, Supply, Reconnaissance, Blueprint, Doctrine, Tech, NegativeSkill, HelpSkill)

}  // namespace keepfront
