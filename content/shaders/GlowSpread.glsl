// Adds a smaller picture of the glow to the next larger one.
#pragma blend add

#include "Full.glsl"

#ifdef FRAGMENT
void main() {
    vec2 step = 1.0 / vec2(textureSize(source, 0));
    vec3 sum = texture(source, uv).rgb * 4.0;
    for (int x = -1; x <= 1; x += 2) {
        sum += texture(source, uv + vec2(x, 0) * step).rgb * 2.0 + texture(source, uv + vec2(0, x) * step).rgb * 2.0;
        sum += texture(source, uv + vec2(x, x) * step).rgb + texture(source, uv + vec2(x, -x) * step).rgb;
    }
    color = vec4(sum * (0.7 / 16.0), 1);
}
#endif
