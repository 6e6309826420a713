#pragma once

namespace keepfront {

class Selectable;

// How far the player's keys reach. What spans the screen from side to side is a window that waits for an
// answer: nothing behind it hears a key. A panel that covers only a part of the screen is no hindrance.
struct KeyReach {
    static bool Has(const Selectable& control);  // that could be pressed by hand as well
    static bool HasBoard();
};

}  // namespace keepfront
