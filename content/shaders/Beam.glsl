// A fan of light that turns its broad side to the eye. Its mesh says how far along the beam a corner lies (z, to both
// sides of the lamp) and on which edge (x).
#pragma queue 3100
#pragma blend add
#pragma depth read
#pragma cull none

#include "Mesh.glsl"

uniform vec4 _Color;
uniform vec4 _Shape;  // its length, and half its width at the lamp and at the end

#ifdef VERTEX
out vec2 within;  // along the beam from 0 to 1, and across it from -1 to 1
out float lit;

void main() {
    vec3 lamp = vec3(place0.w, place1.w, place2.w), way = vec3(place0.z, place1.z, place2.z) * sign(position.z);
    float along = abs(position.z);
    vec3 middle = lamp + way * (along * _Shape.x);
    vec3 side = normalize(cross(way, eye.xyz - lamp));
    within = vec2(along, position.x);
    lit = tint.a;
    gl_Position = viewProjection * vec4(middle + side * (position.x * mix(_Shape.y, _Shape.z, along)), 1);
}
#else
in vec2 within;
in float lit;
out vec4 color;

void main() {
    float edge = 1.0 - within.y * within.y;
    float fade = 1.0 - within.x;
    color = vec4(_Color.rgb * (lit * _Color.a * edge * edge * fade * fade), 0);
}
#endif
