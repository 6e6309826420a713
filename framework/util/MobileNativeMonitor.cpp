/*
 * Registers the component's type, which Instance() needs to make the monitor itself.
 */
#include "framework/util/MobileNativeMonitor.h"

namespace keepfront {

COMPONENT(MobileNativeMonitor)

}  // namespace keepfront
