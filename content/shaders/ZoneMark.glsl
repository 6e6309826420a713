// A frame of light on the fog, where a zone can lie. With _WRONG it is hatched.
#pragma keywords _WRONG
#pragma blend alpha

#include "OnFog.glsl"

#ifndef VERTEX
out vec4 color;
uniform vec4 _Color;

// From the edge of a zone whose corners are round, in tiles.
float FromEdge(vec2 place) {
    vec2 beyond = abs(place) - 2.4 + 0.45;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - 0.45;
}

void main() {
    vec2 place = PlaceOnFog() * 5.0;
    float edge = FromEdge(place);
    float frame = smoothstep(0.085, 0.055, abs(edge + 0.16));
    float inner = smoothstep(-1.9, -0.16, edge) * smoothstep(-0.12, -0.2, edge) * 0.36 + step(edge, -0.16) * 0.05;
#ifdef _WRONG
    inner = max(inner, step(edge, -0.16) * smoothstep(0.2, 0.25, abs(fract((place.x + place.y) * 0.9) - 0.5)) * 0.8);
#endif
    color = vec4(Picture(Linear(_Color.rgb), gl_FragCoord.xy * screen.zw), _Color.a * max(frame, inner));
}
#endif
