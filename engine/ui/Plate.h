#pragma once

#include "engine/ui/Graphic.h"

#include <optional>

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

    static const PlateLook& Find(const std::string& name);
};

// The octagon that everything stands on: a face with a lit edge, a foot, a soft shadow, a ring round it when
// it is chosen. Drawn by the shader from a few numbers, sharp at any size.
class Plate : public Graphic {
public:
    const std::string& Look() const { return look; }
    void SetLook(const std::string& name);
    // Instead of the look's. They may be clear; if both are, the look's come back.
    void SetFaceColors(const Color& top, const Color& bottom);
    void SetRing(const Color& value);  // transparent: none
    void SetSunk(float value);         // 0 to 1: the face goes down onto its foot

    void Fill(UiMesh& mesh) const override;
    bool Hits(const Vector2& local) const override;

    // "corners" says which are cut, from the upper left on clockwise: "1111".
    FIELDS_OF(Graphic, look, corners, ring, cut, foot, top, bottom, shadow)
    ACTIONS(SetLook, SetSunk)

private:
    std::string look = "plate", corners = "1111";
    Color ring{1, 1, 1, 0};
    float cut = -1, foot = -1;  // instead of the look's
    std::optional<Color> top, bottom;
    bool shadow = true;
    float sunk = 0;
};

// A doctrine's octagon: two colours from the upper left to the lower right, with a light line inside the
// edge.
class Medal : public Graphic {
public:
    void SetColors(const Color& first, const Color& second);
    void Fill(UiMesh& mesh) const override;
    FIELDS_OF(Graphic, first, second)

private:
    Color first, second;
};

// Octagons in octagons, as the depths on a sea chart: the ground of everything printed.
class DepthLines : public Graphic {
public:
    void Fill(UiMesh& mesh) const override;
    FIELDS_OF(Graphic, middle, count, cut)

private:
    Vector2 middle{0.5f, 0.44f};  // from the lower left
    int count = 5;
    float cut = 16;  // of the corners of the element, beyond which nothing is seen
};

// Slanted strokes: one is one wave, level or rank.
class Strokes : public Graphic {
public:
    void SetCount(int value, int of);
    void SetSprite(std::string path);
    Vector2 PreferredSize(float width = 0) const override;
    void Fill(UiMesh& mesh) const override;
    FIELDS_OF(Graphic, sprite, count, of, height)

private:
    std::string sprite = "icons/stroke";
    int count = 0, of = 0;
    float height = 30;
};

}  // namespace keepfront
