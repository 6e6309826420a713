// Only where things are, not how they look: for shadows.

#include "Mesh.glsl"

#ifdef VERTEX
void main() { gl_Position = viewProjection * vec4(WorldPosition(), 1); }
#else
void main() {}
#endif
