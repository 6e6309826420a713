// The sign over a building that can be improved. The tint holds its cell: how many levels are bought, and what can be
// paid: 0 the next one, 1 nothing, 2 all that are left. 3 and 3: there is nothing left to buy.
#pragma queue 3210
#pragma blend alpha
#pragma depth off
#pragma cull none

#include "Mesh.glsl"

#ifdef VERTEX
out vec2 place;
flat out vec2 cell;

void main() {
    place = position.xy * 2.0;
    cell = tint.rg;
    gl_Position = viewProjection * vec4(WorldPosition(), 1);
}
#else
in vec2 place;
flat in vec2 cell;
out vec4 color;

const vec3 Off = vec3(0.14, 0.16, 0.26), Lamp = vec3(1.0, 0.75, 0.27), Foot = vec3(0.66, 0.37, 0.09),
           Bone = vec3(0.96, 0.925, 0.86), Ink = vec3(0.11, 0.12, 0.2), Mute = vec3(0.41, 0.44, 0.56);

float Octagon(vec2 p, float radius) {
    p = abs(p);
    return max(max(p.x, p.y) - radius, (p.x + p.y) * 0.7071 - radius * 1.08);
}

float Inside(float distance) { return clamp(0.5 - distance / fwidth(distance), 0.0, 1.0); }

// The lamp shines where money can go; all others are small and dark.
void main() {
    bool isFull = cell.x > 2.5, isAll = cell.y > 1.5 && !isFull, isPayable = cell.y < 0.5 || isAll;
    vec2 at = isPayable ? place : place * 1.7;
    vec3 face = isPayable ? Lamp : Off, edge = isAll ? vec3(1) : isPayable ? Foot : Mute;
    vec3 sign = isPayable ? Ink : isFull ? Bone : Mute;
    float outside = Octagon(at, 0.92);
    color = vec4(mix(edge, face, Inside(outside + 0.12)), Inside(outside) * 0.95);
    // One chevron for each level, from the bottom up; those to come are faint.
    for (int i = 0; i < 3; i++) {
        vec2 p = at - vec2(0, 0.42 * float(i) - 0.5);
        float chevron = max(abs(p.y + 0.5 * abs(p.x) - 0.12) - 0.1, abs(p.x) - 0.5);
        color.rgb = mix(color.rgb, sign, Inside(chevron) * (float(i) < cell.x ? 1.0 : 0.28));
    }
}
#endif
