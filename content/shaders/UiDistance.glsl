// A picture of distances. 0 lies on the edge, 0.5 as far inside as the picture knows. `first` holds how far the shape
// has grown, how soft its edge is, how wide its outline is (less than 0: none) and of which colour; `second` between
// which distances it is seen, and how strong and how fine the noise is that eats into them.
#include "UiParts.glsl"

#ifdef FRAGMENT
float Noise(vec2 at) { return fract(sin(dot(floor(at), vec2(12.9898, 78.233))) * 43758.5453); }

float SmoothNoise(vec2 at) {
    vec2 part = smoothstep(0.0, 1.0, fract(at));
    return mix(mix(Noise(at), Noise(at + vec2(1, 0)), part.x), mix(Noise(at + vec2(0, 1)), Noise(at + 1.0), part.x),
               part.y);
}

void main() {
    vec4 known = what == 2 ? texture(_Letters, place.xy) : texture(_Picture, place.xy);
    float inside = what == 2 ? InsideOf(known, 0.5) : known.a - 0.5;
    float soft = max(first.y, fwidth(inside) * 0.5);
    inside += first.x;
    float all = smoothstep(-soft, soft, inside + max(first.z, 0.0));
    vec3 light = first.z < 0.0 ? own.rgb : mix(Unpacked(first.w), own.rgb, smoothstep(-soft, soft, inside));
    float eaten = (SmoothNoise(place.xy * 256.0 * second.w) - 0.5) * second.z * 0.1, depth = inside + 0.5 + eaten;
    if (second.x > 0.0) all *= smoothstep(second.x - soft, second.x + soft, depth);
    if (second.y < 1.0) all *= 1.0 - smoothstep(second.y - soft, second.y + soft, depth);
    all *= own.a;
    color = Finished(vec4(light * all, all));
}
#endif
