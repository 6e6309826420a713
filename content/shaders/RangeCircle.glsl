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
    for (int i = 0; i < _TileCount; i++) {
        if (_Tiles[i].xy == tile) return true;
    }
    float away = distance(tile, _Circle.xy);
    return away < _Circle.z + 0.001 && away > _Circle.w - 0.001 && IsInArc(tile, away);
}

// How far the next tile out of reach is, if that is less than half a tile: then it lies on the nearer sides.
float Inside(vec2 tile, vec2 off) {
    vec2 side = vec2(off.x < 0.0 ? -1 : 1, off.y < 0.0 ? -1 : 1), free = 0.5 - abs(off);
    float inside = IsReached(tile + side) ? 0.5 : length(free);
    if (!IsReached(tile + vec2(side.x, 0))) inside = min(inside, free.x);
    if (!IsReached(tile + vec2(0, side.y))) inside = min(inside, free.y);
    return inside;
}

void Lay(vec3 paint, float strength) { color = mix(color, vec4(paint, 1), strength); }

void main() {
    vec2 tile = floor(at.xz + 0.5), off = abs(at.xz - tile);
    float away = distance(tile, _Circle.xy);
    // From far away the outline grows thin: wider than half a tile, it would fill them all.
    float pixel = min(max(length(dFdx(at.xz)), length(dFdy(at.xz))), 0.09);
    color = vec4(0);
    if (IsReached(tile)) {
        bool isRoad = at.y < RoadTop, isHigh = _LowGround > 0.0 && away > _LowGround + 0.001;
        Lay(isRoad ? Screen(_Color.rgb) : Light, !isRoad ? 0.1 : isHigh ? 0.4 : 0.82);
        float rim = max(0.05, 1.3 * pixel), line = max(0.09, 2.0 * pixel);
        if (max(off.x, off.y) > 0.5 - 2.0 * rim - line - pixel) {
            float inside = Inside(tile, at.xz - tile);
            vec3 steps = clamp((vec3(rim, rim + line, 2.0 * rim + line) - inside) / pixel + 0.5, 0.0, 1.0);
            Lay(Dark, 0.85 * steps.z);
            Lay(Light, steps.y - steps.x);
        }
    } else if (away < _Circle.w && IsInArc(tile, away)) {
        Lay(Dark, 0.42);
    }
    color *= smoothstep(0.5, 0.9, up);
}
#endif
