// The tiles round a building in hand as faint lines on the land, and those under it in the colour of what they say to
// it. A decal.
#pragma blend alpha

#include "OnLand.glsl"

#ifndef VERTEX
uniform vec4 _Valid, _Invalid;
uniform int _TileCount;
uniform vec4 _Tiles[16];  // in x and z; the third says that it is in the way

void main() {
    vec2 tile = floor(at.xz + 0.5), away = 0.5 - abs(at.xz - tile);
    float edge = min(away.x, away.y);
    float reach = length((toDecal * vec4(at, 1)).xy);
    vec4 mark = vec4(1, 1, 1, 0.2 * smoothstep(0.035, 0.015, edge) * smoothstep(0.5, 0.2, reach));
    for (int i = 0; i < _TileCount; i++) {
        if (distance(_Tiles[i].xy, tile) > 0.1) continue;
        bool isInTheWay = _Tiles[i].z > 0.5;
        float frame = smoothstep(0.02, 0.03, edge) * smoothstep(0.1, 0.08, edge);
        mark = vec4(isInTheWay ? _Invalid.rgb : _Valid.rgb, max(frame * 0.9, isInTheWay ? 0.45 : 0.18));
    }
    color = vec4(mark.rgb, mark.a * smoothstep(0.5, 0.9, up));
}
#endif
