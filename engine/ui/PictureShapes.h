#pragma once

#include "engine/ui/Picture.h"

namespace keepfront {

// A picture on its way into a mesh. Parts of it are measured from (0, 0) at its lower left to (1, 1).
struct PictureFace {
    Rect place, picture;
    Color color;
    UiInk ink;
};

void AddPart(UiMesh& mesh, const PictureFace& face, const Rect& part);

// The border keeps its size; the rest stretches.
void AddSlices(UiMesh& mesh, const PictureFace& face, const Vector2& size, const Vector4& border);
void AddTiles(UiMesh& mesh, const PictureFace& face, const Vector2& size);

// What a hand has passed over that turns round a corner, the middle of a side or the middle of all.
struct HandSweep {
    FillMethod method;
    int origin;
    bool clockwise;
};
void AddSector(UiMesh& mesh, const PictureFace& face, const HandSweep& sweep, float amount);

}  // namespace keepfront
