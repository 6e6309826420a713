#pragma once

namespace keepfront {

// How much the picture may cost. One scale, from 0 for the weakest machine to 3. A window on a machine
// without a graphics chip begins at 0.
struct Quality {
    int samples = 4;        // for soft edges; 1 for none
    int shadowSize = 2048;  // pixels across the sun's map
    int shadowTaps = 12;    // more for softer shadows
    int wholeTile = 30;     // pixels that a tile must cover before small details are drawn
    bool movingShadows = true;
    bool glow = true;

    static constexpr int Highest = 3;
    static int Step();
    static void SetStep(int step);
    static const Quality& Now();
};

}  // namespace keepfront
