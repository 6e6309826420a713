// One triangle over the whole target. `uv` runs from 0 to 1.

#ifdef VERTEX
out vec2 uv;
void main() {
    uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
}
#else
in vec2 uv;
out vec4 color;
uniform sampler2D source;
#endif
