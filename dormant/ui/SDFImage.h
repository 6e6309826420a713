#pragma once

#include "engine/ui/Picture.h"

namespace keepfront {

// A picture drawn from distances to its edge: an icon, or a texture that holds them. It can grow, soften,
// have an outline and dissolve.
class SDFImage : public Picture {
public:
    float Dilate() const { return dilate; }
    float Smoothness() const { return smoothness; }
    bool UseOutline() const { return useOutline; }
    const Color& OutlineColor() const { return outlineColor; }
    float OutlineWidth() const { return outlineWidth; }
    void SetDilate(float value);
    void SetSmoothness(float value);
    void SetUseOutline(bool value);
    void SetOutlineColor(const Color& value);
    void SetOutlineWidth(float value);

    void Fill(UiMesh& mesh) const override;
    FIELDS_OF(Picture, dilate, smoothness, fadeIn, fadeOut, noiseStrength, noiseScale, useOutline,
              outlineColor, outlineWidth)

protected:
    void OnEnable() override;

private:
    float dilate = 0, smoothness = 0.001f, fadeIn = 0, fadeOut = 1, noiseStrength = 1, noiseScale = 1;
    bool useOutline = false;
    Color outlineColor{0, 0, 0, 1};
    float outlineWidth = 0.05f;
};

}  // namespace keepfront
