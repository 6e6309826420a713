/*
 * Defines an event enum whose only value is SaveData.
 */
#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

ENUM(UnlockableServiceEvents, SaveData)

}  // namespace keepfront
