/*
 * Finds typefaces on disk, lays out text with them and draws their glyphs on first use. Shape cuts
 * a text into runs by the typeface that has each letter, ShapeRun has HarfBuzz place the glyphs of
 * a run, and Draw turns a FreeType outline into a distance picture in the atlas that all typefaces
 * share. Measures are in units of the face until they are multiplied by `unit`, which makes them
 * parts of the text size.
 */
#include "engine/text/Font.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/text/DistanceField.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ft.h>

namespace keepfront {

struct FontFace {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    float unit = 1;  // of the face, as a part of the size

    ~FontFace() {
        // The shaper uses the face without owning it, and the face belongs to the library, so they
        // go in this order. Members still null after a failed load do no harm.
        hb_font_destroy(shaper);
        FT_Done_Face(face);
        FT_Done_FreeType(library);
    }
};

static std::filesystem::path FindFile(const std::string& name) {
    // The first match wins, so a file in the content folder goes before one of the system, and the
    // player's own come last.
    const std::filesystem::path folders[] = {Folders::Content() / "fonts", "/usr/share/fonts",
                                             "/usr/local/share/fonts", Folders::PlayersOwn() / "fonts"};
    for (const std::filesystem::path& folder : folders) {
        std::error_code none;  // a folder that only others may read has no font for us
        std::filesystem::recursive_directory_iterator at(
            folder, std::filesystem::directory_options::skip_permission_denied, none);
        for (; at != end(at); at.increment(none)) {
            if (at->path().stem() == name) return at->path();
        }
    }
    return {};
}

// Defined here because the unique_ptr to FontFace can only be destroyed where that type is
// complete.
Font::Font() = default;
Font::~Font() = default;

std::unique_ptr<Font> Font::LoadAsset(const std::string& path) {
    size_t dot = path.find('.');
    // "NotoSansCJK-Bold.2" splits into the file name "NotoSansCJK-Bold" and face number 2; without
    // a dot the number is 0. If "Inter-Medium" isn't found, "Inter-Regular" is tried.
    const std::string name = path.substr(0, dot);
    std::string file = FindFile(name).string();
    // A typeface of a single weight calls it so, however heavy it is.
    if (file.empty()) file = FindFile(name.substr(0, name.find('-')) + "-Regular").string();
    if (file.empty()) {
        Log::Error("fonts: no '{}'", path);
        return nullptr;
    }
    auto font = std::make_unique<Font>();
    font->name = path;
    font->face = std::make_unique<FontFace>();
    FontFace& made = *font->face;
    FT_Init_FreeType(&made.library);
    long number = dot == path.npos ? 0 : std::atol(path.c_str() + dot + 1);
    if (FT_New_Face(made.library, file.c_str(), number, &made.face)) {
        Log::Error("fonts: '{}' is no font", path);
        return nullptr;
    }
    made.unit = 1.0f / made.face->units_per_EM;
    // One unit of the face is one pixel: nothing is rounded.
    FT_Set_Pixel_Sizes(made.face, made.face->units_per_EM, made.face->units_per_EM);
    // Comes after the pixel size is set, since HarfBuzz takes its scale from the face at this
    // moment.
    made.shaper = hb_ft_font_create(made.face, nullptr);
    hb_ft_font_set_load_flags(made.shaper, FT_LOAD_NO_HINTING);
    return font;
}

Atlas& Font::Letters() {
    static ProcessState<Atlas> letters;
    return *letters;
}

bool Font::Has(char32_t letter) const { return FT_Get_Char_Index(face->face, letter) != 0; }

float Font::CapHeight() const {
    // Overwrites the one glyph slot of the face, as each load does, so an outline taken from it
    // earlier is no longer valid.
    FT_Load_Char(face->face, 'H', FT_LOAD_NO_SCALE);
    return static_cast<float>(face->face->glyph->metrics.height) * face->unit;
}

// Reads UTF-8: the first byte tells how many follow, and each of those adds six bits. E2 82 AC
// starts with 2, becomes 0x82 and then 0x20AC. `at` must lie within the text; it moves on by at
// least one byte, and a sequence cut off by the end just stops.
char32_t NextLetter(std::string_view text, size_t& at) {
    auto first = static_cast<uint8_t>(text[at++]);
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t letter = more ? first & (0x3F >> more) : first;
    for (; more > 0 && at < text.size(); more--) letter = letter << 6 | (text[at++] & 0x3F);
    return letter;
}

// Whoever has it: this one, or the first that lends it.
Font& Font::OwnerOf(char32_t letter) {
    if (Has(letter)) return *this;
    for (const std::string& fallback : fallbacks) {
        Font* other = Assets::Load<Font>(fallback);
        if (other && other->Has(letter)) return *other;
    }
    // If nobody has the letter, this typeface shows its own sign for a missing glyph.
    return *this;
}

static bool IsOfNumbers(char32_t letter) {
    return letter < 0x80 && !std::isalpha(static_cast<int>(letter));  // their marks and gaps, too
}

TextLine Font::Shape(std::string_view text) {
    TextLine line;
    Font *current = this, *ofNumbers = this;
    // Looks for the first typeface that lends a letter to this text. With borrowsNumbers, a digit
    // beside a lent letter then joins that letter's run; if nothing is lent, numbers stay here.
    for (size_t at = 0; borrowsNumbers && ofNumbers == this && at < text.size();)
        ofNumbers = &OwnerOf(NextLetter(text, at));
    size_t start = 0;
    auto shape = [&](size_t end) {
        current->ShapeRun(text, start, end, current == this ? 1 : fallbackScale, line);
    };
    for (size_t at = 0; at < text.size();) {
        size_t before = at;
        char32_t letter = NextLetter(text, at);
        Font* font = IsOfNumbers(letter) ? ofNumbers : &OwnerOf(letter);
        if (font == current) continue;
        // The run must be shaped before `current` and `start` change, as the lambda reads both. If
        // the very first letter is lent, this run is empty and ShapeRun returns at once.
        shape(before);
        current = font;
        start = before;
    }
    shape(text.size());
    return line;
}

void Font::ShapeRun(std::string_view text, size_t from, size_t to, float scale, TextLine& line) {
    if (from == to) return;
    hb_buffer_t* buffer = hb_buffer_create();
    // Gets the whole text and not just the run, so that HarfBuzz sees the neighbouring letters and
    // its clusters count bytes from the start of the text.
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(from),
                       static_cast<int>(to - from));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(face->shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    // HarfBuzz answers in 64ths of a pixel, here 64ths of a unit. With 1000 units to the size, an
    // advance of 500 comes as 32000 and ends as 0.5, or 0.45 at a scale of 0.9.
    float unit = face->unit / 64 * scale;
    for (unsigned i = 0; i < count; i++) {
        // After shaping, `codepoint` holds a glyph index of this face, not a character. The
        // pointer stays good while the map grows, since an unordered_map doesn't move its
        // elements.
        line.letters.push_back({.letter = &Draw(glyphs[i].codepoint),
                                .pen = line.width + static_cast<float>(places[i].x_offset) * unit,
                                .rise = static_cast<float>(places[i].y_offset) * unit,
                                .advance = static_cast<float>(places[i].x_advance) * unit,
                                .text = glyphs[i].cluster,
                                .scale = scale});
        line.width += line.letters.back().advance;
    }
    hb_buffer_destroy(buffer);
}

// -- pictures -------------------------------------------------------------------------

// Collects an outline, its curves as short straight pieces.
struct OutlineReader {
    FlatShape shape;
    float unit;

    static Vector2 Point(const FT_Vector* at) { return {at->x, at->y}; }
    void Add(Vector2 at) { shape.ways.back().push_back(at * unit); }
    // Points are stored in pixels; this goes back to units of the face, in which the curves are
    // reckoned.
    Vector2 Last() const { return shape.ways.back().back() / unit; }

    static OutlineReader& Of(void* user) { return *static_cast<OutlineReader*>(user); }
    static int Move(const FT_Vector* to, void* user) {
        Of(user).shape.ways.emplace_back();
        Of(user).Add(Point(to));
        return 0;
    }
    static int Line(const FT_Vector* to, void* user) {
        Of(user).Add(Point(to));
        return 0;
    }
    static int Conic(const FT_Vector* by, const FT_Vector* to, void* user) {
        Vector2 from = Of(user).Last(), b = Point(by), c = Point(to);
        // A curve with one control point equals a cubic whose two lie two thirds of the way from
        // each end towards it.
        return Curve(user, from, glm::mix(from, b, 2 / 3.0f), glm::mix(c, b, 2 / 3.0f), c);
    }
    static int Cubic(const FT_Vector* by, const FT_Vector* then, const FT_Vector* to, void* user) {
        return Curve(user, Of(user).Last(), Point(by), Point(then), Point(to));
    }
    static float Angle(Vector2 from, Vector2 to) {
        return std::abs(std::atan2(from.x * to.y - from.y * to.x, glm::dot(from, to)));
    }
    static int Curve(void* user, Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
        // Each piece turns so little that nobody takes its ends for corners.
        constexpr float Turn = 0.22f;
        // A quarter circle turns 1.57, and 1.57 / 0.22 rounds up to 8 pieces. At least one is
        // made, so that a straight curve still adds its end.
        int pieces = std::clamp(
            static_cast<int>(std::ceil((Angle(b - a, c - b) + Angle(c - b, d - c)) / Turn)), 1, 12);
        for (int i = 1; i <= pieces; i++) {
            float t = static_cast<float>(i) / static_cast<float>(pieces), s = 1 - t;
            Of(user).Add(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
        }
        return 0;
    }
};

const Letter& Font::Draw(uint32_t glyph) {
    // The entry is made before anything is drawn, so a glyph without an outline, such as a space,
    // is remembered as an empty Letter too.
    auto [known, isNew] = letters.try_emplace(glyph);
    if (!isNew) return known->second;
    constexpr float Size = 48, Edge = DistanceField::Reach + 1;  // pixels for the height of a line
    FT_Load_Glyph(face->face, glyph, FT_LOAD_NO_SCALE);
    FT_Outline& outline = face->face->glyph->outline;
    OutlineReader reader{.unit = face->unit * Size};
    FT_Outline_Funcs functions{
        OutlineReader::Move, OutlineReader::Line, OutlineReader::Conic, OutlineReader::Cubic, 0, 0};
    FT_Outline_Decompose(&outline, &functions, &reader);
    if (reader.shape.ways.empty()) return known->second;

    Vector2 low(1e9f), high(-1e9f);
    // TrueType outlines keep the shape on their right, so all ways are reversed. TurnOutermost
    // must wait for that, as it judges by direction.
    bool turns = FT_Outline_Get_Orientation(&outline) == FT_ORIENTATION_TRUETYPE;
    for (auto& way : reader.shape.ways) {
        if (turns) std::ranges::reverse(way);
        for (const Vector2& point : way) {
            low = glm::min(low, point);
            high = glm::max(high, point);
        }
    }
    reader.shape.TurnOutermost();
    // Leaves a margin for the distances to fade out. From x = 2.3 to 30.6, low becomes 2 - 5 = -3
    // and the width ceil(30.6 + 3 + 5) = 39 pixels; `place` takes in the margin as well.
    low = glm::floor(low) - Edge;
    for (auto& way : reader.shape.ways) {
        for (Vector2& point : way) point -= low;
    }
    glm::ivec2 size = glm::ceil(high - low + Edge);
    Image picture(size.x, size.y);
    picture.pixels = DistanceField(reader.shape, size.x, size.y).pixels;
    known->second.picture = Letters().Add(picture);
    known->second.place = {low.x / Size, low.y / Size, static_cast<float>(size.x) / Size,
                           static_cast<float>(size.y) / Size};
    return known->second;
}

}  // namespace keepfront
