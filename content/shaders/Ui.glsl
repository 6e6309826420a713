// Everything that the interface shows, so that it is drawn in few calls: see UiInk.
#include "UiParts.glsl"

#ifdef FRAGMENT
void Lay(inout vec4 under, vec3 ink, float alpha) { under = vec4(ink * alpha, alpha) + under * (1.0 - alpha); }

// The share of a bell curve's area below x.
float Bell(float x) { return 1.0 / (1.0 + exp(-1.702 * x)); }

// An octagon with all that belongs to it. `place` holds the way from its middle and half its size, `first` the colours
// of its face above and below, its edge and its foot; `second` the ring, and the numbers that Plate.cpp packs.
vec4 PlateAt(float pixel) {
    vec2 p = place.xy, halfSize = place.zw;
    float shape = second.y, widths = second.z, states = second.w;
    float cut = mod(shape, 2048.0) / 8.0, corners = mod(floor(shape / 2048.0), 16.0), shadow = floor(shape / 32768.0);
    float edge = mod(widths, 256.0) / 16.0, foot = floor(widths / 256.0) / 8.0;
    float sunk = mod(states, 256.0) / 255.0 * min(foot, 6.67), opacityAbove = mod(floor(states / 256.0), 256.0) / 255.0;
    float corner = p.y > 0.0 ? (p.x < 0.0 ? 0.0 : 1.0) : (p.x > 0.0 ? 2.0 : 3.0);
    if (mod(floor(corners / exp2(corner)), 2.0) == 0.0) cut = 0.0;

    vec4 all = vec4(0);
    // The whole, and the face on its foot.
    float outside = OutsideOctagon(p + vec2(0, sunk * 0.5), halfSize - vec2(0, sunk * 0.5), cut);
    vec2 faceSize = halfSize - vec2(0, foot * 0.5);
    vec2 onFace = p - vec2(0, foot * 0.5 - sunk);
    float outsideFace = OutsideOctagon(onFace, faceSize, cut), down = 0.5 - onFace.y / (2.0 * faceSize.y);
    if (shadow > 0.0 && outside > -3.0) {
        const float Soft = 9.33, Below = 8.0;
        vec2 far = halfSize - abs(p + vec2(0, Below));
        vec2 soft = vec2(Bell(far.x / Soft), Bell(far.y / Soft));
        float diagonal = (far.x + far.y - cut) * 0.70711;
        Lay(all, vec3(0.043, 0.055, 0.125), 0.42 * soft.x * soft.y * min(1.0, 1.15 * Bell(diagonal / Soft)));
    }
    if (foot > 0.0) Lay(all, Unpacked(first.w), Covered(-outside, pixel));
    float way = clamp(down, 0.0, 1.0), opacity = mix(opacityAbove, floor(states / 65536.0) / 255.0, way);
    Lay(all, mix(Unpacked(first.x), Unpacked(first.y), way), opacity * Covered(-outsideFace, pixel));
    if (edge > 0.0) {
        float bright = down < 0.55 ? mix(1.0, 0.42, down / 0.55) : mix(0.42, 0.25, (down - 0.55) / 0.45);
        float line = Covered(-outsideFace, pixel) - Covered(-outsideFace - edge, pixel);
        Lay(all, Unpacked(first.z), clamp(bright, 0.0, 1.0) * line);
    }
    if (second.x >= 0.0) {
        float line = Covered(outside - 3.33, pixel) - Covered(outside - 10.0, pixel);
        Lay(all, Unpacked(second.x), line);
    }
    return all;
}

// `first` holds the two colours.
vec4 MedalAt(float pixel) {
    vec2 p = place.xy, halfSize = place.zw;
    float cut = 0.588 * min(halfSize.x, halfSize.y), outside = OutsideOctagon(p, halfSize, cut);
    float line = 0.05 * halfSize.x, inner = Covered(-outside - line, pixel) - Covered(-outside - 2.0 * line, pixel);
    vec2 part = vec2(p.x, -p.y) / halfSize * 0.25 + 0.25;
    vec3 light = mix(Unpacked(first.x), Unpacked(first.y), part.x + part.y);
    return vec4(mix(light, vec3(1), 0.5 * inner), 1) * Covered(-outside, pixel);
}

// `first` holds their middle, their number, and how far the corners of the element are cut.
vec4 DepthLinesAt(float pixel) {
    float width = 2.0 * place.z, all = 0.0;
    for (float i = 0.0; i < first.z; i++) {
        float reach = (0.2 + 0.17 * i) * width, outside = OutsideOctagon(place.xy, vec2(1, 0.62) * reach, 0.42 * reach);
        float line = Covered(2.13 - 0.23 * i - abs(outside), pixel);
        all = max(all, (1.0 - i / (first.z + 1.0)) * line);
    }
    vec2 fromMiddle = place.xy + (first.xy - 0.5) * 2.0 * place.zw;
    return vec4(all * Covered(-OutsideOctagon(fromMiddle, place.zw - 4.0, first.w), pixel));
}

void main() {
    vec2 pixel = fwidth(place.xy);
    vec4 picture = vec4(1);
    if (what == 1) {
        picture = texture(_Pictures, place.xy);
    } else if (what == 2) {
        vec2 size = vec2(textureSize(_Letters, 0));
        float grain = 2.0 / dot(pixel, size);  // pixels of the screen for one of the picture
        picture = vec4(clamp(InsideOf(texture(_Letters, place.xy), 4.0) * grain + 0.5, 0.0, 1.0));
    } else if (what == 3) {
        picture = PlateAt(pixel.x);
    } else if (what == 4) {
        picture = texture(_Picture, place.xy);
        picture.rgb *= picture.a;
    } else if (what == 5) {
        picture = texture(_Picture, place.xy);
        picture.rgb *= picture.a;
        picture *= clamp(min(place.y, 1.0 - place.y) / max(pixel.y, 1e-4) + 0.5, 0.0, 1.0);
    } else if (what == 6) {
        picture = MedalAt(pixel.x);
    } else if (what == 7) {
        picture = DepthLinesAt(pixel.x);
    }
    color = Finished(picture * vec4(own.rgb * own.a, own.a));
}
#endif
