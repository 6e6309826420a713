/*
 * Looks for the narrowest lens at which a board, given as boxes, fits between the edges of the
 * screen and the keys on it. Look projects the boxes into an Outline for a lens of 1, so that
 * trying another size is a mere multiplication. FindFit goes from large to small, FindShift moves
 * the picture aside for each size, and FindRise finds the height that goes with it. Nearest turns
 * the result into a move over the ground and repeats, since moving changes the perspective. Parts
 * have to be added before.
 */
#include "presentation/camera/BoardFit.h"

#include "engine/render/OrbitRig.h"

#include <algorithm>
#include <array>

namespace keepfront {

constexpr float Gap = 0.02f;  // between the board and what stands over it

// How low and how high the board reaches, from left to right, as a lens of 1 shows it.
struct BoardFit::Outline {
    static constexpr int Columns = 100;
    float left = 1e9f, right = -1e9f;
    std::vector<std::pair<Vector2, Vector2>> edges;
    std::array<Vector2, Columns> reach;

    float Column(float x) const { return (x - left) / (right - left) * Columns; }
    void Fill() {
        for (const auto& [one, other] : edges) {
            left = std::min({left, one.x, other.x});
            right = std::max({right, one.x, other.x});
        }
        // Without this the rightmost point would fall into column 100, one past the end of reach.
        right += 1e-4f;
        reach.fill({1e9f, -1e9f});
        for (auto [one, other] : edges) {
            if (one.x > other.x) std::swap(one, other);
            const float slope = (other.y - one.y) / std::max(other.x - one.x, 1e-6f);
            for (int i = static_cast<int>(Column(one.x)); i <= static_cast<int>(Column(other.x)); i++) {
                const float width = (right - left) / Columns, from = left + static_cast<float>(i) * width;
                // A straight edge is lowest and highest at its ends, so within a column the two
                // points where it is cut are enough.
                for (float x : {std::max(from, one.x), std::min(from + width, other.x)}) {
                    const float y = one.y + (x - one.x) * slope;
                    reach[i] = {std::min(reach[i].x, y), std::max(reach[i].y, y)};
                }
            }
        }
    }
    Vector2 Between(float from, float to) const {
        const int first = std::max(static_cast<int>(std::floor(Column(from))), 0),
                  last = std::min(static_cast<int>(std::floor(Column(to))), Columns - 1);
        // A low above the high means that nothing is there. Columns beside the outline leave it
        // so: FindRise then skips the key, and Hides finds no overlap.
        Vector2 all(1e9f, -1e9f);
        for (int i = first; i <= last; i++) all = {std::min(all.x, reach[i].x), std::max(all.y, reach[i].y)};
        return all;
    }
};

BoardFit::BoardFit(const OrbitRig& rig, const Vector2& size, const Rect& safe,
                   const std::vector<Rect>& places)
    : pitch(rig.pitch), distance(rig.distance) {
    auto convert = [&](const Rect& rect) {
        // On a screen of 1920 by 1080, pixel (0, 0) becomes (-1.78, -1) and (960, 540) becomes (0,
        // 0).
        const Vector2 corner = Vector2(rect.x, rect.y) * 2.0f - size;
        return Area{corner / size.y, (corner + 2.0f * Vector2(rect.width, rect.height)) / size.y};
    };
    screen = convert(safe);
    for (const Rect& place : places) keys.push_back(convert(place));
}

Vector2 BoardFit::Project(const BoardView& view, const Quaternion& back, const Vector3& place) const {
    const Vector3 seen = back * (place - view.place);
    // The view's place lies this distance ahead of the lens, which is therefore added to the
    // depth.
    return Vector2(seen) / (seen.z + distance);
}

// A lens of 90 degrees gives 1, one of 60 gives 1.73.
static float Scale(float zoom) { return 1 / std::tan(zoom * DegreesToRadians / 2); }

bool BoardFit::Hides(const BoardView& view, const Vector2& side) const {
    return Hides(Look(view), Scale(view.zoom), side);
}

bool BoardFit::Hides(const Outline& seen, float scale, const Vector2& side) const {
    const bool isCut = std::ranges::any_of(seen.edges, [&](const auto& edge) {
        return std::ranges::any_of(std::array{edge.first, edge.second}, [&](const Vector2& end) {
            // With a side of zero each product is 0, so every end counts, and below every key.
            return glm::dot(end, side) >= 0 &&
                   glm::clamp(scale * end, screen.low, screen.high) != scale * end;
        });
    });
    return isCut || std::ranges::any_of(keys, [&](const Area& key) {
               const Vector2 reach = scale * seen.Between(key.low.x / scale, key.high.x / scale);
               // For the side (1, 0) this comes down to key.low.x >= 0.
               const bool isOnSide = glm::dot(key.low + key.high, side) >=
                                     glm::dot(key.high - key.low, glm::abs(side));  // all of it
               return isOnSide && reach.x < key.high.y && reach.y > key.low.y;
           });
}

BoardFit::Outline BoardFit::Look(const BoardView& view) const {
    const Quaternion back = glm::inverse(Euler(pitch, -view.heading, 0));
    Outline seen;
    for (const auto& [low, high] : parts) {
        std::array<Vector2, 8> corners;
        for (int i = 0; i < 8; i++) {
            const bool isEast = i & 1, isNorth = i & 2, isHigh = i & 4;
            corners[i] = Project(
                view, back, {isEast ? high.x : low.x, isHigh ? high.y : low.y, isNorth ? high.z : low.z});
        }
        for (int i = 0; i < 8; i++) {
            for (int way : {1, 2, 4}) {
                // Joined corners differ in one bit. Starting only where it is unset gives each of
                // a box's 12 edges once.
                if (!(i & way)) seen.edges.emplace_back(corners[i], corners[i | way]);
            }
        }
    }
    seen.Fill();
    return seen;
}

// How far the picture must rise when it is moved aside by so much.
std::optional<float> BoardFit::FindRise(const Outline& seen, float scale, float aside) const {
    const Vector2 whole = seen.Between(seen.left, seen.right);
    // At scale 2, an outline from -0.3 to 0.3 on a screen from -1 to 1 may rise by -0.38 to 0.38.
    // A key below it that ends at -0.5 lifts the least to 0.12, and the answer is 0.25.
    float least = screen.low.y + Gap - scale * whole.x, most = screen.high.y - Gap - scale * whole.y;
    for (const Area& key : keys) {
        const Vector2 reach =
            seen.Between((key.low.x - Gap - aside) / scale, (key.high.x + Gap - aside) / scale);
        if (reach.x > reach.y) continue;
        if (key.low.y + key.high.y > 0) {
            most = std::min(most, key.low.y - Gap - scale * reach.y);
        } else {
            least = std::max(least, key.high.y + Gap - scale * reach.x);
        }
        if (least > most) return {};
    }
    return least <= most ? std::optional((least + most) / 2) : std::nullopt;
}

// As near to the middle as can be.
std::optional<Vector2> BoardFit::FindShift(const Outline& seen, float scale) const {
    const float least = screen.low.x + Gap - scale * seen.left,
                most = screen.high.x - Gap - scale * seen.right;
    constexpr int Steps = 12;  // to each side
    for (int i = 0; i <= Steps && least <= most; i++) {
        // The first try is the middle of the range, the last ones are its two ends.
        const float way = (most - least) / 2 * static_cast<float>(i) / Steps;
        for (float aside : {(least + most) / 2 - way, (least + most) / 2 + way}) {
            if (auto rise = FindRise(seen, scale, aside)) return Vector2(aside, *rise);
        }
    }
    return {};
}

// How large it can be shown, and where. To be near is worth a way out of the middle, but not any.
BoardFit::Fit BoardFit::FindFit(const Outline& seen, float most) const {
    const Vector2 room = screen.high - screen.low - 2 * Gap, reach = seen.Between(seen.left, seen.right);
    float scale = std::min({most, room.x / (seen.right - seen.left), room.y / (reach.y - reach.x)});
    // If no size fits, this tenth is the answer, without a shift.
    Fit best{scale / 10, {}};
    // The share is at most 1, so once the scale is down to the best worth, no smaller one can win.
    for (float worth = 0; scale > worth && scale > best.scale / 2; scale *= 0.99f) {
        const auto shift = FindShift(seen, scale);
        if (!shift) continue;
        constexpr float Price = 0.8f;  // of half a screen's height
        // Scale 2 at 0.25 from the middle is worth 1.6, so a centered 1.7 beats it.
        const float way = std::abs(scale * (seen.left + seen.right) / 2 + shift->x), share = 1 - Price * way;
        if (scale * share <= worth) continue;
        worth = scale * share;
        best = {scale, *shift};
    }
    return best;
}

// What is near grows more than what is far: so the view is moved, and looked at once more. What is hidden
// then costs a little width.
BoardView BoardFit::Nearest(float heading, float minZoom) const {
    Vector3 low(1e9f), high(-1e9f);
    for (const auto& [least, most] : parts) {
        low = glm::min(low, least);
        high = glm::max(high, most);
    }
    BoardView view{(low + high) / 2.0f * Vector3(1, 0, 1), minZoom, heading};
    Outline seen = Look(view);
    BoardView best{.zoom = 1e9f};
    for (int round = 0; round < 12; round++) {
        const auto [nearest, aside] = FindFit(seen, Scale(minZoom));
        const Vector2 shift = aside * distance / nearest;
        // The view moves opposite to the picture. The ground is seen foreshortened: at a pitch of
        // 30 degrees, a rise of 1 takes 2 along the ground.
        view.place += Yaw(-heading) * Vector3(-shift.x, 0, -shift.y / std::sin(pitch * DegreesToRadians));
        seen = Look(view);
        float scale = nearest;
        for (int i = 0; i < 40 && Hides(seen, scale, {}); i++) scale *= 0.99f;
        view.zoom = 2 * std::atan(1 / scale) * RadiansToDegrees;
        // A later round can come out wider, so the narrowest view is kept.
        if (view.zoom < best.zoom) best = view;
        if (glm::length(shift) < 0.05f) break;
    }
    return best;
}

}  // namespace keepfront
