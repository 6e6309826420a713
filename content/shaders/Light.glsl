// The one sun, the sky, the lamp of the headquarters. Colours are linear here; beside them as designers write them.

#include "Color.glsl"

const vec3 SunColor = vec3(1.000, 0.694, 0.392) * 1.34;    // FFD9A8
const vec3 SkyAbove = vec3(0.397, 0.533, 0.768) * 0.74;    // A9C1E3
const vec3 SkyAround = vec3(0.584, 0.479, 0.687) * 0.74;   // C9B8D8
const vec3 Crease = vec3(0.144, 0.050, 0.112) * 0.30;      // 6A3F5E
const vec3 LampColor = vec3(1.000, 0.479, 0.107);          // FFB85C
const float LampReach = 6.0;

vec3 Sky(float up) { return mix(SkyAround, SkyAbove, max(up, 0.0)); }

uniform highp sampler2DShadow sunMap;
uniform highp sampler2D sunDepth;
uniform sampler2D skyMap;

#ifdef FRAGMENT
// The next place on a disc, when they spread evenly from its middle: turned by the golden angle.
const mat2 Onward = mat2(-0.7374, 0.6755, -0.6755, -0.7374);

// Where a pixel begins on that disc. Each begins elsewhere, so that soft edges show a fine grain and no steps.
vec2 FirstWay() {
    float turn = 6.2832 * fract(52.983 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584))));
    return vec2(cos(turn), sin(turn));
}

// How much of the sun reaches a place. `inMap` runs from 0 to 1 in the sun's map. The farther off the thing that
// stands in the light, the softer the edge of its shadow.
float SunReaches(vec3 inMap) {
#if SHADOW_TAPS == 1
    return texture(sunMap, inMap);
#else
    float soft = 1.0;
    vec2 way = vec2(1, 0);
    int taps = SHADOW_TAPS;
#if SHADOW_TAPS > 4
    way = FirstWay();
    const int looks = SHADOW_TAPS / 2;
    float found = 0.0, distance = 0.0;
    for (int i = 0; i < looks; i++, way = Onward * way) {
        vec2 place = inMap.xy + way * sqrt((float(i) + 0.5) / float(looks)) * (0.14 / sunMapScale.y);
        float before = inMap.z - texture(sunDepth, place).r, stands = step(0.0, before);
        found += stands;
        distance += before * stands;
    }
    if (found == 0.0) taps = 0;  // nothing near stands in the light
    soft = distance / max(found, 1.0) * sunMapScale.z * 0.0227 / sunMapScale.y / sunMapScale.x;
#endif
    float reach = max(soft, 0.8) * sunMapScale.x, sum = 0.0;
    for (int i = 0; i < taps; i++, way = Onward * way) {
        sum += texture(sunMap, vec3(inMap.xy + way * (sqrt((float(i) + 0.5) / float(SHADOW_TAPS)) * reach), inMap.z));
    }
    return taps == 0 ? 1.0 : sum / float(SHADOW_TAPS);
#endif
}
#endif

// How much of the sky a place sees past what stands round it. Known for the ground; what rises from it takes the
// value of the ground before it, at half the strength, and what is above all ground is free. That strength is the last
// value of a place in the map.
vec3 InSkyMap(vec3 at, vec3 up) {
    float strength = (0.5 + 0.5 * max(up.y, 0.0)) * smoothstep(1.9, 1.3, at.y);
    return vec3((at.xz + up.xz * 0.15 - skyMapPlace.xy) * skyMapPlace.z, strength);
}

float SkyReaches(vec3 inMap) { return 1.0 + (texture(skyMap, inMap.xy).r - 1.0) * inMap.z; }
