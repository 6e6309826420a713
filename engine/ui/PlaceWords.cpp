// The short words for places in templates.

#include "engine/scene/ObjectMember.h"
#include "engine/ui/RectTransform.h"

#include <sstream>

namespace keepfront {

// The cast isn't checked. It relies on the members below being registered for RectTransform.
static RectTransform& At(Component& component) { return static_cast<RectTransform&>(component); }

// An element that is stretched has no size of its own there yet.
static void Anchor(RectTransform& rect, const Vector2& min, const Vector2& max, const Vector2& pivot) {
    Vector2 size = rect.SizeDelta();
    for (int i = 0; i < 2; i++) {
        // On a stretched axis the size is added to the span between the anchors, so 0 fills just
        // that span, while 100 left from before would stand out by 100.
        if (min[i] != max[i]) size[i] = 0;
    }
    rect.SetAnchors(min, max);
    rect.SetPivot(pivot);
    rect.SetSizeDelta(size);
}

// Where the words leave a direction open, "stretch" takes all of it, and otherwise the middle does.
static void ReadAnchor(const JsonReader& from, Component& component) {
    // A list gives the anchors outright: lower x and y, then upper x and y, with the pivot in the
    // middle.
    if (from.IsList()) {
        std::array<float, 4> shares{};
        Read(from, shares);
        return Anchor(At(component), {shares[0], shares[1]}, {shares[2], shares[3]}, Vector2(0.5f));
    }
    std::string text, word;
    from.Read(text);
    std::optional<float> x, y;
    bool stretches = false;
    for (std::istringstream words(text); words >> word;) {
        bool isAcross = word == "left" || word == "center" || word == "right";
        bool isUpright = word == "bottom" || word == "middle" || word == "top";
        // Both "left right" and "center left" name one direction twice. The element is only
        // changed after the last word, so a mistake leaves it as it was.
        if ((isAcross && x) || (isUpright && y)) {
            return from.Mistake(fmt::format("'{}' says two places", text));
        } else if (isAcross) {
            x = word == "left" ? 0.0f : word == "right" ? 1.0f : 0.5f;
        } else if (isUpright) {
            y = word == "bottom" ? 0.0f : word == "top" ? 1.0f : 0.5f;
        } else if (word == "stretch") {
            stretches = true;
        } else {
            return from.Mistake(fmt::format("'{}' is no place", word));
        }
    }
    // "top" gives (0.5, 1) for both anchors. "top stretch" gives (0, 1) and (1, 1), and the pivot
    // between them, (0.5, 1), makes the element hang from the top edge.
    Vector2 min(x.value_or(stretches ? 0 : 0.5f), y.value_or(stretches ? 0 : 0.5f));
    Vector2 max(x.value_or(stretches ? 1 : 0.5f), y.value_or(stretches ? 1 : 0.5f));
    Anchor(At(component), min, max, (min + max) / 2.0f);
}

static Vector2 ReadPair(const JsonReader& from) {
    Vector2 value{0};
    ReadJson(from, value);
    return value;
}

// One number for all sides, or left, right, top, bottom. Only where the element is stretched.
static void ReadInset(const JsonReader& from, Component& component) {
    std::array<float, 4> sides{};
    if (from.IsList()) {
        Read(from, sides);
    } else {
        from.Read(sides[0]);
        sides.fill(sides[0]);
    }
    auto [left, right, top, bottom] = sides;
    RectTransform& rect = At(component);
    Vector2 min = rect.OffsetMin(), max = rect.OffsetMax();
    // Offsets grow to the right and upward, so an inset of 10 from the right is -10. An axis that
    // isn't stretched keeps its offsets.
    if (rect.AnchorMin().x != rect.AnchorMax().x) min.x = left, max.x = -right;
    if (rect.AnchorMin().y != rect.AnchorMax().y) min.y = bottom, max.y = -top;
    rect.SetOffsetMin(min);
    rect.SetOffsetMax(max);
}

// An inset needs the anchors to be in place. Read before them, it may find no stretched axis, or
// lose its size when Anchor sets that to 0.
[[maybe_unused]] static const bool registered = RegisterObjectMembers({
    {"anchor", &TypeOf<RectTransform>(), ReadAnchor},
    {"pivot", &TypeOf<RectTransform>(), [](auto& from, auto& to) { At(to).SetPivot(ReadPair(from)); }},
    {"size", &TypeOf<RectTransform>(), [](auto& from, auto& to) { At(to).SetSizeDelta(ReadPair(from)); }},
    {"at", &TypeOf<RectTransform>(),
     [](auto& from, auto& to) { At(to).SetAnchoredPosition(ReadPair(from)); }},
    {"inset", &TypeOf<RectTransform>(), ReadInset},
});

}  // namespace keepfront
