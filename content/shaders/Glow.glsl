// What is brighter than white, spread over ever smaller pictures.

#include "Full.glsl"
#include "Color.glsl"

#ifdef FRAGMENT
vec3 Four(vec2 step) {
    return 0.25 * (texture(source, uv - step).rgb + texture(source, uv + step).rgb +
                   texture(source, uv + vec2(step.x, -step.y)).rgb + texture(source, uv + vec2(-step.x, step.y)).rgb);
}

// The tone curve backwards.
vec3 Light(vec3 picture) {
    vec3 y = min(Linear(picture), 0.985);
    vec3 a = 2.2 - 2.1 * y, b = 0.10 - 0.95 * y;
    return (sqrt(b * b + 0.64 * a * y) - b) / (2.0 * a);
}

void main() {
    vec2 step = 1.0 / vec2(textureSize(source, 0));
#if PASS == 0
    color = vec4(clamp(Light(Four(step)) - 1.15, 0.0, 6.0), 1);
#else
    color = vec4(Four(step), 1);
#endif
}
#endif
