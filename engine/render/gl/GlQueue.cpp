/*
 * Gathers things to draw, sorts them, and sends neighbours that share mesh, program and values to
 * the card as copies in one call. Add picks program and mesh and packs a sort key; Draw sorts,
 * writes what differs between copies into one buffer, cuts the list into batches and empties it.
 * Entries keep bare pointers, so items, meshes and materials must live until Draw has run.
 * DrawFull goes past the list and draws at once.
 */
#include "engine/render/gl/GlQueue.h"

#include "engine/core/Hash.h"

#include <glm/gtc/type_ptr.hpp>

namespace keepfront {

// What every drawn thing has of its own: three rows of its place, its tint, and its marks.
constexpr size_t FixedFloats = 17;

void GlQueue::Apply(const DrawState& state) {
    auto enable = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    enable(GL_BLEND, state.blend != Blend::None);
    switch (state.blend) {
        case Blend::None:
            break;
        case Blend::Alpha:
            // Alpha has its own factors so that coverage adds up: half over half gives 0.5 + 0.5 *
            // 0.5 = 0.75, where the colour factors would give 0.5.
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Over:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Add:
            glBlendFunc(GL_ONE, GL_ONE);
            break;
        case Blend::Screen:
            glBlendFunc(GL_ONE_MINUS_DST_COLOR, GL_ONE);
            break;
        case Blend::Multiply:
            glBlendFunc(GL_DST_COLOR, GL_ZERO);
            break;
    }
    enable(GL_DEPTH_TEST, state.test != DepthTest::Off);
    glDepthFunc(GL_LEQUAL);
    // The same face drawn again by another shader may lie a hair behind itself.
    enable(GL_POLYGON_OFFSET_FILL, state.test == DepthTest::Equal);
    // Negative offsets pull the face towards the viewer, so it passes GL_LEQUAL against its own
    // earlier depth.
    if (state.test == DepthTest::Equal) glPolygonOffset(-1, -4);
    glDepthMask(state.writesDepth);
    enable(GL_CULL_FACE, state.cull != Cull::None);
    glCullFace(state.cull == Cull::Front ? GL_FRONT : GL_BACK);
}

// A solid shader whose turn comes after all solid things lets them shine through.
DrawState GlQueue::StateOf(const Material& material) {
    DrawState state = material.GetShader() ? material.GetShader()->state : DrawState{};
    if (!material.IsSolid() && state.blend == Blend::None) state.blend = Blend::Alpha;
    return state;
}

GlQueue::GlQueue() {
    glGenBuffers(1, &places);
    glGenVertexArrays(1, &emptyArray);
    white.Change().pixels.assign(4, 255);
}

GlQueue::~GlQueue() {
    glDeleteBuffers(1, &places);
    glDeleteVertexArrays(1, &emptyArray);
}

// A material that stands in for a thing's own asks that one for what it doesn't know: how the thing moves.
static const Properties::Value* Find(PropertyId id, const Material& material, const Material* replaced) {
    const Properties::Value* value = material.Find(id);
    return value || !replaced ? value : replaced->Find(id);
}

// Equal numbers for materials that look the same to a program, so that what wears them is drawn together.
static uint64_t ValuesSeenBy(const GlProgram& program, const Material& material, const Material* replaced) {
    // What neither material has is skipped: Use takes it from Globals, the same for a whole batch.
    // Values in program.own are left out, as they travel with each copy.
    uint64_t all = 0;
    for (const GlProgram::Input& input : program.values) {
        const Properties::Value* value = Find(input.id, material, replaced);
        if (!value) continue;
        all = MixHash(all, KeyHash<Vector4>()(value->vector) + value->whole);
        all = MixHash(all, reinterpret_cast<uintptr_t>(value->texture.Get()));
        for (const Vector4& one : value->vectors) all = MixHash(all, KeyHash<Vector4>()(one));
    }
    return all;
}

void GlQueue::Add(const DrawItem& item, const Material& material) {
    // Set just when another material stands in, so that Find can still reach the thing's own
    // values.
    const Material* replaced = item.material == &material ? nullptr : item.material;
    const GlProgram& program = GlProgram::Of(material, 0, replaced);
    float distance = glm::dot(depthOf, item.place[3]);
    bool isLand = item.mesh->GetBounds().extents.x > 2;
    // Wide meshes are judged by the one distance of the land, others by their own. An afar of 0
    // gives FromAfar even at distance 0, as 0 < 0 is false.
    const Mesh& mesh = (isLand ? land : distance) < afar ? *item.mesh : item.mesh->FromAfar();
    if (mesh.Data().indices.empty()) return;
    uint64_t values = ValuesSeenBy(program, material, replaced), order = uint64_t(material.queue) << 48;
    if (!material.IsSolid()) {
        // What can be seen through is drawn from far to near; side by side, in the order of the list.
        uint64_t near = uint64_t(0xFFFFFFFF - std::clamp(distance * 10000, 0.0f, 4e9f));
        // Equal distances fall back on the count of entries so far, as the sort doesn't keep the
        // order of equals.
        order |= near << 16 | (entries.size() & 0xFFFF);
    } else {
        // Below the queue come 12 bits of program, 24 of mesh and 12 of values, which brings equal
        // things side by side. Cut-off bits may let different things share a key; that can cost
        // more batches but mixes nothing, since Draw compares the full fields.
        order |= uint64_t(program.number & 0xFFF) << 36 | uint64_t(mesh.InstanceId() & 0xFFFFFF) << 12 |
                 (values & 0xFFF);
    }
    entries.push_back({order, values, &item, &mesh, &material, replaced, &program});
}

void GlQueue::Draw(std::optional<DepthTest> test) {
    std::ranges::sort(entries, {}, &Entry::order);
    data.clear();
    for (const Entry& entry : entries) {
        // glm stores columns, so after transposing, the first 12 floats are the upper three rows.
        // The fourth, 0 0 0 1 for a place without perspective, isn't sent.
        Matrix rows = glm::transpose(entry.item->place);
        const float* place = glm::value_ptr(rows);
        const Color& tint = entry.item->tint;
        data.insert(data.end(), place, place + 12);
        // 12 floats of place, 4 of tint and 1 of marks make the 17 of FixedFloats; DrawBatch reads
        // them in this order.
        data.insert(data.end(),
                    {tint.r, tint.g, tint.b, tint.a, static_cast<float>(entry.item->renderingLayers)});
        for (const GlProgram::Input& own : entry.program->own) {
            const Properties::Value* value = Find(own.id, *entry.material, entry.replaced);
            // A value that isn't found still fills its four floats, or later copies would be read
            // from the wrong spot.
            const Vector4 vector = value ? value->vector : Vector4(0);
            data.insert(data.end(), {vector.x, vector.y, vector.z, vector.w});
        }
    }
    glBindBuffer(GL_ARRAY_BUFFER, places);
    glBufferData(GL_ARRAY_BUFFER, data.size() * sizeof(float), data.data(), GL_STREAM_DRAW);

    size_t offset = 0;
    for (auto first = entries.begin(); first != entries.end();) {
        // A batch ends at the first entry that differs from its first one: meshes A A B make two
        // calls.
        auto last = std::find_if(first, entries.end(), [&](const Entry& one) {
            return one.mesh != first->mesh || one.program != first->program || one.values != first->values;
        });
        DrawBatch({first, last}, offset, test);
        // With one own value a copy takes (17 + 4) * 4 = 84 bytes, so ten copies move the next
        // batch on by 840.
        offset += (last - first) * (FixedFloats + 4 * first->program->own.size()) * sizeof(float);
        first = last;
    }
    entries.clear();
}

void GlQueue::DrawBatch(std::span<const Entry> batch, size_t offset, std::optional<DepthTest> test) {
    const GlProgram& program = *batch.front().program;
    Use(program, *batch.front().material, batch.front().replaced);
    DrawState state = StateOf(*batch.front().material);
    if (test) {
        state.test = *test;
        state.writesDepth = false;
    }
    Apply(state);

    const GlMesh& mesh = GlMesh::Of(*batch.front().mesh);
    // ES 3.0 can't start at a later copy, so each batch points the inputs at its own offset. The
    // mesh's array stores these pointers and has to be bound first.
    glBindVertexArray(mesh.array);
    glBindBuffer(GL_ARRAY_BUFFER, places);
    GLsizei stride = static_cast<GLsizei>((FixedFloats + 4 * program.own.size()) * sizeof(float));
    auto input = [&](GLuint place, GLint size) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, size, GL_FLOAT, GL_FALSE, stride, reinterpret_cast<void*>(offset));
        glVertexAttribDivisor(place, 1);
        offset += size * sizeof(float);
    };
    for (GLuint place : {Place0, Place1, Place2, Tint}) input(place, 4);
    input(Marks, 1);
    for (const GlProgram::Input& own : program.own) input(own.place, 4);

    GLsizei copies = static_cast<GLsizei>(batch.size());
    glDrawElementsInstanced(GL_TRIANGLES, mesh.count, GL_UNSIGNED_INT, nullptr, copies);
    count.calls++;
    count.triangles += mesh.count / 3 * copies;
}

// Asks the material, then the one it replaces, then Globals, and ends at unset, so that a missing
// value doesn't keep what an earlier material left in the program. An array without vectors is the
// exception: it is not set.
void GlQueue::Use(const GlProgram& program, const Material& material, const Material* replaced) {
    static const Properties::Value unset{.id = ""};
    glUseProgram(program.name);
    if (program.toDecal >= 0) glUniformMatrix4fv(program.toDecal, 1, GL_FALSE, glm::value_ptr(toDecal));
    for (const GlProgram::Input& input : program.values) {
        const Properties::Value* value = Find(input.id, material, replaced);
        if (!value) value = Globals().Find(input.id);
        if (!value) value = &unset;
        const float* vector = glm::value_ptr(value->vector);
        switch (input.type) {
            case GL_FLOAT:
                glUniform1fv(input.place, 1, vector);
                break;
            case GL_FLOAT_VEC2:
                glUniform2fv(input.place, 1, vector);
                break;
            case GL_FLOAT_VEC3:
                glUniform3fv(input.place, 1, vector);
                break;
            case GL_FLOAT_VEC4:
                if (input.size == 1) {
                    glUniform4fv(input.place, 1, vector);
                } else if (!value->vectors.empty()) {
                    // An array of 8 given 12 vectors takes 8; given 3, it takes 3.
                    GLsizei count =
                        std::min<GLsizei>(input.size, static_cast<GLsizei>(value->vectors.size()));
                    glUniform4fv(input.place, count, glm::value_ptr(value->vectors.front()));
                }
                break;
            case GL_SAMPLER_2D: {
                const Texture* texture = value->texture ? value->texture.Get() : &white;
                GLuint name = GlTexture::Of(*texture);
                glActiveTexture(GL_TEXTURE0 + input.unit);
                glBindTexture(GL_TEXTURE_2D, name);
                break;
            }
            default:
                glUniform1i(input.place, value->whole);
        }
    }
}

// The caller binds frame and viewport. No vertex data is bound, so the shader has to place the
// three corners itself. With the test off, GL writes no depth either.
void GlQueue::DrawFull(const Material& material, int pass) {
    Use(GlProgram::Of(material, pass), material);
    DrawState state = StateOf(material);
    state.test = DepthTest::Off;
    state.cull = Cull::None;
    Apply(state);
    glBindVertexArray(emptyArray);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    count.calls++;
}

}  // namespace keepfront
