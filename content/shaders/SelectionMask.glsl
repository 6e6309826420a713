// Writes what kind of highlight a renderer's marks ask for, in fifths.

#include "Mesh.glsl"

uniform int _Hovered, _Selected, _AdjacentEnable, _AdjacentDisable, _AdjacentInclude;

#ifdef VERTEX
flat out float kind;

void main() {
    int own = int(marks);
    kind = (own & _Selected) != 0          ? 2.0
           : (own & _Hovered) != 0         ? 1.0
           : (own & _AdjacentEnable) != 0  ? 3.0
           : (own & _AdjacentDisable) != 0 ? 4.0
           : (own & _AdjacentInclude) != 0 ? 5.0
                                           : 0.0;
    gl_Position = viewProjection * vec4(WorldPosition(), 1);
}
#else
flat in float kind;
out vec4 color;

void main() { color = vec4(kind / 5.0); }
#endif
