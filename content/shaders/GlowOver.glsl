// Lays the glow over the picture.
#pragma blend screen

#include "Full.glsl"
#include "Color.glsl"

#ifdef FRAGMENT
void main() { color = vec4(Screen(ToneCurve(texture(source, uv).rgb * 0.135)), 0); }
#endif
