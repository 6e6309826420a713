/*
 * Packs three channels into the low, middle and high byte of one number and takes them apart
 * again.
 */
#include "ui/toolkit/effects/ColorExtensions.h"

namespace keepfront {

float ColorExtensions::PackRGBToFloat(const Color& color) {
    return PackVector3ToFloat({color.r, color.g, color.b});
}

float ColorExtensions::PackVector3ToFloat(const Vector3& value) {
    // (1, 0.5, 0) gives 255 + 127 * 256 = 32767. Channels must lie within 0 to 1, or they spill
    // into the next byte.
    return glm::dot(glm::floor(value * 255.0f), Vector3(1, 256, 65536));
}

Color ColorExtensions::UnpackToColorRGB(float packed) {
    float blue = std::floor(packed / 65536), rest = packed - blue * 65536, green = std::floor(rest / 256);
    return {std::floor(rest - green * 256) / 256, green / 256, blue / 256, 1};
}

}  // namespace keepfront
