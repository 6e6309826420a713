/*
 * Looks at the entities' time once a frame; a time already reached ends the wait at once.
 */
#include "game/entities/WaveClock.h"

#include "game/entities/EntityManager.h"

namespace keepfront {

Routine WaitUntil(double gameTime) {
    while (EntityManager::Instance()->GameTime() < gameTime) co_await FrameEnd();
}

}  // namespace keepfront
