// How far somebody reaches: a light line between dark rims, so that it is seen on any land, and the road within it
// painted. Paler where only height helps, and what is too near lies in the shade. A decal.
#pragma blend over

#include "OnLand.glsl"

#ifndef VERTEX
uniform vec4 _Color;       // of the paint
uniform vec4 _Circle;      // the tile in its middle, how far it reaches from there, and how far it must reach
uniform float _LowGround;  // how far it would reach without its height; 0 where that is the same
uniform float _Arc;        // in degrees, to both sides of the decal's upper edge; 0 for all round
uniform int _TileCount;    // above 0 for tiles in place of the circle
uniform vec4 _Tiles[64];

const vec3 Light = vec3(0.89, 0.86, 0.78), Dark = vec3(0.12, 0.10, 0.26);
const float RoadTop = 0.3;

bool IsInArc(vec2 tile, float away) {
    if (_Arc <= 0.0 || _Arc > 359.0 || away < 0.5) return true;
    vec2 way = (toDecal * vec4(tile.x, at.y, tile.y, 1)).xy;
    return abs(atan(way.x, way.y)) <= radians(_Arc * 0.5 + 0.5);
}

// A tile is reached when its middle is.
bool IsReached(vec2 tile) {
    float away = distance(tile, _Circle.xy);
    return away < _Circle.z + 0.001 && away > _Circle.w - 0.001 && IsInArc(tile, away);
}

// A bit for each of the nine tiles round this one, and for itself.
int ReachedRound(vec2 tile) {
    int reached = 0;
    for (int i = 0; i < _TileCount; i++) {
        vec2 off = _Tiles[i].xy - tile;
        if (max(abs(off.x), abs(off.y)) < 1.5) reached |= 1 << int(off.x + 3.0 * off.y + 4.5);
    }
    if (_TileCount > 0) return reached;
    for (int i = 0; i < 9; i++) {
        if (IsReached(tile + vec2(i % 3 - 1, i / 3 - 1))) reached |= 1 << i;
    }
    return reached;
}

// In tiles from what is out of reach.
float Inside(vec2 off, int reached) {
    float inside = 1.0;
    for (int i = 0; i < 9; i++) {
        vec2 side = vec2(i % 3 - 1, i / 3 - 1);
        if ((reached & 1 << i) == 0) inside = min(inside, length(max(abs(side) * (0.5 - off * side), 0.0)));
    }
    return inside;
}

void Lay(vec3 paint, float strength) { color = mix(color, vec4(paint, 1), strength); }

void main() {
    vec2 tile = floor(at.xz + 0.5);
    int reached = ReachedRound(tile);
    float away = distance(tile, _Circle.xy), pixel = max(length(dFdx(at.xz)), length(dFdy(at.xz)));
    color = vec4(0);
    if ((reached & 16) != 0) {
        bool isRoad = at.y < RoadTop, isHigh = _LowGround > 0.0 && away > _LowGround + 0.001;
        Lay(isRoad ? Screen(_Color.rgb) : Light, !isRoad ? 0.1 : isHigh ? 0.4 : 0.82);
        float inside = Inside(at.xz - tile, reached), rim = max(0.05, 1.3 * pixel), line = max(0.09, 2.0 * pixel);
        vec3 steps = clamp((vec3(rim, rim + line, 2.0 * rim + line) - inside) / pixel + 0.5, 0.0, 1.0);
        Lay(Dark, 0.85 * steps.z);
        Lay(Light, steps.y - steps.x);
    } else if (_TileCount == 0 && away < _Circle.w && IsInArc(tile, away)) {
        Lay(Dark, 0.42);
    }
    color *= smoothstep(0.5, 0.9, up);
}
#endif
