#pragma once

#include "framework/util/AnyEnum.h"

#include <string>

namespace keepfront {

// Everybody who walks or flies comes from a pool of their kind, known by the character's id. An id that
// nobody has raises an error.
AnyEnum PoolOf(const std::string& characterId);

}  // namespace keepfront
