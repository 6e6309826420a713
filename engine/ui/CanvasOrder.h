#pragma once

#include <cstdint>
#include <vector>

namespace keepfront {

class Canvas;
class Graphic;
class RectMask;

// A graphic as the interface is drawn: on which canvas, and the nearest mask that cuts it off.
struct OrderedGraphic {
    Graphic* graphic;
    Canvas* canvas;
    const RectMask* mask;
};

// All graphics on active objects, the hindmost first; those that are switched off as well: ask IsWorking().
// The list is made anew only when something has come, gone or moved in the tree, and has a new version then.
class CanvasOrder {
public:
    static const std::vector<OrderedGraphic>& Get();
    static uint32_t Version();
    static void MarkChanged();
};

}  // namespace keepfront
