/*
 * Hands an address to SDL once its lower-case beginning shows http or https.
 */
#include "engine/platform/Browser.h"

#include <SDL.h>

namespace keepfront {

bool OpenInBrowser(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) return false;
    return SDL_OpenURL(address.c_str()) == 0;
}

}  // namespace keepfront
