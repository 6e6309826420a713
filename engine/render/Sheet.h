#pragma once

#include "engine/render/MeshData.h"

namespace keepfront {

// Flat pictures and letters are meshes like all others, for the shader "Sheet": the normal of a corner holds
// its place in the texture, and its glow how opaque it is. Pictures begin with their top row: {0, 1, 1, -1}
// shows a whole one upright.
void AddQuad(MeshData& sheet, const Rect& place, const Rect& picture, const Color& color);

}  // namespace keepfront
