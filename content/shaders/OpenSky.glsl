// How much sky the ground sees. Pass 0 turns depths seen from above into heights, pass 1 compares each place with the
// mean height of ever wider surroundings.

#include "Full.glsl"

#ifdef FRAGMENT
uniform float _Depth, _Bottom, _Width;  // of the map in the world

void main() {
#if PASS == 0
    color = vec4(_Bottom + (1.0 - texture(source, uv).r) * _Depth);
#else
    float height = texture(source, uv).r, open = 1.0;
    for (float reach = 0.15; reach < 0.7; reach *= 2.0) {
        float pixels = 2.0 * reach / _Width * float(textureSize(source, 0).x);
        float above = textureLod(source, uv, log2(pixels)).r - height;
        open *= 1.0 - 0.3 * clamp(above / reach, 0.0, 1.0);
    }
    color = vec4(open);
#endif
}
#endif
