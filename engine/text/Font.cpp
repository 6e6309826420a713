#include "engine/text/Font.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/render/Sheet.h"
#include "engine/text/LetterSheet.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ft.h>

namespace keepfront {

struct FontFace {
    std::string bytes;
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;

    ~FontFace() {
        hb_font_destroy(shaper);
        FT_Done_Face(face);
        FT_Done_FreeType(library);
    }

    void SetSize(int size) const {
        FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size));
        hb_ft_font_changed(shaper);
    }
};

static std::filesystem::path FindFile(const std::string& name) {
    for (const std::filesystem::path& folder :
         {Folders::Content() / "fonts", std::filesystem::path("/usr/share/fonts")}) {
        std::error_code none;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, none)) {
            if (entry.path().stem() == name) return entry.path();
        }
    }
    return {};
}

Font::Font() = default;
Font::~Font() = default;

std::unique_ptr<Font> Font::LoadAsset(const std::string& path) {
    auto bytes = ReadFile(FindFile(path));
    if (!bytes) {
        Log::Error("fonts: no '{}'", path);
        return nullptr;
    }
    auto font = std::make_unique<Font>();
    font->name = path;
    font->face = std::make_unique<FontFace>();
    FontFace& made = *font->face;
    made.bytes = std::move(*bytes);
    FT_Init_FreeType(&made.library);
    auto* start = reinterpret_cast<const FT_Byte*>(made.bytes.data());
    if (FT_New_Memory_Face(made.library, start, static_cast<FT_Long>(made.bytes.size()), 0, &made.face)) {
        Log::Error("fonts: '{}' is no font", path);
        return nullptr;
    }
    made.shaper = hb_ft_font_create(made.face, nullptr);
    return font;
}

static LetterSheet& Sheet() {
    static ProcessState<LetterSheet> sheet;
    return *sheet;
}

Texture& Font::Letters() { return Sheet().texture; }

float Font::Ascent(int size) const {
    face->SetSize(size);
    return static_cast<float>(face->face->size->metrics.ascender) / 64;
}

float Font::LineHeight(int size) const {
    face->SetSize(size);
    return static_cast<float>(face->face->size->metrics.height) / 64;
}

bool Font::Has(char32_t letter) const { return FT_Get_Char_Index(face->face, letter) != 0; }

// The letter at a place of a text, which then stands behind it.
static char32_t Next(std::string_view text, size_t& at) {
    auto first = static_cast<uint8_t>(text[at++]);
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t letter = more ? first & (0x3F >> more) : first;
    for (; more > 0 && at < text.size(); more--) letter = letter << 6 | (text[at++] & 0x3F);
    return letter;
}

TextLine Font::Shape(std::string_view text, int size) {
    TextLine line;
    Font* current = this;
    size_t start = 0;
    for (size_t at = 0; at < text.size();) {
        size_t before = at;
        char32_t letter = Next(text, at);
        Font* font = this;
        for (size_t i = 0; i < fallbacks.size() && !font->Has(letter); i++) {
            if (fallbacks[i] && fallbacks[i]->Has(letter)) font = fallbacks[i];
        }
        if (font == current) continue;
        current->ShapeRun(text, start, before, size, line);
        current = font;
        start = before;
    }
    current->ShapeRun(text, start, text.size(), size, line);
    return line;
}

void Font::ShapeRun(std::string_view text, size_t from, size_t to, int size, TextLine& line) {
    if (from == to) return;
    face->SetSize(size);
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(from),
                       static_cast<int>(to - from));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(face->shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; i++) {
        Vector2 offset(places[i].x_offset, places[i].y_offset);
        line.letters.push_back(
            {&Draw(glyphs[i].codepoint, size), Vector2(line.width, 0) + offset / 64.0f, glyphs[i].cluster});
        line.width += static_cast<float>(places[i].x_advance) / 64;
    }
    hb_buffer_destroy(buffer);
}

void AddText(MeshData& sheet, const TextLine& line, const Vector2& pen, const Color& color) {
    for (const PlacedLetter& letter : line.letters) {
        Rect place = letter.letter->place;
        place.x += pen.x + letter.pen.x;
        place.y += pen.y + letter.pen.y;
        if (place.width > 0) AddQuad(sheet, place, letter.letter->picture, color);
    }
}

const Letter& Font::Draw(uint32_t glyph, int size) {
    auto [known, isNew] = letters.try_emplace({glyph, size});
    if (!isNew) return known->second;
    FT_Load_Glyph(face->face, glyph, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT);
    const FT_GlyphSlot slot = face->face->glyph;
    const FT_Bitmap& drawn = slot->bitmap;
    int width = static_cast<int>(drawn.width), height = static_cast<int>(drawn.rows);
    known->second.place = {static_cast<float>(slot->bitmap_left),
                           static_cast<float>(slot->bitmap_top - height), static_cast<float>(width),
                           static_cast<float>(height)};
    known->second.picture = Sheet().Add(drawn.buffer, drawn.pitch, width, height);
    return known->second;
}

}  // namespace keepfront
