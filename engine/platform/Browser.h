#pragma once

#include <string>

namespace keepfront {

// Opens a page in the player's browser. Only http and https; false when nothing was opened.
bool OpenInBrowser(const std::string& address);

}  // namespace keepfront
