/*
 * Each draw refreshes the fog colours for all shaders, but the costly measuring in three passes
 * runs only when the zone positions differ from those seen last.
 */
#include "presentation/world/Coast.h"

namespace keepfront {

void Coast::Draw(Painter& painter) {
    // A power of 2.2 roughly turns display colours into linear ones.
    auto linear = [](PropertyId id) { return glm::pow(Globals().GetVector(id), Vector4(2.2f)); };
    Globals().SetVector("_FogNear", linear("_FogOfWarColorTop"));
    Globals().SetVector("_FogFar", linear("_FogOfWarColorBottom"));
    const std::vector<Vector4>& zones = Globals().GetVectors("_ZonePositions");
    if (zones == seen) return;
    seen = zones;
    Globals().SetFloat("_CoastSpan", Span);
    RenderTexture& between = painter.Temporary("_CoastBetween", Size, Size, PixelFormat::RgbaHalf);
    painter.Blit(between, measured, &material, 0);
    painter.Blit(measured, between, &material, 1);
    painter.Blit(between, measured, &material, 2);
    // The texture belongs to this pass, so it remains valid through the frames that return early.
    Globals().SetTexture("_Coast", &measured);
}

}  // namespace keepfront
