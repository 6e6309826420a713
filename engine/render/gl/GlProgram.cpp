/*
 * Compiles shaders into programs and finds the right one for a material. Of works out a key from
 * pass, quality and keywords, looks it up among the shader's variants and builds a GlProgram only
 * if there is none yet. The constructor compiles both stages, falls back to the substitute on
 * failure, and then lists the uniforms and inputs whose names begin with an underscore. Programs
 * belong to the context they were made in, and the variants are thrown away with it.
 */
#include "engine/render/gl/GlProgram.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/render/Quality.h"

namespace keepfront {

// Shown where a shader is missing or wrong.
constexpr const char* Substitute = R"(
#ifdef VERTEX
layout(std140) uniform View { mat4 viewProjection; };
in vec3 position;
in vec4 place0, place1, place2;
void main() {
    vec4 p = vec4(position, 1);
    gl_Position = viewProjection * vec4(dot(place0, p), dot(place1, p), dot(place2, p), 1);
}
#else
out vec4 color;
void main() { color = vec4(1, 0, 0.85, 1); }
#endif
)";

// Gives an empty text on success, which the callers take as the sign that nothing went wrong.
// There must be at least one file, as the first one is named when the message doesn't tell which.
static std::string Message(GLuint name, GLenum state, const std::vector<std::string>& files) {
    GLint good = 0, length = 0;
    bool linking = state == GL_LINK_STATUS;
    linking ? glGetProgramiv(name, state, &good) : glGetShaderiv(name, state, &good);
    if (good) return {};
    linking ? glGetProgramiv(name, GL_INFO_LOG_LENGTH, &length)
            : glGetShaderiv(name, GL_INFO_LOG_LENGTH, &length);
    // At least one character, even if the driver reports a length of 0.
    std::string text(std::max(length, 1), 0);
    linking ? glGetProgramInfoLog(name, length, nullptr, text.data())
            : glGetShaderInfoLog(name, length, nullptr, text.data());
    text = text.substr(0, text.find('\n'));
    // Compilers begin with the number that stands for the file.
    size_t file = std::strtoul(text.c_str(), nullptr, 10), colon = text.find(':');
    // From "2:17: wrong type" the 2 is read and replaced by files[2], so the message begins with
    // that file's name and goes on with ":17". Messages from linking carry no such number.
    return !linking && colon != std::string::npos && file < files.size() ? files[file] + text.substr(colon)
                                                                         : files.front() + ": " + text;
}

static std::vector<GlProgram::Input> InputsOf(GLuint program) {
    std::vector<GlProgram::Input> inputs;
    char text[128];
    GLint count = 0, size;
    GLenum type;
    glGetProgramiv(program, GL_ACTIVE_ATTRIBUTES, &count);
    for (GLint i = 0; i < count; i++) {
        glGetActiveAttrib(program, i, sizeof text, nullptr, &size, &type, text);
        // The driver lists only inputs that the program really reads, so this works only after
        // linking.
        if (text[0] == '_') inputs.push_back({text, glGetAttribLocation(program, text), type, size});
    }
    return inputs;
}

// Left to the driver, a shader's own inputs take the places of those that it doesn't read; but the mesh keeps
// its normals there, for the next shader.
static void Link(GLuint program) {
    // Linked once to learn which own inputs are in use, and again because a changed place only
    // counts from the next link on. Two own inputs get FirstOwn and FirstOwn + 1.
    glLinkProgram(program);
    std::vector<GlProgram::Input> own = InputsOf(program);
    if (own.empty()) return;
    for (GLuint i = 0; i < own.size(); i++)
        glBindAttribLocation(program, FirstOwn + i, own[i].id.Name().c_str());
    glLinkProgram(program);
}

static std::string Compile(GLuint program, const std::string& text, const std::string& defines,
                           const std::vector<std::string>& files) {
    std::string problem;
    for (GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        // The version must stand at the very beginning, and the defines before the text that asks
        // for them. They don't shift line numbers in messages, as the text begins with its own
        // #line.
        std::string whole =
            "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp "
            "sampler2DShadow;\n" +
            defines + (stage == GL_VERTEX_SHADER ? "#define VERTEX\n" : "#define FRAGMENT\n") + text;
        const char* start = whole.c_str();
        GLuint part = glCreateShader(stage);
        glShaderSource(part, 1, &start, nullptr);
        glCompileShader(part);
        // Only the first problem is kept; a mistake in a shared part would otherwise be told for
        // both stages.
        if (problem.empty()) problem = Message(part, GL_COMPILE_STATUS, files);
        glAttachShader(program, part);
        // While attached, the stage is only marked, and it goes together with the program.
        glDeleteShader(part);
    }
    constexpr const char* Inputs[] = {"position", "normal", "paint", "open", "place0",
                                      "place1",   "place2", "tint",  "marks"};
    // The place in the list is the place on the card, and it must be bound before linking.
    // FirstOwn may not exceed the nine names here.
    for (GLuint i = 0; i < FirstOwn; i++) glBindAttribLocation(program, i, Inputs[i]);
    constexpr const char* OfInterface[] = {"corner", "ink", "uv0", "uv1", "uv2", "uv3", "kind", "mask"};
    // The interface uses the same numbers again for its own vertices: 0 is "corner" here and
    // "position" above. A shader may therefore read only one of the two.
    for (GLuint i = 0; i < std::size(OfInterface); i++) glBindAttribLocation(program, i, OfInterface[i]);
    if (problem.empty()) {
        Link(program);
        problem = Message(program, GL_LINK_STATUS, files);
    }
    return problem;
}

GlProgram::GlProgram(const Shader* shader, const std::string& defines) {
    static int made = 0;
    // Counts on over all programs and is never given twice, unlike names on the card, which can
    // come back after a deletion.
    number = ++made;
    name = glCreateProgram();
    std::string problem = shader ? Compile(name, shader->text, defines, shader->files) : "";
    if (!problem.empty()) Log::Error("{}", problem);
    if (!shader || !problem.empty()) {
        // A new program is begun, since the failed one still has its stages attached. A missing
        // shader comes here without a message.
        glDeleteProgram(name);
        name = glCreateProgram();
        Compile(name, Substitute, "", {"substitute"});
    }

    if (GLuint block = glGetUniformBlockIndex(name, "View"); block != GL_INVALID_INDEX) {
        glUniformBlockBinding(name, block, 0);
    }
    // The uniforms below are set on the program in use, so this must come first. It stays in use
    // afterwards.
    glUseProgram(name);
    char text[128];
    GLint count = 0, size, unit = FirstFreeUnit;
    GLenum type;
    glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; i++) {
        glGetActiveUniform(name, i, sizeof text, nullptr, &size, &type, text);
        GLint place = glGetUniformLocation(name, text);
        std::string_view known = text;
        if (known == "sunMap") glUniform1i(place, SunMap);
        if (known == "sunDepth") glUniform1i(place, SunDepth);
        if (known == "skyMap") glUniform1i(place, SkyMap);
        if (known == "source") glUniform1i(place, SourceTexture);
        if (known == "toDecal") toDecal = place;
        if (text[0] != '_') continue;
        // Arrays are listed with their first element: "_Weights[0]" is cut to "_Weights" to find
        // the property, and the size tells how many there are.
        Input input{known.substr(0, known.find('[')), place, type, size};
        // Units are handed out once, from FirstFreeUnit upwards: the first two textures get 4 and
        // 5, clear of those that the renderer provides.
        if (type == GL_SAMPLER_2D) glUniform1i(place, input.unit = unit++);
        values.push_back(input);
    }
    own = InputsOf(name);
}

GlProgram::~GlProgram() {
    if (IsAlive()) glDeleteProgram(name);
}

// All that was compiled of one shader.
struct Variants : GlObject {
    std::unordered_map<uint64_t, std::unique_ptr<GlProgram>> programs;
};

const GlProgram& GlProgram::Of(const Material& material, int pass, const Material* replaced) {
    // Materials without a shader share these, so the substitute isn't compiled anew for each of
    // them.
    static ProcessState<Variants> unknown;
    const Shader* shader = material.GetShader();
    if (shader && (!shader->card || !static_cast<Variants*>(shader->card.get())->IsAlive())) {
        shader->card = std::make_unique<Variants>();
    }
    // The fresh object takes the number of the present context. The old programs die without
    // touching the card.
    if (!unknown->IsAlive()) *unknown = {};
    Variants& variants = shader ? static_cast<Variants&>(*shader->card) : *unknown;

    // Bits 0 to 3 hold the pass, 4 to 7 the quality, and the keywords follow from bit 8. Pass 1 at
    // level 2 with the first and third keywords gives 1 + 32 + 256 + 1024 = 1313. Pass and level
    // must stay below 16, and there is room for 56 keywords.
    uint64_t key = static_cast<uint64_t>(pass | static_cast<int>(Quality::Level()) << 4);
    for (size_t i = 0; shader && i < shader->keywords.size(); i++) {
        PropertyId keyword = shader->keywords[i];
        // A keyword counts if the material, the globals or the material being replaced has it; the
        // last lets a replacement follow what it stands in for.
        if (material.IsKeywordEnabled(keyword) || Globals().IsKeywordEnabled(keyword) ||
            (replaced && replaced->IsKeywordEnabled(keyword)))
            key |= uint64_t(256) << i;
    }
    // A shader that fails is kept here as its substitute, so the error is logged once for each
    // variant and not at each draw.
    auto& program = variants.programs[key];
    if (!program) {
        // The number of taps must follow from the level, since only the level is in the key.
        std::string defines =
            fmt::format("#define PASS {}\n#define SHADOW_TAPS {}\n", pass, Quality::Now().shadowTaps);
        for (size_t i = 0; shader && i < shader->keywords.size(); i++) {
            // Read back from the key, so that the text can't differ from what it is filed under.
            if (key >> (8 + i) & 1) defines += "#define " + shader->keywords[i].Name() + "\n";
        }
        program = std::make_unique<GlProgram>(shader, defines);
    }
    return *program;
}

}  // namespace keepfront
