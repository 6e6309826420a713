/*
 * Writes values of an element into the texture coordinates of its mesh, or moves the vertices
 * themselves. Each effect changes the mesh in place in ModifyMesh. Where Mapped is used, only one
 * half of a set is replaced, so two effects can share it, one in XY and one in ZW;
 * BlurParametersAsUV1 takes all four components.
 */
#include "dormant/ui/MeshEffects.h"

#include "engine/core/Random.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(BlurParametersAsUV1)
COMPONENT(CustomVectorAsUV)
COMPONENT(NormalizedPositionInRectAsUV1)
COMPONENT(RandomValueAsUV1)
COMPONENT(ShearRect)
COMPONENT(SpriteSizeAsUV)

static Vector4& Channel(UiVertex& vertex, UVChannel channel) {
    return vertex.uv[static_cast<size_t>(channel)];
}

static Vector4 Mapped(Vector4 uv, UVMapping mapping, const Vector2& pair) {
    return mapping == UVMapping::XY ? Vector4(pair, uv.z, uv.w) : Vector4(uv.x, uv.y, pair);
}

void BlurParametersAsUV1::ModifyMesh(UiMesh& mesh) {
    for (UiVertex& vertex : mesh.vertices) vertex.uv[1] = {weight, saturation, blurRadius, blurSmoothness};
}

Vector4 CustomVectorAsUV::SetUV(Vector4 uv) const {
    return {overwriteX ? x : uv.x, overwriteY ? y : uv.y, overwriteZ ? z : uv.z, overwriteW ? w : uv.w};
}

void CustomVectorAsUV::ModifyMesh(UiMesh& mesh) {
    for (UiVertex& vertex : mesh.vertices) Channel(vertex, uvChannel) = SetUV(Channel(vertex, uvChannel));
}

void NormalizedPositionInRectAsUV1::ModifyMesh(UiMesh& mesh) {
    const RectTransform& rect = GetRectTransform();
    // The size is a divisor below, so an empty rectangle leaves the mesh as it is.
    if (!IsWorking() || rect.Size().x <= 0 || rect.Size().y <= 0) return;
    for (UiVertex& vertex : mesh.vertices) {
        // Positions count from the pivot: at pivot 0.5, width 200 and scale 1, x = -100 gives 0.5
        // - 0.5 = 0 and x = 100 gives 1. The scale works around the pivot; offset is added
        // unscaled.
        vertex.uv[1] =
            Mapped(vertex.uv[1], mapping, rect.Pivot() + offset + vertex.position / rect.Size() * scale);
    }
}

void RandomValueAsUV1::ModifyMesh(UiMesh& mesh) {
    // Drawn before the loop, so that all vertices carry the same pair.
    float x = Random::Cosmetic().Range(range.x, range.y), y = Random::Cosmetic().Range(range.x, range.y);
    for (UiVertex& vertex : mesh.vertices) vertex.uv[1] = Mapped(vertex.uv[1], UVMapping::XY, {x, y});
}

void ShearRect::ModifyMesh(UiMesh& mesh) {
    if (!IsWorking()) return;
    for (UiVertex& vertex : mesh.vertices) {
        vertex.position.x += vertex.position.y * horizontalShear * 0.01f;
        // Uses the x just moved: (10, 100) with shears of 20 and 10 becomes x = 10 + 20 = 30, then
        // y = 100 + 3 = 103.
        vertex.position.y += vertex.position.x * verticalShear * 0.01f;
    }
}

Vector4 SpriteSizeAsUV::GetRect(Vector4 uv) const {
    const Picture* image = Get<Picture>();
    const Sprite* sprite = image ? image->GetSprite() : nullptr;
    return sprite ? Mapped(uv, mapping, {sprite->pixels.width, sprite->pixels.height}) : uv;
}

void SpriteSizeAsUV::ModifyMesh(UiMesh& mesh) {
    for (UiVertex& vertex : mesh.vertices) Channel(vertex, uvChannel) = GetRect(Channel(vertex, uvChannel));
}

}  // namespace keepfront
