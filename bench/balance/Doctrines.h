#pragma once

#include <string>
#include <vector>

namespace keepfront {

// What doctrines are worth, or one more tower: each board of Boards.h fights once with and once without each
// of them.
struct Doctrines {
    // Prints how much of their health the headquarters save, and of which boards' crates it would be. Some
    // may be named, also several in one: D2_05+D2_06. Else all are meant that help in a fight. False where
    // nobody knows a name.
    static bool Print(std::vector<std::string> ids);
};

}  // namespace keepfront
