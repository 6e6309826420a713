// For decals on the land: where it is, and how much it looks up there.

#include "Mesh.glsl"
#include "Color.glsl"

#ifdef VERTEX
out vec3 at;
out float up;

void main() {
    at = WorldPosition();
    up = WorldNormal().y;
    gl_Position = viewProjection * vec4(at, 1);
}
#else
in vec3 at;
in float up;
out vec4 color;
uniform mat4 toDecal;
#endif
