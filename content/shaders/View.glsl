// What the engine tells every shader.

layout(std140) uniform View {
    mat4 viewProjection;
    mat4 toSunMap;
    vec4 eye;     // w: seconds of game time
    vec4 sun;     // direction toward it
    vec4 screen;  // width, height and their inverses
    vec4 sunMapScale;  // one pixel of the map, its width and depth in the world
    vec4 skyMapPlace;    // its corner in x and z, one over its width, and the height it begins at
};
