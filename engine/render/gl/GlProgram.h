#pragma once

#include "engine/render/Material.h"
#include "engine/render/gl/GlObjects.h"

#include <unordered_map>

namespace keepfront {

// One pass of a shader, compiled for one choice of keywords.
struct GlProgram : GlObject {
    struct Input {
        PropertyId id;
        GLint place;
        GLenum type;
        GLint size;      // of an array
        GLint unit = 0;  // of a texture
    };

    GLuint name = 0;
    std::vector<Input> values;  // the same for all that is drawn at once
    std::vector<Input> own;     // for each one its own
    GLint toDecal = -1;         // world to the box of the decal that is being drawn
    int number = 0;

    GlProgram(const Shader* shader, const std::string& defines);
    ~GlProgram() override;

    // With what cannot be compiled, a line in the log and a shader that shows it. The keywords of `replaced`,
    // for which the material stands in, count as well.
    static const GlProgram& Of(const Material& material, int pass = 0, const Material* replaced = nullptr);
};

// Vertex inputs that every shader may use, by their names in it.
enum VertexInput { Position, Normal, PaintInput, Open, Place0, Place1, Place2, Tint, Marks, FirstOwn };

}  // namespace keepfront
