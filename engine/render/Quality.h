#pragma once

namespace keepfront {

// How much the picture may cost. One scale, from 0 for the weakest machine to 3. A window on a machine
// without a graphics chip begins at 0.
struct Quality {
    int samples;     // for soft edges; 1 for none
    int shadowSize;  // pixels across the sun's map
    int shadowTaps;  // more for softer shadows
    bool movingShadows;
    bool glow;

    static constexpr int Highest = 3;
    static int Step();
    static void SetStep(int step);
    static const Quality& Now();
};

}  // namespace keepfront
