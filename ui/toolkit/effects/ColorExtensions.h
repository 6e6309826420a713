#pragma once

#include "engine/core/Math.h"

namespace keepfront {

// Three bytes of a colour in one float, for shader parameters that travel in the corners of a mesh.
struct ColorExtensions {
    static float PackRGBToFloat(const Color& color);
    static float PackVector3ToFloat(const Vector3& value);
    static Color UnpackToColorRGB(float packed);  // full red gives 255/256
};

}  // namespace keepfront
