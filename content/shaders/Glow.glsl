// What is brighter than white, spread over ever smaller pictures.

#include "Full.glsl"
#include "Color.glsl"

#ifdef FRAGMENT
// The tone curve backwards.
vec3 Light(vec3 picture) {
    vec3 y = min(Linear(picture), 0.985);
    vec3 a = 2.2 - 2.1 * y, b = 0.10 - 0.95 * y;
    return (sqrt(b * b + 0.64 * a * y) - b) / (2.0 * a);
}

vec3 Bright(vec2 place) {
    vec3 picture = texture(source, place).rgb;
#if PASS == 0
    return clamp(Light(picture) - 1.15, 0.0, 6.0);
#else
    return picture;
#endif
}

void main() {
    vec2 step = 1.0 / vec2(textureSize(source, 0)), side = vec2(step.x, -step.y);
    color = vec4(0.25 * (Bright(uv - step) + Bright(uv + step) + Bright(uv - side) + Bright(uv + side)), 1);
}
#endif
