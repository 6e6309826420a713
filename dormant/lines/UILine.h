#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Gradient.h"
#include "engine/ui/Graphic.h"

namespace keepfront {

ENUM(LineType, Continuous, Dotted)

// A line through points of the element's own space: in one piece with a texture along its length, or as
// separate pieces that each begin the texture anew. Its colour is the graphic's times the gradient's along
// the way.
class UILine : public Graphic {
public:
    Ref<Material> uiLineMaterial;  // each line makes its own copy
    float width = 1, textureWidth = 1, textureOffset = 0;
    std::vector<Vector2> positions;
    LineType lineType = LineType::Continuous;
    Gradient gradient;

    Texture* GetTexture() const { return texture; }
    void SetTexture(Texture* value);

    // Which part of it is seen, if its material knows _CutOut.
    float GetFill() const { return fill; }
    void SetFill(float value);

    static std::vector<float> GetNormalizedDistance(const std::vector<Vector2>& points);
    std::vector<float> GetSegmentDistance(const std::vector<Vector2>& points) const;
    static std::vector<Vector2> GetInflationVectors(const std::vector<Vector2>& points);
    float GetNormalizedDistanceAtPoint(int index) const;
    static Vector2 PerpCCW(const Vector2& v) { return {-v.y, v.x}; }
    static Vector2 PerpCW(const Vector2& v) { return {v.y, -v.x}; }

    void Fill(UiMesh& mesh) const override;
    FIELDS_OF(Graphic, uiLineMaterial, texture, width, textureWidth, textureOffset, positions, lineType,
              gradient, fill)

protected:
    void OnWake() override;

private:
    Ref<Texture> texture;
    std::unique_ptr<Material> ownMaterial;
    float fill = 1;

    void MakeMaterial();
    void AddPair(UiMesh& mesh, const Vector2& at, const Vector2& across, const Color& ink,
                 const Vector4& uv) const;
};

}  // namespace keepfront
