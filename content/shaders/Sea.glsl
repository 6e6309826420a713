// The open fog. Drawn after the land, which hides much of it.
#pragma queue 2400

#include "Mesh.glsl"
#include "Color.glsl"
#include "Fog.glsl"

#ifdef VERTEX
out vec3 at;

void main() {
    at = WorldPosition();
    gl_Position = viewProjection * vec4(at, 1);
}
#else
in vec3 at;
out vec4 color;

void main() {
    color = vec4(AtNight(Picture(FogColor(at, eye.xyz), gl_FragCoord.xy * screen.zw), at), 1);
}
#endif
