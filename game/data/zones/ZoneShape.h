#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// How the roads of a zone run, seen from its sides. An L leaves by two adjacent sides.
ENUM(ZoneShape, NoPath, L, StraigthLine, T, X)

}  // namespace keepfront
