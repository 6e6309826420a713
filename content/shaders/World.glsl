// Painted faces under one sun, drowned in fog away from the explored land. With _LAND for what stands on that land
// and never leaves it: there the fog only laps at the foot, once the land is revealed. With _CLEAR for what is above
// all fog. With _CHARACTER for what lives: a hit lights up one side of it, frost grows on its edges while it is
// slowed, and camouflage lets the ground shine through. With _INCONSTRUCTION for what is there only up to a height
// above its origin, where it shines. With _GROWS for plants, which sway.
#pragma keywords _GROWS _CLEAR _LAND _REVEALING _CHARACTER _INCONSTRUCTION

#include "Mesh.glsl"
#include "Light.glsl"
#ifndef _CLEAR
#include "Fog.glsl"
#endif

uniform float _Pool;  // how much of the lamp's light falls here
uniform vec3 _EmissionColor;  // in which the whole thing shines, whatever its paint
#ifdef _INCONSTRUCTION
uniform vec4 _Origin, _DissolveColor;
uniform float _Height;
#endif

#ifdef VERTEX
#ifdef _CHARACTER
in vec3 _Damage;  // points to where the last hit came from; fades to nothing
in float _Slow, _CamouflageWeight;
uniform vec4 _SlowColor;
uniform float _SlowFresnelPower;
flat out float thin;
#endif
out vec3 at, inSunMap, inSkyMap;
out float free;
// A face has one colour and looks one way, so that much of its light is the same all over it.
flat out vec3 sunlight, skylight, lamplight, rest;

void main() {
    at = WorldPosition();
#ifdef _GROWS
    vec2 wind = vec2(1.1, 0.8) * eye.w + vec2(place0.w + 0.6 * place2.w, place2.w) * 1.3;
    at.xz += vec2(sin(wind.x), 0.6 * sin(wind.y)) * (0.1 * position.y * position.y);
#endif
    vec3 up = WorldNormal(), base = Linear(paint.rgb) * tint.rgb, shine = base * Glow() * tint.a;
#ifdef _CHARACTER
    thin = _CamouflageWeight;
    float edge = pow(1.0 - abs(dot(up, normalize(eye.xyz - at))), _SlowFresnelPower);
    base = mix(base, _SlowColor.rgb, 0.12 * _Slow);
    shine += _SlowColor.rgb * (0.6 * edge * _Slow);
    float hit = length(_Damage);
    shine = mix(shine, vec3(3.2, 0.75, 0.08), hit * max(0.3 * hit + 0.7 * dot(up, _Damage), 0.1 * hit));
#endif
    free = open * (0.5 + 0.5 * up.y);  // what faces sideways sees the ground as much as the sky
    sunlight = base * SunColor * max(dot(up, sun.xyz), 0.0);
    skylight = base * (Sky(up.y) - Crease);
    lamplight = base * LampColor * _Pool;
    rest = base * (Crease + _EmissionColor) + shine;
    // A step off the face keeps it out of its own shadow.
    inSunMap = (toSunMap * vec4(at + up * (1.5 * sunMapScale.x * sunMapScale.y), 1)).xyz * 0.5 + 0.5;
    inSkyMap = InSkyMap(at, up);
    gl_Position = viewProjection * vec4(at, 1);
}
#else
in vec3 at, inSunMap, inSkyMap;
in float free;
flat in vec3 sunlight, skylight, lamplight, rest;
#ifdef _CHARACTER
flat in float thin;
#endif
out vec4 color;

void main() {
#ifdef _INCONSTRUCTION
    float missing = at.y - _Origin.y - 0.42 * _Height * abs(_Height);  // slowly at first
    if (missing > 0.0) discard;
#endif
    float lamp = smoothstep(LampReach, 0.0, length(at.xz));
    vec3 light = sunlight * SunReaches(inSunMap) + skylight * (free * SkyReaches(inSkyMap)) + lamplight * lamp + rest;
#ifdef _INCONSTRUCTION
    light += _DissolveColor.rgb * (_DissolveColor.a * smoothstep(-0.25, 0.0, missing));
#endif
#ifndef _CLEAR
#if defined(_LAND) && !defined(_REVEALING)
    light = mix(light, _FogNear, DeepFog(at.y));
#else
    light = mix(light, FogColor(at, eye.xyz), FogAmount(at));
#endif
#endif
    vec3 picture = Picture(light, gl_FragCoord.xy * screen.zw);
#if !defined(_CLEAR) && !defined(_LAND)
    picture = AtNight(picture, at);
#endif
    color = vec4(picture, 1);
#ifdef _CHARACTER
    color.a -= thin * (0.5 + 0.12 * sin(9.0 * at.y - 3.0 * eye.w));  // a shimmer wanders over it
#endif
}
#endif
