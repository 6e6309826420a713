#pragma once

#include "game/flow/FtueManager.h"

namespace keepfront {

// All lessons, by the round in which they are given.
std::shared_ptr<IFtueContext> MakeLesson(int32_t roundIndex);

}  // namespace keepfront
