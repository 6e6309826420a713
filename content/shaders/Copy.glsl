#include "Full.glsl"

#ifdef FRAGMENT
void main() { color = texture(source, uv); }
#endif
