// A clear bubble: one sees its rim, and the sun on its faces. The tint's last value is how bright it is.
#pragma queue 3000
#pragma blend alpha
#pragma depth read

#include "Mesh.glsl"
#include "Color.glsl"

#ifdef VERTEX
out vec3 at, up, base;
out float bright;

void main() {
    at = WorldPosition();
    up = WorldNormal();
    base = Linear(paint.rgb) * tint.rgb;
    bright = tint.a;
    gl_Position = viewProjection * vec4(at, 1);
}
#else
in vec3 at, up, base;
in float bright;
out vec4 color;

void main() {
    vec3 sight = normalize(eye.xyz - at);
    float rim = 1.0 - abs(dot(sight, up));
    float glint = pow(max(dot(reflect(-sight, up), sun.xyz), 0.0), 6.0);
    color = vec4(Picture(base * (1.0 + 2.0 * glint), gl_FragCoord.xy * screen.zw),
                 min(bright * (0.1 + 0.9 * rim * rim + 0.5 * glint), 1.0));
}
#endif
