/*
 * Hands out the sun, which callers may also change.
 */
#include "engine/render/Renderer.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

Sun& Sun::Current() {
    static ProcessState<Sun> sun;
    return *sun;
}

}  // namespace keepfront
