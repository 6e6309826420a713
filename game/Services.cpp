#include "game/Services.h"

namespace keepfront {

ServicesInitializer::Table Services::InOrder() { return {}; }

}  // namespace keepfront
