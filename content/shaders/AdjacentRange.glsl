// The tiles within a building's reach: a dark plate on each, with the sign of the neighbours that count in a frame of the
// rule's colour. A decal.
#pragma blend over

#include "OnLand.glsl"

#ifndef VERTEX
uniform vec4 _TileColor;
uniform sampler2D _ShapeTexture;  // where the building stands, a pixel a tile
uniform int _Reach;               // in tiles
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

// The rim is always free.
bool IsBuilt(ivec2 tile) {
    return texelFetch(_ShapeTexture, clamp(tile, ivec2(0), textureSize(_ShapeTexture, 0) - 1), 0).r > 0.5;
}

// The square round a tile has no corners.
bool IsReached(ivec2 tile) {
    for (int y = -_Reach; y <= _Reach; y++) {
        for (int x = -_Reach; x <= _Reach; x++) {
            if (abs(x) + abs(y) < 2 * _Reach && IsBuilt(tile + ivec2(x, y))) return true;
        }
    }
    return false;
}

void main() {
    ivec2 size = textureSize(_ShapeTexture, 0);
    vec2 place = (toDecal * vec4(at, 1)).xy * vec2(size + 2 * (_Reach - 1)) + 0.5 * vec2(size), onTile = fract(place);
    ivec2 tile = ivec2(floor(place));
    if (IsBuilt(tile) || !IsReached(tile)) discard;
    vec2 edge = 0.46 - abs(onTile - 0.5);
    float inside = min(edge.x, edge.y);
    color = vec4(0.12, 0.10, 0.26, 1) * 0.72;
    color = mix(color, vec4(_TileColor.rgb, 1), smoothstep(0.08, 0.06, inside));
    color = mix(color, vec4(0.89, 0.86, 0.78, 1), Symbol(onTile));
    color *= _Opacity * smoothstep(-0.01, 0.01, inside) * smoothstep(0.5, 0.9, up);
}
#endif
