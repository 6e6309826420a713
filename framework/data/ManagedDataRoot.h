#pragma once

#include "engine/core/Asset.h"

namespace keepfront {

// Settings that designers write and of which there is one: the global settings, the currencies.
class ManagedDataRoot : public Asset {};

}  // namespace keepfront
