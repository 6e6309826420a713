#pragma once

namespace keepfront {

// Lays what the canvases show before their cameras. Only what has changed since the last frame is made anew.
class CanvasPainter {
public:
    static void Update();  // by the frame, before the cameras draw

    // What was made anew by the last update: elements that filled their mesh, and whether all were laid anew.
    struct Work {
        int filled = 0, placed = 0;
        bool laidAll = false;
    };
    static const Work& LastWork();
};

}  // namespace keepfront
