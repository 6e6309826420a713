// How far somebody reaches, as light on the ground with a faint glow inside: a circle, a part of one, or single
// tiles. A decal.
#pragma blend screen

#include "OnLand.glsl"

#ifndef VERTEX
uniform vec4 _Color;       // linear
uniform vec4 _Circle;      // its middle in x and z, its radius, and that of the hole in it
uniform float _LowGround;  // the radius that it would have without its height
uniform float _Arc;        // in degrees, to both sides of the decal's upper edge; 0 for all round
uniform int _TileCount;    // above 0 for tiles in place of the circle
uniform vec4 _Tiles[64];

// Each answers how far inside it the point is, in tiles.
float Circle(float away) {
    float inside = _Circle.z - away;
    if (_Circle.w > 0.0) inside = min(inside, away - _Circle.w);
    if (_Arc <= 0.0 || _Arc > 359.0) return inside;
    vec2 way = (toDecal * vec4(at, 1)).xy;
    return min(inside, (radians(_Arc) * 0.5 - abs(atan(way.x, way.y))) * away);
}

float Tiles() {
    float inside = -1.0;
    for (int i = 0; i < _TileCount; i++) {
        vec2 away = abs(at.xz - _Tiles[i].xy);
        inside = max(inside, 0.45 - max(away.x, away.y));
    }
    return inside;
}

float Line(float inside) { return smoothstep(0.07, 0.035, abs(inside)); }

void main() {
    float away = distance(at.xz, _Circle.xy);
    float inside = _TileCount > 0 ? Tiles() : Circle(away);
    float glow = step(0.0, inside) * smoothstep(0.8, 0.04, inside) * 0.12;
    float light = max(Line(inside), glow);
    if (_TileCount == 0 && inside > 0.1 && _LowGround > 0.0) light = max(light, 0.4 * Line(_LowGround - away));
    color = vec4(Screen(_Color.rgb * (0.45 * light)) * smoothstep(0.5, 0.9, up), 1);
}
#endif
