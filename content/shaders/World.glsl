// Painted faces under one sun, drowned in fog away from the explored land.
#pragma keywords _CLEAR

#include "Mesh.glsl"
#include "Light.glsl"
#ifndef _CLEAR
#include "Fog.glsl"
#endif

uniform float _Pool;  // how much of the lamp's light falls here

#ifdef VERTEX
out vec3 at, inSunMap, base, sky, shine;
out float facing;

void main() {
    at = WorldPosition();
    vec3 up = WorldNormal();
    base = Linear(paint.rgb) * tint.rgb;
    sky = mix(Crease, Sky(up.y), open);
    shine = base * Glow() * tint.a;
    facing = max(dot(up, sun.xyz), 0.0);
    inSunMap = (toSunMap * vec4(at + up * 0.02, 1)).xyz * 0.5 + 0.5;
    gl_Position = viewProjection * vec4(at, 1);
}
#else
in vec3 at, inSunMap, base, sky, shine;
in float facing;
out vec4 color;

void main() {
    float lamp = _Pool * smoothstep(LampReach, 0.0, length(at.xz));
    vec3 light = base * (SunColor * (facing * SunReaches(inSunMap)) + sky + LampColor * lamp) + shine;
#ifndef _CLEAR
    light = mix(light, FogColor(at, eye.xyz), FogAmount(at));
#endif
    color = vec4(Picture(light, gl_FragCoord.xy * screen.zw), 1);
}
#endif
