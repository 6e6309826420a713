#pragma once

#include "engine/core/Enum.h"
#include "ui/toolkit/effects/UiMeshEffect.h"

namespace keepfront {

ENUM(UVChannel, UV0, UV1, UV2, UV3)
ENUM(UVMapping, XY, ZW)  // the first two components of a set, or the last two

class BlurParametersAsUV1 : public UiMeshEffect {
public:
    void SetWeight(float value) { Set(weight, value); }
    void SetSaturation(float value) { Set(saturation, value); }
    void SetBlurRadius(float value) { Set(blurRadius, value); }
    void SetBlurSmoothness(float value) { Set(blurSmoothness, value); }
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(weight, saturation, blurRadius, blurSmoothness)

private:
    float weight = 0, saturation = 0, blurRadius = 0, blurSmoothness = 0;
};

class CustomVectorAsUV : public UiMeshEffect {
public:
    void SetX(float value) { Set(x, value); }
    void SetY(float value) { Set(y, value); }
    void SetZ(float value) { Set(z, value); }
    void SetW(float value) { Set(w, value); }
    Vector4 SetUV(Vector4 uv) const;
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(uvChannel, overwriteX, overwriteY, overwriteZ, overwriteW, x, y, z, w)

private:
    UVChannel uvChannel = UVChannel::UV1;
    bool overwriteX = false, overwriteY = false, overwriteZ = false, overwriteW = false;
    float x = 0, y = 0, z = 0, w = 0;
};

// Where a corner lies in the element's rectangle, from (0, 0) at the lower left to (1, 1).
class NormalizedPositionInRectAsUV1 : public UiMeshEffect {
public:
    const Vector2& Scale() const { return scale; }
    void SetScale(const Vector2& value) { scale = value; }
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(mapping, scale, offset)

private:
    UVMapping mapping = UVMapping::ZW;
    Vector2 scale{1}, offset{0};
};

// Two draws for the whole element, new ones each time that it is filled.
class RandomValueAsUV1 : public UiMeshEffect {
public:
    void SetVector(const Vector4& value) { Set(range, Vector2(value)); }
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(range)

private:
    Vector2 range{0, 1};
};

// Leans the mesh by so many percent: sideways first, then upward from where it leans to.
class ShearRect : public UiMeshEffect {
public:
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(horizontalShear, verticalShear)

private:
    float horizontalShear = 0, verticalShear = 0;
};

// How large the sprite is in its texture, in pixels.
class SpriteSizeAsUV : public UiMeshEffect {
public:
    Vector4 GetRect(Vector4 uv) const;
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(mapping, uvChannel)

private:
    UVMapping mapping = UVMapping::ZW;
    UVChannel uvChannel = UVChannel::UV1;
};

}  // namespace keepfront
