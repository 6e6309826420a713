// Distance from every place to the explored land. Pass 0 measures, 1 and 2 round the corners of the second channel.

#include "Full.glsl"

#ifdef FRAGMENT
uniform vec4 _ZonePositions[128];  // the middle of each zone; w grows to 1 while it is revealed
uniform int _ZonePositionsCount;
uniform vec3 _CoastArea;  // the middle of what is measured, and how wide it is
uniform vec4 _FogOfWarShape;  // with the radius of the corners

float Distance(vec2 place) {
    float nearest = 100.0;
    for (int i = 0; i < min(_ZonePositionsCount, 128); i++) {
        vec4 zone = _ZonePositions[i];
        vec2 out2 = abs(place - zone.xz) - 2.5 * zone.w;
        nearest = min(nearest, length(max(out2, 0.0)) + min(max(out2.x, out2.y), 0.0) + 3.0 * (1.0 - zone.w));
    }
    return nearest;
}

void main() {
#if PASS == 0
    color = vec4(Distance((uv - 0.5) * _CoastArea.z + _CoastArea.xy));
#else
    float pixel = 1.0 / float(textureSize(source, 0).x), reach = _FogOfWarShape.y / _CoastArea.z / pixel;
    vec2 step = PASS == 1 ? vec2(pixel, 0) : vec2(0, pixel);
    float sum = 0.0, weight = 0.0;
    for (float i = -9.0; i <= 9.0; i++) {
        float w = exp(-0.5 * i * i / (reach * reach));
        sum += texture(source, uv + step * i).g * w;
        weight += w;
    }
    color = vec4(texture(source, uv).r, sum / weight, 0, 1);
#endif
}
#endif
