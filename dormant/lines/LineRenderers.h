#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/Picture.h"

namespace keepfront {

// What both lines share: a sprite along their length, or a part of it.
class SpriteLine : public Graphic {
public:
    Sprite* GetSprite() const { return sprite; }
    void SetSprite(Sprite* value);
    float Width() const { return width; }
    void SetWidth(float value);
    FIELDS_OF(Graphic, sprite, hasCustomUV, customUV, width)

protected:
    Ref<Sprite> sprite;
    bool hasCustomUV = false;
    Vector4 customUV{0, 0, 1, 1};  // from the lower left to the upper right, as parts of the sprite
    float width = 1;

    Vector4 UV() const;
    // The corners on both sides of a place on the line.
    void AddPair(UiMesh& mesh, const Vector2& plus, const Vector2& minus, float u, const Vector4& uv) const;
    void Begin(UiMesh& mesh) const;
};

// A line through points, with sharp joints, that may close.
class UILineRenderer : public SpriteLine {
public:
    int NumPositions() const { return static_cast<int>(positions.size()); }
    const Vector2& GetPosition(int index) const { return positions.at(index); }
    void SetPositions(std::vector<Vector2> value);
    bool Loop() const { return loop; }
    void SetLoop(bool value);

    static Vector2 Intersection(const Vector2& p1, const Vector2& d1, const Vector2& p2, const Vector2& d2);

    void Fill(UiMesh& mesh) const override;
    FIELDS_OF(SpriteLine, positions, loop)

private:
    std::vector<Vector2> positions;
    bool loop = false;
};

ENUM(CapType, Centered, Inner, Outer)

struct CapData {
    CapType type = CapType::Centered;
    float length = 0;    // along the line
    float uvLength = 0;  // its share of the picture
    FIELDS(type, length, uvLength)
};

// One straight line. Its ends may keep their share of the picture while the middle stretches.
class UIStraightLineRenderer : public SpriteLine {
public:
    bool hasStartCap = false, hasEndCap = false;
    CapData startCapData, endCapData;

    const Vector2& StartPoint() const { return start; }
    const Vector2& EndPoint() const { return end; }
    void SetStartPoint(const Vector2& value) { SetPoint(start, value); }
    void SetEndPoint(const Vector2& value) { SetPoint(end, value); }

    void Fill(UiMesh& mesh) const override;
    FIELDS_OF(SpriteLine, start, end, hasStartCap, startCapData, hasEndCap, endCapData)

private:
    Vector2 start{0}, end{0};

    void SetPoint(Vector2& point, const Vector2& value);
};

}  // namespace keepfront
