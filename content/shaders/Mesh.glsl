// The corners of a mesh and their place in the world.

#include "View.glsl"

#ifdef VERTEX
in vec3 position;
in vec3 normal;
in vec4 paint;  // sRGB, and how strongly it shines by itself
in float open;  // 1 under the open sky, 0 in the deepest crease
in vec4 place0, place1, place2;
in vec4 tint;
in float marks;  // the renderer's rendering layers

vec3 WorldPosition() {
    vec4 p = vec4(position, 1);
    return vec3(dot(place0, p), dot(place1, p), dot(place2, p));
}

vec3 WorldNormal() { return normalize(vec3(dot(place0.xyz, normal), dot(place1.xyz, normal), dot(place2.xyz, normal))); }

float Glow() { return paint.a * (255.0 / 32.0); }
#endif
