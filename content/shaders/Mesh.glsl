// The corners of a mesh and their place in the world. With _ANIMATED a map tells where they are in each frame of a
// movement. Those that don't move are not in it.
#pragma keywords _ANIMATED

#include "View.glsl"

#ifdef VERTEX
in vec3 position;
in vec3 normal;
in vec4 paint;  // sRGB, and how strongly it shines by itself
in float open;  // 1 under the open sky, 0 in the deepest crease
in vec4 place0, place1, place2;
in vec4 tint;
in float marks;  // the renderer's rendering layers

#ifdef _ANIMATED
uniform highp sampler2D _AnimationMap;
uniform vec3 _AnimationStart;  // of the positions and of the normals in the map; and how many corners move: the first ones
in float _AnimationFrame;      // below 0 at rest

vec3 InFrame(float start, vec3 atRest) {
    if (_AnimationFrame < 0.0 || gl_VertexID >= int(_AnimationStart.z)) return atRest;
    int at = int(start + _AnimationFrame * _AnimationStart.z) + gl_VertexID;
    return texelFetch(_AnimationMap, ivec2(at & 1023, at >> 10), 0).xyz;
}
vec3 Corner() { return InFrame(_AnimationStart.x, position); }
vec3 Facing() { return InFrame(_AnimationStart.y, normal); }
#else
vec3 Corner() { return position; }
vec3 Facing() { return normal; }
#endif

vec3 WorldPosition() {
    vec4 p = vec4(Corner(), 1);
    return vec3(dot(place0, p), dot(place1, p), dot(place2, p));
}

vec3 WorldNormal() {
    vec3 n = Facing();
    return normalize(vec3(dot(place0.xyz, n), dot(place1.xyz, n), dot(place2.xyz, n)));
}

float Glow() { return paint.a * (255.0 / 32.0); }
#endif
