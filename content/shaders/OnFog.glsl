// For decals that lie on the fog: they are read where the line of sight meets its surface.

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
uniform mat4 toDecal;

// From -0.5 to 0.5 across the decal.
vec2 PlaceOnFog() {
    vec3 sight = eye.xyz - at;
    return (toDecal * vec4(at + sight * ((0.1 - at.y) / sight.y), 1)).xy;
}
#endif
