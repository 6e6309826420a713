#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Sprite.h"

namespace keepfront {

ENUM(PictureType, Simple, Sliced, Tiled, Filled)
ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)

struct PictureFace;

// Shows a sprite; without one, its colour.
class Picture : public Graphic {
public:
    Sprite* GetSprite() const { return sprite; }
    void SetSprite(Sprite* value);

    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value);
    void SetType(PictureType value);

    // Sees to it that the sprite is there in the size that it will have here. Answers whether that took time.
    bool Prepare() const;

    Vector2 PreferredSize(float width = 0) const override;
    void Fill(UiMesh& mesh) const override;

    FIELDS_OF(Graphic, sprite, pictureType, preserveAspect, fillMethod, fillOrigin, fillClockwise, fillAmount)
    ACTIONS(SetFillAmount)

    static UiInk InkOf(const Sprite& sprite);

protected:
    Ref<Sprite> sprite;
    PictureType pictureType = PictureType::Simple;
    bool preserveAspect = false;
    FillMethod fillMethod = FillMethod::Horizontal;
    int fillOrigin =
        0;  // the side, or the corner, from which it fills; 0 is the left, the bottom, the lower left
    bool fillClockwise = true;
    float fillAmount = 1;

private:
    Rect Place() const;
    void FillPart(UiMesh& mesh, const PictureFace& face) const;
};

// Shows any texture, also one that a camera draws into.
class RawPicture : public Graphic {
public:
    Texture* GetTexture() const { return texture; }
    void SetTexture(Texture* value);
    Rect uvRect{0, 0, 1, 1};
    FIELDS_OF(Graphic, texture, uvRect)

    void Fill(UiMesh& mesh) const override;

private:
    Ref<Texture> texture;
};

}  // namespace keepfront
