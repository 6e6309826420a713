// Brings the picture of the world to the screen's size. Where light and dark meet, it is smoothed along the edge, so
// that no steps are seen.
#include "Full.glsl"

#ifdef FRAGMENT
void main() {
    vec2 step = 0.5 / vec2(textureSize(source, 0));
    float a = texture(source, uv - step).g, b = texture(source, uv + vec2(step.x, -step.y)).g,
          c = texture(source, uv + vec2(-step.x, step.y)).g, d = texture(source, uv + step).g;
    vec2 along = vec2(c + d - a - b, a + c - b - d);  // across the slope of the light
    if (abs(along.x) + abs(along.y) < 0.06) {
        color = texture(source, uv);
    } else {
        along = clamp(along / (min(abs(along.x), abs(along.y)) + 0.03), -3.0, 3.0) * step * 0.5;
        color = 0.5 * (texture(source, uv + along) + texture(source, uv - along));
    }
}
#endif
