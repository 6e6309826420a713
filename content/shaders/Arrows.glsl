// Three arrowheads on the fog, one after the other along the decal's y: a decal that is read where the line of sight
// meets the fog's surface. With _Pace they light up in turn.
#pragma blend alpha

#include "Mesh.glsl"
#include "Color.glsl"

#ifdef VERTEX
out vec3 at;

void main() {
    at = WorldPosition();
    gl_Position = viewProjection * vec4(at, 1);
}
#else
in vec3 at;
out vec4 color;
uniform mat4 toDecal;
uniform vec4 _Color;
uniform float _Pace;  // arrowheads a second

void main() {
    vec3 surface = at + (eye.xyz - at) * ((0.1 - at.y) / (eye.y - at.y));
    vec2 place = (toDecal * vec4(surface, 1)).xy + vec2(0, 0.5);
    float across = abs(place.x) * 2.0, along = 4.0 * place.y + 0.9 * (across - 1.0), head = floor(along);
    float soft = fwidth(along), within = along - head;
    float shape = smoothstep(0.0, soft, within) * smoothstep(0.55 + soft, 0.55, within) * step(across, 1.0);
    shape *= step(0.0, head) * step(head, 2.0);
    float light = _Pace > 0.0 ? 0.45 + 0.55 * pow(0.5 + 0.5 * cos(2.0944 * (head - eye.w * _Pace)), 2.0) : 1.0;
    color = vec4(Picture(Linear(_Color.rgb), gl_FragCoord.xy * screen.zw), _Color.a * shape * light);
}
#endif
