/*
 * Puts a sheet's vertices and indices into GPU buffers and draws its batches from them. The
 * buffers hang on the sheet itself, in `card`, and are made on the first draw or when the old ones
 * are no longer alive. Draw lets UploadSheet send what is new and clear the sheet's marks of
 * change, then makes one call per batch, all from the same index buffer.
 */
#include "engine/render/UiSheet.h"
#include "engine/render/gl/GlQueue.h"

#include <cstddef>

namespace keepfront {

struct GlSheet : GlObject {
    GLuint array = 0, vertices = 0, indices = 0;

    GlSheet() {
        glGenVertexArrays(1, &array);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
        glBindVertexArray(array);
        // The vertex array remembers this binding, so the array has to be bound first. Later it is
        // enough to bind the array to have the indices as well.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        glBindBuffer(GL_ARRAY_BUFFER, vertices);
        auto input = [](GLuint place, GLint size, size_t offset) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, size, GL_FLOAT, GL_FALSE, sizeof(UiVertex),
                                  reinterpret_cast<void*>(offset));
        };
        input(0, 2, offsetof(UiVertex, position));
        input(1, 4, offsetof(UiVertex, color));
        // `uv` is read as four Vector4, at the places 2 to 5: with i = 2, place 4 begins two
        // Vector4 into it.
        for (GLuint i = 0; i < 4; i++) input(2 + i, 4, offsetof(UiVertex, uv) + i * sizeof(Vector4));
        input(6, 2, offsetof(UiVertex, ink));
        input(7, 4, offsetof(UiVertex, mask));
    }

    ~GlSheet() override {
        if (!IsAlive()) return;
        glDeleteVertexArrays(1, &array);
        glDeleteBuffers(1, &vertices);
        glDeleteBuffers(1, &indices);
    }
};

static const GlSheet& UploadSheet(const UiSheet& sheet) {
    auto* card = static_cast<GlSheet*>(sheet.card.get());
    if (!card || !card->IsAlive()) {
        sheet.card = std::make_unique<GlSheet>();
        card = static_cast<GlSheet*>(sheet.card.get());
        // Fresh buffers have no storage yet, so the sheet has to go up whole, even if just a part
        // of it was marked.
        sheet.isNew = true;
    }
    glBindVertexArray(card->array);
    glBindBuffer(GL_ARRAY_BUFFER, card->vertices);
    if (sheet.isNew) {
        glBufferData(GL_ARRAY_BUFFER, sheet.vertices.size() * sizeof(UiVertex), sheet.vertices.data(),
                     GL_DYNAMIC_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, sheet.indices.size() * 4, sheet.indices.data(),
                     GL_DYNAMIC_DRAW);
    } else if (sheet.changedFrom < sheet.changedTo) {
        // The range ends before `changedTo`: 4 to 8 sends four vertices. The buffer keeps its size
        // and the indices stay as they are, so a change to either needs `isNew`.
        glBufferSubData(GL_ARRAY_BUFFER, sheet.changedFrom * sizeof(UiVertex),
                        (sheet.changedTo - sheet.changedFrom) * sizeof(UiVertex),
                        &sheet.vertices[sheet.changedFrom]);
    }
    sheet.isNew = false;
    sheet.changedFrom = sheet.changedTo = 0;
    return *card;
}

void GlQueue::Draw(const UiSheet& sheet) {
    static const PropertyId Picture = "_Picture";
    if (sheet.batches.empty()) return;
    const GlSheet& card = UploadSheet(sheet);
    for (const UiSheet::Batch& batch : sheet.batches) {
        Globals().SetTexture(Picture, const_cast<Texture*>(batch.texture.Get()));
        Use(GlProgram::Of(*batch.material), *batch.material);
        Apply(StateOf(*batch.material));
        glBindVertexArray(card.array);
        // `first` counts indices, but the call wants bytes: a batch from index 6 on begins at byte
        // 24.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.count), GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(batch.first * 4));
        count.calls++;
        count.triangles += static_cast<int>(batch.count / 3);
    }
}

}  // namespace keepfront
