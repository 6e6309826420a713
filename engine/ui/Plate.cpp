/*
 * Fills the meshes of plates, medals, depth lines and strokes. The first three are one quad each,
 * whose uv sets carry the numbers that the shader draws from; strokes are a row of sprite quads. A
 * plate takes what it isn't given itself from a named look in ui/plates.json. The setters only
 * store a value and mark the vertices dirty, and Fill reads the fields when the mesh is made
 * again.
 */
#include "engine/ui/Plate.h"

#include "engine/core/ProcessState.h"
#include "engine/ui/Looks.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Sprite.h"

namespace keepfront {

COMPONENT(Plate)
COMPONENT(Medal)
COMPONENT(DepthLines)
COMPONENT(Strokes)

struct PlateLooks : Looks<PlateLook> {
    PlateLooks() : Looks("ui/plates.json") {}
};

const PlateLook& PlateLook::Find(const std::string& name) {
    static ProcessState<PlateLooks> looks;
    return looks->Find(name);
}

void Plate::SetLook(const std::string& name) {
    if (name == look) return;
    look = name;
    SetVerticesDirty();
}

void Plate::SetFaceColors(const Color& newTop, const Color& newBottom) {
    bool areClear = newTop.a <= 0 && newBottom.a <= 0;
    top = areClear ? std::nullopt : std::optional(newTop);
    bottom = areClear ? std::nullopt : std::optional(newBottom);
    SetVerticesDirty();
}

void Plate::SetRing(const Color& value) {
    // Stores and compares in one step, so that setting the same colour again makes no new mesh.
    if (std::exchange(ring, value) != value) SetVerticesDirty();
}

void Plate::SetSunk(float value) {
    if (std::exchange(sunk, value) != value) SetVerticesDirty();
}

// Puts three bytes into one float, red lowest. The most is 2^24 - 1, which a float still holds
// exactly. Red 1, green 0.5 and blue 0 give 255 + 128 * 256 = 33023. Alpha is left out and has to
// travel elsewhere.
static float Packed(const Color& color) {
    auto byte = [](float value) { return std::floor(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(color.r) + byte(color.g) * 256 + byte(color.b) * 65536;
}

// Rounds to whole steps and caps them, so that a value can't run into the one packed above it. A
// cut of 10 at 8 steps per unit is 80, and 2047 steps end just below 256 units.
static float Steps(float value, float perUnit, float most) {
    return std::clamp(std::floor(value * perUnit + 0.5f), 0.0f, most);
}

void Plate::Fill(UiMesh& mesh) const {
    const PlateLook& known = PlateLook::Find(look);
    Rect rect = GetRectTransform().GetRect();
    if (rect.width <= 0 || rect.height <= 0) return;  // not even its edge
    // One bit for each corner, the first character lowest: "1111" is 15 and "1000" is 1.
    // Characters that are missing count as not cut.
    float isCut = 0;
    for (size_t i = 0; i < 4 && i < corners.size(); i++)
        isCut += corners[i] == '1' ? std::exp2(static_cast<float>(i)) : 0;
    // Room for the shadow and the ring.
    float around = known.shadow ? 36 : ring.a > 0 ? 12 : 1;
    Vector2 half(rect.width / 2, rect.height / 2), middle(rect.x + half.x, rect.y + half.y);
    // A cut longer than half the shorter side would run into the one opposite.
    float most = std::min(half.x, half.y);
    Color above = top.value_or(known.top), below = bottom.value_or(known.bottom);
    size_t first = mesh.vertices.size();
    mesh.AddQuad({rect.x - around, rect.y - around, rect.width + 2 * around, rect.height + 2 * around}, {},
                 color, UiInk::Plate);
    // The packed numbers are the same at each vertex, so they reach every pixel unchanged; blended
    // ones couldn't be unpacked. Only the way from the middle in uv[0] varies.
    for (size_t i = first; i < mesh.vertices.size(); i++) {
        UiVertex& vertex = mesh.vertices[i];
        vertex.uv[0] = Vector4(vertex.position - middle, half);
        vertex.uv[1] = {Packed(above), Packed(below), Packed(known.edge), Packed(known.footColor)};
        // No ring is -1, since 0 is already black. Next come the cut in 11 bits, the corners in 4
        // and the shadow in 1: a cut of 10, all corners and a shadow make 80 + 30720 + 32768 =
        // 63568. The factors here have to match the caps given to Steps.
        vertex.uv[2] = {ring.a > 0 ? Packed(ring) : -1,
                        Steps(std::min(cut >= 0 ? cut : known.cut, most), 8, 2047) + isCut * 2048 +
                            (known.shadow && shadow ? 32768 : 0),
                        Steps(known.edgeWidth, 16, 255) + Steps(foot >= 0 ? foot : known.foot, 8, 2047) * 256,
                        Steps(sunk, 255, 255) + Steps(known.opacity * above.a, 255, 255) * 256 +
                            Steps(known.opacity * below.a, 255, 255) * 65536};
    }
}

bool Plate::Hits(const Vector2& local) const {
    Rect rect = GetRectTransform().GetRect();
    // Distance from the middle along each axis, which folds the four corners into one.
    Vector2 half(rect.width / 2, rect.height / 2), off = glm::abs(local - Vector2(rect.x, rect.y) - half);
    float known = cut >= 0 ? cut : PlateLook::Find(look).cut;
    // Along a cut of 45 degrees the gaps to the two nearest sides add up to the cut. With halves
    // of 50 and 20 and a cut of 10, (45, 15) from the middle has 5 + 5 and is hit, while (48, 18)
    // has 2 + 2 and is not. Points outside the rectangle are for the caller to sort out, as
    // EventSystem::Raycast does.
    return half.x - off.x + half.y - off.y >= std::min(known, std::min(half.x, half.y));
}

void Medal::SetColors(const Color& newFirst, const Color& newSecond) {
    first = newFirst;
    second = newSecond;
    SetVerticesDirty();
}

// A face for the shader, which finds the way from the middle of the element in its first set.
static std::span<UiVertex> AddFace(UiMesh& mesh, const Rect& rect, const Color& color, UiInk ink,
                                   Vector2 middle) {
    size_t start = mesh.vertices.size();
    mesh.AddQuad(rect, {}, color, ink);
    // The span looks into the mesh's own vertices, so it holds only until more are added.
    std::span<UiVertex> made(mesh.vertices.begin() + start, mesh.vertices.end());
    for (UiVertex& vertex : made) {
        vertex.uv[0] =
            Vector4(vertex.position - Vector2(rect.x, rect.y) - middle * Vector2(rect.width, rect.height),
                    rect.width / 2, rect.height / 2);
    }
    return made;
}

void Medal::Fill(UiMesh& mesh) const {
    for (UiVertex& vertex : AddFace(mesh, GetRectTransform().GetRect(), color, UiInk::Medal, Vector2(0.5f)))
        vertex.uv[1] = {Packed(first), Packed(second), 0, 0};
}

void DepthLines::Fill(UiMesh& mesh) const {
    for (UiVertex& vertex : AddFace(mesh, GetRectTransform().GetRect(), color, UiInk::DepthLines, middle))
        vertex.uv[1] = {middle.x, middle.y, static_cast<float>(count), cut};
}

void Strokes::SetCount(int value, int newOf) {
    count = value;
    of = newOf;
    SetVerticesDirty();
}

void Strokes::SetSprite(std::string path) {
    sprite = std::move(path);
    SetVerticesDirty();
}

Vector2 Strokes::PreferredSize(float) const {
    int all = std::max(count, of);
    // Each stroke moves on by 0.54 of the height, but the last takes only its width of 0.44, hence
    // 0.1 less. Three strokes at a height of 30 are 1.52 * 30 = 45.6 wide.
    return {(all * 0.54f - 0.24f + 0.14f) * height, height};
}

void Strokes::Fill(UiMesh& mesh) const {
    static constexpr float Wide = 0.44f, Step = 0.54f;
    const Sprite* stroke = Assets::Load<Sprite>(sprite);
    if (!stroke) return;
    Rect rect = GetRectTransform().GetRect(),
         place{rect.x + (rect.width - PreferredSize().x) / 2, rect.y + (rect.height - height) / 2,
               Wide * height, height};
    for (int i = 0; i < std::max(count, of); i++, place.x += Step * height) {
        Color ink = color;
        // Strokes still to come are faint: 2 of 5 draws two in full and three at 0.22. A count
        // above the total draws them all in full.
        if (i >= count) ink.a *= 0.22f;
        mesh.AddQuad(place, stroke->Picture(), ink, UiInk::Letter);
    }
}

}  // namespace keepfront
