// How far somebody reaches, as a line on the ground with a faint glow inside: round all tiles that a shot can reach, or
// single tiles. A decal.
#pragma blend alpha

#include "OnLand.glsl"

#ifndef VERTEX
uniform vec4 _Color;       // linear
uniform vec4 _Circle;      // the tile in its middle, how far it reaches from there, and how far it must reach
uniform float _LowGround;  // how far it would reach without its height
uniform float _Arc;        // in degrees, to both sides of the decal's upper edge; 0 for all round
uniform int _TileCount;    // above 0 for tiles in place of the circle
uniform vec4 _Tiles[64];

// A tile is reached when its middle is.
bool IsReached(vec2 tile, float reach) {
    float away = distance(tile, _Circle.xy);
    if (away > reach + 0.001 || away < _Circle.w - 0.001) return false;
    if (_Arc <= 0.0 || _Arc > 359.0 || away < 0.5) return true;
    vec2 way = (toDecal * vec4(tile.x, at.y, tile.y, 1)).xy;
    return abs(atan(way.x, way.y)) <= radians(_Arc * 0.5 + 0.5);
}

// Each answers how far inside it the point is, in tiles; below 0 outside.
float Reach(float reach) {
    vec2 tile = floor(at.xz + 0.5), off = at.xz - tile;
    if (!IsReached(tile, reach)) return -1.0;
    float inside = 1.0;
    for (int x = -1; x <= 1; x++) {
        for (int y = -1; y <= 1; y++) {
            vec2 side = vec2(x, y);
            if (side == vec2(0) || IsReached(tile + side, reach)) continue;
            inside = min(inside, length(max(abs(side) * (0.5 - off * side), 0.0)));
        }
    }
    return inside;
}

float Tiles() {
    float inside = -1.0;
    for (int i = 0; i < _TileCount; i++) {
        vec2 away = abs(at.xz - _Tiles[i].xy);
        inside = max(inside, 0.45 - max(away.x, away.y));
    }
    return inside;
}

float Line(float inside) { return smoothstep(0.0, 0.02, inside) * smoothstep(0.12, 0.09, inside); }

void main() {
    float inside = _TileCount > 0 ? Tiles() : Reach(_Circle.z), line = 0.95 * Line(inside);
    if (_TileCount == 0 && inside >= 0.0 && _LowGround > 0.0 && _LowGround < _Circle.z)
        line = max(line, 0.4 * Line(Reach(_LowGround)));
    float glow = step(0.0, inside) * (0.08 + 0.14 * smoothstep(0.7, 0.1, inside));
    color = vec4(Screen(_Color.rgb), max(line, glow) * smoothstep(0.5, 0.9, up));
}
#endif
