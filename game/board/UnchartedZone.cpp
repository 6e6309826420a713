#include "game/board/UnchartedZone.h"

namespace keepfront {

COMPONENT(UnchartedZone)

}  // namespace keepfront
