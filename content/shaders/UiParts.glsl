// What all shaders of the interface share: its corners, the masks that cut it off, and its three textures. Colours are
// those of the screen, and leave a shader times their alpha: see Finished.
#pragma queue 4000
#pragma blend over
#pragma depth off
#pragma cull none

#include "View.glsl"

#ifdef VERTEX
in vec2 corner;
in vec4 ink, uv0, uv1, uv2, uv3;
in vec2 kind;  // what is drawn, and how far the mask's corners are cut
in vec4 mask;  // its middle and half its size
out vec4 own, place;
flat out vec4 first, second, third;
flat out int what;
out vec2 inMask;
flat out vec3 maskSize;

void main() {
    own = ink;
    place = uv0;
    first = uv1;
    second = uv2;
    third = uv3;
    what = int(kind.x + 0.5);
    inMask = corner - mask.xy;
    maskSize = vec3(mask.zw, kind.y);
    gl_Position = vec4((viewProjection * vec4(corner, 0, 1)).xy, 0, 1);
}
#else
in vec4 own, place;
flat in vec4 first, second, third;
flat in int what;
in vec2 inMask;
flat in vec3 maskSize;
out vec4 color;

uniform sampler2D _Letters, _Pictures, _Picture;

// Three bytes that came in one float.
vec3 Unpacked(float all) {
    vec3 bytes = floor(vec3(all, all / 256.0, all / 65536.0));
    return (bytes - 256.0 * vec3(bytes.yz, 0)) / 255.0;
}

// How far outside of an octagon a place lies, from its middle.
float OutsideOctagon(vec2 place, vec2 halfSize, float cut) {
    vec2 off = abs(place) - halfSize;
    return max(max(off.x, off.y), (off.x + off.y + cut) * 0.70711);
}

// How much of a pixel lies inside, `distance` before the edge.
float Covered(float distance, float pixel) { return clamp(distance / pixel + 0.5, 0.0, 1.0); }

// Where the edge lies in a picture of distances: more than 0 inside, in pixels of the screen.
float InsideOf(vec4 known, float reach) {
    float middle = max(min(known.r, known.g), min(max(known.r, known.g), known.b));
    // Far from all edges the channels may meet by chance.
    return (clamp(middle, known.a - 0.13, known.a + 0.13) - 0.5) * 2.0 * reach;
}

// Hue, saturation and brightness as changes; colours that are brightened may lean toward another one.
vec3 Toned(vec3 light, vec4 tone) {
    if (tone.xyz == vec3(0)) return light;
    float turn = tone.x * 6.28319, grey = dot(light, vec3(0.299, 0.587, 0.114));
    vec3 axis = vec3(0.57735);
    light = light * cos(turn) + cross(axis, light) * sin(turn) + axis * dot(axis, light) * (1.0 - cos(turn));
    light = mix(vec3(grey), light, 1.0 + tone.y);
    return max(light * (1.0 + tone.z) + Unpacked(tone.w) * abs(tone.z), 0.0);
}

vec4 Finished(vec4 picture) {
    float pixel = fwidth(inMask.x);
    if (maskSize.x > 0.0) picture *= Covered(-OutsideOctagon(inMask, maskSize.xy, maskSize.z), pixel);
    return vec4(Toned(picture.rgb, third), picture.a);
}
#endif
