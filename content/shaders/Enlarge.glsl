// A picture drawn smaller than the screen, brought to its size.
#include "Full.glsl"

#ifdef FRAGMENT
void main() { color = texture(source, uv); }
#endif
