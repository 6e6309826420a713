/*
 * Holds the COMPONENT line for a class whose handlers pass each trigger contact on to the matching
 * event.
 */
#include "framework/util/CollisionHandler.h"

namespace keepfront {

COMPONENT(CollisionHandler)

}  // namespace keepfront
