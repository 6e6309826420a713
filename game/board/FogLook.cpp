/*
 * Hands the look of the fog to the global shader properties. The numbers travel packed in vectors,
 * so their order here must be the one in which the shaders unpack them.
 */
#include "game/board/FogLook.h"

#include "engine/render/Properties.h"

namespace keepfront {

void FogLook::Show(const Color& top, const Color& bottom) const {
    Properties& all = Globals();
    all.SetColor("_FogOfWarColorTop", top);
    all.SetColor("_FogOfWarColorBottom", bottom);
    all.SetVector("_FogOfWarSaturation",
                  {saturationMinValue, saturationMaxValue, saturationMinRange, saturationMaxRange});
    all.SetVector("_FogOfWarBrightness",
                  {brightnessMinValue, brightnessMaxValue, brightnessMinRange, brightnessMaxRange});
    // Only three numbers are needed, so a zero fills the fourth place.
    all.SetVector("_FogOfWarShape", {margin, radius, smoothness, 0});
    all.SetVector("_FogOfWarDetail", {noiseTiling, noiseStrength, stripesTiling, stripedRotation});
}

}  // namespace keepfront
