#pragma once

#include "engine/ui/Graphic.h"

namespace keepfront {

// How a plate looks. content/ui/plates.json names those of the game: "plate", "key", "lamp", "card" ...
struct PlateLook {
    Color top, bottom;  // its face
    Color edge;         // bright on top, fading to a quarter at the bottom
    float edgeWidth = 0;
    float cut = 0;   // of the corners, at 45 degrees
    float foot = 0;  // what can be pressed stands on one
    Color footColor;
    float opacity = 1;  // of the face
    bool shadow = true;
    FIELDS(top, bottom, edge, edgeWidth, cut, foot, footColor, opacity, shadow)
};

// The octagon that everything stands on: a face with a lit edge, a foot, a soft shadow, a ring round it when
// it is chosen. Drawn by the shader from a few numbers, sharp at any size.
class Plate : public Graphic {
public:
    const std::string& Look() const { return look; }
    void SetLook(const std::string& name);
    void SetFaceColors(const Color& top, const Color& bottom);  // instead of the look's; white clears them
    void SetRing(const Color& value);                           // transparent: none
    void SetSunk(float value);                                  // 0 to 1: the face goes down onto its foot

    void Fill(UiMesh& mesh) const override;
    bool Hits(const Vector2& local) const override;

    // "corners" says which are cut, from the upper left on clockwise: "1111".
    FIELDS_OF(Graphic, look, corners, ring, cut)
    ACTIONS(SetLook, SetSunk)

private:
    std::string look = "plate", corners = "1111";
    Color ring{1, 1, 1, 0};
    float cut = -1;  // instead of the look's
    std::optional<std::array<Color, 2>> face;
    float sunk = 0;
};

// Slanted strokes: one is one wave, level or rank.
class Strokes : public Graphic {
public:
    void SetCount(int value, int of);
    void Fill(UiMesh& mesh) const override;
    FIELDS_OF(Graphic, count, of, height)

private:
    int count = 0, of = 0;
    float height = 30;
};

}  // namespace keepfront
