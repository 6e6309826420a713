/*
 * Draws a sprite, a plain colour or a whole texture into the mesh of its element. Picture first
 * finds its place, has the sprite made ready for the size shown, and then hands one face to the
 * helper for its type. RawPicture puts its texture on a single quad. Setters mark the vertices,
 * and the shapes are worked out in Fill.
 */
#include "engine/ui/Picture.h"

#include "engine/text/Font.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PictureShapes.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Picture)
COMPONENT(RawPicture)

void Picture::SetSprite(Sprite* value) {
    sprite = value;
    SetVerticesDirty();
}

void Picture::SetFillAmount(float value) {
    // Clamped before the comparison, so setting 1.5 on a full picture changes nothing and draws
    // nothing anew.
    value = std::clamp(value, 0.0f, 1.0f);
    if (std::exchange(fillAmount, value) != value) SetVerticesDirty();
}

void Picture::SetType(PictureType value) {
    pictureType = value;
    SetVerticesDirty();
}

// Zero without a sprite, which the layout takes as no answer and uses the given size.
Vector2 Picture::PreferredSize(float) const { return sprite ? sprite->size : Vector2(0); }

static Rect Fitted(const Rect& rect, const Vector2& size) {
    if (size.x <= 0 || size.y <= 0) return rect;
    // The smaller ratio keeps the whole sprite inside: 100 by 50 in a rect of 200 by 200 is
    // doubled to 200 by 100, with 50 left free above and below.
    float scale = std::min(rect.width / size.x, rect.height / size.y);
    Vector2 fits = size * scale;
    return {rect.x + (rect.width - fits.x) / 2, rect.y + (rect.height - fits.y) / 2, fits.x, fits.y};
}

Rect Picture::Place() const {
    Rect rect = GetRectTransform().GetRect();
    return sprite && preserveAspect ? Fitted(rect, sprite->size) : rect;
}

bool Picture::Prepare() const {
    if (!sprite) return false;
    const Canvas* canvas = GetRectTransform().GetCanvas();
    // The length of the world matrix's y axis is the scale in height, also when the element is
    // turned. A place 50 high at scale 1 on a canvas with factor 2 asks for 100.
    float scale = glm::length(Vector3(GetTransform().ToWorld()[1])) * (canvas ? canvas->ScaleFactor() : 1);
    return sprite->ShowAt(Place().height * scale);
}

void Picture::Fill(UiMesh& mesh) const {
    Rect rect = Place();
    if (!sprite) return FillPart(mesh, {rect, {}, color, UiInk::Plain});
    // Comes before the sprite's texture and picture are read below; whether it took time does not
    // matter here.
    Prepare();
    UiInk ink = InkOf(*sprite);
    // The shared sheets of letters and pictures are told apart by the ink alone; other textures
    // have to be named in the mesh.
    if (ink == UiInk::Texture) mesh.texture = sprite->texture;
    PictureFace face{rect, sprite->Picture(), color, ink};
    switch (pictureType) {
        case PictureType::Simple:
            return mesh.AddQuad(face.place, face.picture, color, ink);
        case PictureType::Sliced:
            return AddSlices(mesh, face, sprite->size, sprite->border);
        case PictureType::Tiled:
            return AddTiles(mesh, face, sprite->size);
        case PictureType::Filled:
            return FillPart(mesh, face);
    }
}

void Picture::FillPart(UiMesh& mesh, const PictureFace& face) const {
    if (pictureType != PictureType::Filled)
        return mesh.AddQuad(face.place, face.picture, face.color, face.ink);
    // Relies on the order of FillMethod: whatever follows Vertical is drawn as a sector.
    if (fillMethod > FillMethod::Vertical) {
        return AddSector(mesh, face, {fillMethod, fillOrigin, fillClockwise}, fillAmount);
    }
    Rect part{0, 0, 1, 1};
    bool isUpright = fillMethod == FillMethod::Vertical, fromEnd = fillOrigin > 0;
    (isUpright ? part.height : part.width) = fillAmount;
    // An amount of 0.3 from the far end covers 0.7 to 1.
    if (fromEnd) (isUpright ? part.y : part.x) = 1 - fillAmount;
    AddPart(mesh, face, part);
}

UiInk Picture::InkOf(const Sprite& sprite) {
    // Compares addresses: a sprite belongs to a sheet only if it points at that very texture.
    return sprite.texture == &Font::Letters().texture      ? UiInk::Letter
           : sprite.texture == &Sprite::Pictures().texture ? UiInk::Picture
                                                           : UiInk::Texture;
}

void RawPicture::SetTexture(Texture* value) {
    texture = value;
    SetVerticesDirty();
}

void RawPicture::Fill(UiMesh& mesh) const {
    mesh.texture = texture;
    // What a camera drew begins with its lowest row, a picture with the top one.
    bool isDrawn = dynamic_cast<RenderTexture*>(texture.Get());
    // Turned over for textures that begin with the top row: the full uvRect becomes y 1 with
    // height -1.
    Rect picture = isDrawn ? uvRect : Rect{uvRect.x, 1 - uvRect.y, uvRect.width, -uvRect.height};
    mesh.AddQuad(GetRectTransform().GetRect(), picture, color, texture ? UiInk::Texture : UiInk::Plain);
}

}  // namespace keepfront
