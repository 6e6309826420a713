// Flat pictures, and letters with _LETTERS: see AddQuad. Colours are those of the screen.
#pragma keywords _LETTERS
#pragma queue 3000
#pragma blend alpha
#pragma depth read
#pragma cull none

#include "Mesh.glsl"

#ifdef VERTEX
out vec2 uv;
out vec4 own;

void main() {
    uv = normal.xy;
    own = paint * tint;
    gl_Position = viewProjection * vec4(WorldPosition(), 1);
}
#else
in vec2 uv;
in vec4 own;
out vec4 color;
uniform sampler2D _Picture;

void main() {
    vec4 picture = texture(_Picture, uv);
#ifdef _LETTERS
    picture = vec4(1, 1, 1, picture.r);
#endif
    color = picture * own;
}
#endif
