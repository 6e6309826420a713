#include "engine/platform/X11Keys.h"

// Last of its folder, since files are compiled together: this one defines `None`, `Bool` and more.
#include <SDL_syswm.h>

namespace keepfront {

bool TakesKeys([[maybe_unused]] const SDL_SysWMEvent& event) {
#ifdef SDL_VIDEO_DRIVER_X11
    return event.msg->subsystem == SDL_SYSWM_X11 && event.msg->msg.x11.event.type == FocusOut;
#else
    return false;
#endif
}

}  // namespace keepfront
