// Draws a line round everything in the selection mask, in the colour of its kind.
#pragma blend alpha

#include "Full.glsl"

#ifdef FRAGMENT
uniform sampler2D _SelectionMaskTexture;
uniform vec4 _MaskParams;  // sensitivity, threshold, width in pixels
uniform vec4 _HoveredColor, _SelectedColor, _AdjacentEnableColor, _AdjacentDisableColor, _AdjacentIncludeColor;

int KindAt(vec2 place) { return int(texture(_SelectionMaskTexture, place).r * 5.0 + 0.5); }

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(_SelectionMaskTexture, 0));
    int here = KindAt(uv), kind = 0;
    float found = 0.0;
    for (int i = 0; i < 16; i++) {
        float turn = 0.3927 * float(i), reach = _MaskParams.z * (i % 2 == 0 ? 1.0 : 0.6);
        int there = KindAt(uv + vec2(cos(turn), sin(turn)) * reach * pixel);
        if (there == 0) continue;
        kind = there;
        found += 1.0;
    }
    vec4 line = kind == 1   ? _HoveredColor
                : kind == 2 ? _SelectedColor
                : kind == 3 ? _AdjacentEnableColor
                : kind == 4 ? _AdjacentDisableColor
                            : _AdjacentIncludeColor;
    float strength = here == 0 ? clamp(found * 0.25 * _MaskParams.x / max(_MaskParams.y, 0.01), 0.0, 1.0) : 0.0;
    color = vec4(line.rgb, line.a * strength);
}
#endif
