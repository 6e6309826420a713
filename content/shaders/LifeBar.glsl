// The health of a character over its shield. The tint holds how much health is shown and left, and the same of the
// shield. Foes have a light in a dark bar with pointed ends, friends the reverse, so that nobody needs the hue. Nothing
// is so bright that it would shine over what is below.
#pragma queue 3200
#pragma blend alpha
#pragma depth read
#pragma cull none

#include "Mesh.glsl"

#ifdef VERTEX
in float _CamouflageWeight;
out vec2 at;
flat out vec4 ratios;
flat out float opacity;

void main() {
    at = position.xy + 0.5;
    ratios = tint;
    opacity = 1.0 - 0.5 * _CamouflageWeight;
    gl_Position = viewProjection * vec4(WorldPosition(), 1);
}
#else
in vec2 at;
flat in vec4 ratios;
flat in float opacity;
out vec4 color;
uniform vec4 _Color, _ShieldColor, _GroundColor, _LostColor;
uniform float _Tip;  // of each end, in parts of the length

const vec2 Edge = vec2(0.04, 0.2);

void main() {
    if (min(at.x, 1.0 - at.x) < _Tip * abs(2.0 * at.y - 1.0)) discard;
    vec2 inside = (at - Edge) / (1.0 - 2.0 * Edge);
    bool isInside = all(greaterThanEqual(inside, vec2(0))) && all(lessThanEqual(inside, vec2(1)));
    bool isShield = ratios.z > 0.0 && inside.y > 0.55;
    vec2 ratio = isShield ? ratios.zw : ratios.xy;
    color = _GroundColor;
    if (isInside && inside.x < ratio.y) {
        color = isShield ? _ShieldColor : _Color;
    } else if (isInside && inside.x < ratio.x) {
        color = _LostColor;
    }
    color.a *= opacity;
}
#endif
