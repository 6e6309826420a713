// The tiles beside a building, as light on the ground, with the sign of the neighbours that count. A decal.
#pragma blend screen

#include "OnLand.glsl"

#ifndef VERTEX
uniform vec4 _TileColor;
uniform vec4 _Size;  // of the building, in tiles
uniform float _Opacity;
uniform sampler2D _SymbolTexture;
uniform vec4 _SymbolPlace;   // in the texture; empty for none
uniform int _SymbolIsShape;  // the texture holds distances to an edge

float Symbol(vec2 onTile) {
    vec2 place = (onTile - 0.5) / 0.62 + 0.5;
    if (_SymbolPlace.z == 0.0 || any(lessThan(place, vec2(0))) || any(greaterThan(place, vec2(1)))) return 0.0;
    vec4 known = texture(_SymbolTexture, _SymbolPlace.xy + place * _SymbolPlace.zw);
    if (_SymbolIsShape == 0) return dot(known.rgb, vec3(0.4));
    return smoothstep(0.4, 0.6, max(min(known.r, known.g), min(max(known.r, known.g), known.b)));
}

void main() {
    vec2 whole = _Size.xy + 2.0, place = ((toDecal * vec4(at, 1)).xy + 0.5) * whole;
    vec2 tile = floor(place), last = whole - 1.0, onTile = place - tile;
    bvec2 isFirst = equal(tile, vec2(0)), isLast = equal(tile, last);
    bool isOutside = any(lessThan(place, vec2(0))) || any(greaterThanEqual(place, whole));
    bool isAcross = isFirst.x || isLast.x, isAlong = isFirst.y || isLast.y;
    if (isOutside || isAcross == isAlong) discard;  // the building's own tiles, and the corners
    vec2 edge = 0.46 - abs(onTile - 0.5);
    float inside = min(edge.x, edge.y);
    float light = smoothstep(-0.01, 0.01, inside) * (0.09 + 0.4 * smoothstep(0.06, 0.03, inside)) + 0.5 * Symbol(onTile);
    color = vec4(Screen(_TileColor.rgb / 3.15 * (light * _Opacity)) * smoothstep(0.5, 0.9, up), 1);
}
#endif
