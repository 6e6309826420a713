#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Math.h"

namespace keepfront {

// How the sea of fog looks beside its two colours, as designers set it. What has a range changes from its
// first value to its last one between these distances from the coast, in tiles.
struct FogLook {
    float saturationMinValue = 1, saturationMaxValue = 1, saturationMinRange = 0, saturationMaxRange = 8.5f;
    float brightnessMinValue = 1, brightnessMaxValue = 1, brightnessMinRange = 0, brightnessMaxRange = 8.5f;
    float margin = 0.25f;      // of land before the coast that stays clear
    float radius = 0.5f;       // of the coast's round corners
    float smoothness = 3.95f;  // tiles from the first fog to the thickest
    float noiseTiling = 1;     // how close together lighter and darker places lie
    float noiseStrength = 0.07f;
    float stripesTiling = 0.8f;  // depth lines a tile
    float stripedRotation = 0;   // degrees, of the way on which the light drifts
    FIELDS(saturationMinValue, saturationMaxValue, saturationMinRange, saturationMaxRange, brightnessMinValue,
           brightnessMaxValue, brightnessMinRange, brightnessMaxRange, margin, radius, smoothness,
           noiseTiling, noiseStrength, stripesTiling, stripedRotation)

    // Tells it to every shader.
    void Show(const Color& top, const Color& bottom) const;
};

}  // namespace keepfront
