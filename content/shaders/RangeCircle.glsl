// A circle of light on the ground, with a faint glow inside: a decal.
#pragma blend screen

#include "Mesh.glsl"
#include "Color.glsl"

#ifdef VERTEX
out vec3 at;
out float up;

void main() {
    at = WorldPosition();
    up = WorldNormal().y;
    gl_Position = viewProjection * vec4(at, 1);
}
#else
in vec3 at;
in float up;
out vec4 color;
uniform mat4 toDecal;
uniform vec4 _Color;   // linear
uniform vec4 _Circle;  // its middle in x and z, and its radius

void main() {
    float inside = _Circle.z - distance(at.xz, _Circle.xy);
    float line = smoothstep(0.07, 0.035, abs(inside));
    float glow = step(0.0, inside) * smoothstep(0.8, 0.04, inside) * 0.12;
    color = vec4(Screen(_Color.rgb * (0.45 * max(line, glow))) * smoothstep(0.5, 0.9, up), 1);
}
#endif
