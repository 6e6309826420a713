// The one sun, the sky, the lamp of the headquarters. Colours are linear here; beside them as designers write them.

#include "Color.glsl"

const vec3 SunColor = vec3(1.000, 0.694, 0.392) * 1.34;    // FFD9A8
const vec3 SkyAbove = vec3(0.397, 0.533, 0.768) * 0.74;    // A9C1E3
const vec3 SkyAround = vec3(0.584, 0.479, 0.687) * 0.74;   // C9B8D8
const vec3 SkyBelow = vec3(0.115, 0.381, 0.352) * 0.74;    // 5FA6A0
const vec3 Crease = vec3(0.144, 0.050, 0.112) * 0.30;      // 6A3F5E
const vec3 LampColor = vec3(1.000, 0.479, 0.107);          // FFB85C
const float LampReach = 6.0;

vec3 Sky(float up) { return mix(SkyAround, up > 0.0 ? SkyAbove : SkyBelow, up * up); }

uniform highp sampler2DShadow sunMap;
uniform highp sampler2D sunDepth;

// How much of the sun reaches a place. `inMap` runs from 0 to 1 in the sun's map.
float SunReaches(vec3 inMap) {
    return texture(sunMap, inMap);
}
