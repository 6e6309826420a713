#include "game/board/mesh/Road.h"

#include "engine/models/Palette.h"

#include <vector>

namespace keepfront {

namespace {

constexpr float PlateSize = 0.38f;
constexpr float Joint = 0.022f;
constexpr float Loose = 0.075f;  // how far plates have moved
constexpr Color HeldLight{0.784f, 1, 0.847f};
constexpr int Reach = 9;  // plates from the middle of the zone to its edge, and one more

// A honeycomb that many feet have walked over.
class Plates {
public:
    explicit Plates(PlaceNoise noise) {
        for (int row = -Reach; row <= Reach; row++) {
            for (int column = -Reach; column <= Reach; column++) {
                Vector2 moved{noise(column, row, 3) * 2 - 1, noise(column, row, 4) * 2 - 1};
                Vector2 even{static_cast<float>(column) + (row % 2 ? 0.5f : 0.0f),
                             static_cast<float>(row) * 0.87f};
                middles.push_back(even * PlateSize + moved * Loose);
            }
        }
    }

    Vector2 Middle(int column, int row) const {
        return middles[(row + Reach) * (2 * Reach + 1) + column + Reach];
    }

    // Three plates meet in the middle between their middles.
    Outline Corners(int column, int row) const {
        int right = row % 2 ? 1 : 0;
        std::array<Vector2, 6> around = {
            Middle(column + 1, row), Middle(column + right, row + 1),     Middle(column + right - 1, row + 1),
            Middle(column - 1, row), Middle(column + right - 1, row - 1), Middle(column + right, row - 1)};
        Outline corners(6);
        for (int i = 0; i < 6; i++)
            corners[i] = (Middle(column, row) + around[i] + around[(i + 1) % 6]) / 3.0f;
        return corners;
    }

private:
    std::vector<Vector2> middles;
};

// Terraces stand a little over the road; what lies under them is not worth a plate.
bool IsOpenRoad(const GroundPlan& plan, Vector2 place) {
    constexpr float Over = 0.11f;
    for (int i = 0; i < 4; i++) {
        if (plan.At(place + QuarterTurns{i}(Vector2(Over, 0))) != 0) return false;
    }
    return true;
}

// A plate without its share of the joints, cut off at the zone's edge.
Outline Cut(const Outline& corners, Vector2 middle) {
    Outline plate;
    for (Vector2 p : corners) plate.push_back(middle + (p - middle) * (1 - Joint / PlateSize));
    for (int i = 0; i < 4; i++) {
        plate = Clip(plate, QuarterTurns{i}(Vector2(0, 1)), GroundPlan::Half - Joint / 2);
    }
    return plate;
}

}  // namespace

void PaveRoad(const GroundPlan& plan, const GroundColors& colors, bool held, PlaceNoise noise,
              FlatFaces& faces) {
    Plates plates(noise);
    for (int row = 1 - Reach; row < Reach; row++) {
        for (int column = 1 - Reach; column < Reach; column++) {
            Outline corners = plates.Corners(column, row);
            Vector2 middle = plates.Middle(column, row);
            auto open = [&](Vector2 p) { return IsOpenRoad(plan, p); };
            if (!open(middle) && std::none_of(corners.begin(), corners.end(), open)) continue;
            std::vector<Vector3> plate;
            for (Vector2 p : Cut(corners, middle))
                plate.push_back({p.x, GroundPlan::Surface(0) + 0.004f, p.y});
            if (plate.empty()) continue;
            float worn = noise(column, row, 5) * 1.3f - 0.3f;
            Color color = Mix(colors.road, worn > 0 ? colors.joint : Color{1, 1, 1}, std::abs(worn) * 0.22f);
            faces.Add(plate, held ? PaintOf(Mix(color, HeldLight, 0.5f), 0.55f) : PaintOf(color));
        }
    }
}

}  // namespace keepfront
