// Three arrowheads on the fog, one after the other along the decal's y. With _Pace they light up in turn.
#pragma blend alpha

#include "OnFog.glsl"

#ifndef VERTEX
out vec4 color;
uniform vec4 _Color;
uniform float _Pace;  // arrowheads a second

void main() {
    vec2 place = PlaceOnFog();
    float across = abs(place.x) * 2.0, along = 4.0 * place.y + 0.9 * across + 1.1;
    float head = floor(along), within = along - head, soft = fwidth(along);
    float shape = smoothstep(0.0, soft, within) * smoothstep(0.55 + soft, 0.55, within) * step(across, 1.0);
    shape *= step(0.0, head) * step(head, 2.0);
    float light = _Pace > 0.0 ? 0.45 + 0.55 * pow(0.5 + 0.5 * cos(2.0944 * (head - eye.w * _Pace)), 2.0) : 1.0;
    color = vec4(Picture(Linear(_Color.rgb), gl_FragCoord.xy * screen.zw), _Color.a * shape * light);
}
#endif
