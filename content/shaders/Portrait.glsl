// A model alone, as it is photographed for the interface: one light from the upper left, a cool one from behind, and a
// sky that reaches everywhere. There is no tone curve, so that colours are those of the palette.
#include "Mesh.glsl"
#include "Light.glsl"

uniform vec4 _Strength;  // of the light, of the one behind, of the sky
uniform vec4 _Behind;    // the colour of the light behind

#ifdef VERTEX
out vec3 inSunMap;
flat out vec3 sunlight, rest;

void main() {
    const vec3 Front = vec3(1.0, 0.807, 0.584), Around = vec3(0.485, 0.565, 0.791), ToBehind = vec3(0.745, 0.314, 0.588);
    vec3 at = WorldPosition(), up = WorldNormal(), base = Linear(paint.rgb);
    sunlight = base * Front * (_Strength.x * max(dot(up, sun.xyz), 0.0));
    rest = base * (Linear(_Behind.rgb) * (_Strength.y * max(dot(up, ToBehind), 0.0)) + Around * (_Strength.z * open) + Glow());
    inSunMap = (toSunMap * vec4(at + up * (1.5 * sunMapScale.x * sunMapScale.y), 1)).xyz * 0.5 + 0.5;
    gl_Position = viewProjection * vec4(at, 1);
}
#else
in vec3 inSunMap;
flat in vec3 sunlight, rest;
out vec4 color;

void main() { color = vec4(Screen(min(sunlight * SunReaches(inSunMap) + rest, 1.0)), 1); }
#endif
