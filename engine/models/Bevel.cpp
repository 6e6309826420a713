/*
 * Cuts the sharp edges of a solid flat, in place. Beveller first records the normals and which
 * face runs along each directed edge; from these it works out how each face corner has to slide,
 * limits the width so that edges keep some length, and builds a new solid from shrunken faces,
 * edge strips and point caps. The lookups rest on neighboring faces running their common edge in
 * opposite directions. They describe the solid before the cut, so a Beveller serves for one Cut.
 */
#include "engine/models/Palette.h"
#include "engine/models/Solid.h"

#include <map>

namespace keepfront {

namespace {

// Every face draws back from its cut edges; a strip then joins the two sides of each cut edge, and a cap the
// faces round each point. That holds for open surfaces and hollow edges as well.
class Beveller {
public:
    // The cosine is kept because IsCut compares it with the dot product of two normals, which
    // therefore have to be of length 1. For 24 degrees it is about 0.91, so the square edges of a
    // box, with a dot product of 0, are cut.
    Beveller(Solid& solid, float sharpest) : solid(solid), bend(std::cos(sharpest * DegreesToRadians)) {
        for (const Face& face : solid.faces) normals.push_back(solid.Normal(face));
        for (uint32_t f = 0; f < solid.faces.size(); f++) {
            const auto& corners = solid.faces[f].corners;
            // If two faces run an edge in the same direction, the later one takes the entry.
            for (uint32_t c = 0; c < corners.size(); c++) faceAt[{corners[c], Next(f, c)}] = {f, c};
        }
    }

    void Cut(float width, const std::optional<Color>& color) {
        // Fills slides and any, which Widest and the steps below read.
        FindSlides();
        width = std::min(width, Widest());
        if (!any || width < 1e-4f) return;

        Solid result;
        std::vector<std::vector<uint32_t>> moved(solid.faces.size());
        for (uint32_t f = 0; f < solid.faces.size(); f++) {
            const Face& face = solid.faces[f];
            for (uint32_t c = 0; c < face.corners.size(); c++) {
                // Each face gets points of its own, even where nothing slides. Touch finds those
                // that still coincide.
                moved[f].push_back(static_cast<uint32_t>(result.points.size()));
                result.points.push_back(solid.points[face.corners[c]] + slides[f][c] * width);
            }
            result.faces.push_back({moved[f], face.band, face.side, face.color});
        }
        // Drops corners that coincide with the one before them, and those at the end that coincide
        // with the first. Round a point without cut edges all corners fall together, so no cap
        // comes of it.
        auto add = [&](std::vector<uint32_t> corners, const Face& like) {
            std::vector<uint32_t> apart;
            for (uint32_t corner : corners) {
                if (apart.empty() || !Touch(result, corner, apart.back())) apart.push_back(corner);
            }
            while (apart.size() > 1 && Touch(result, apart.front(), apart.back())) apart.pop_back();
            if (apart.size() < 3) return;
            result.faces.push_back({apart, like.band, like.side, color.value_or(EdgeColor(like.color))});
        };
        for (const auto& [edge, at] : faceAt) {
            auto other = faceAt.find({edge.second, edge.first});
            // The map holds both directions of an inner edge; the one from the lower to the higher
            // point makes the strip, so there is one strip and not two.
            if (edge.first > edge.second || other == faceAt.end() || !IsCut(edge.first, edge.second))
                continue;
            auto [f, c] = at;
            auto [g, d] = other->second;
            // The strip runs against both faces, as a neighbor must. For an edge from a to b in f
            // its corners are f's b, f's a, g's a and g's b.
            add({moved[f][(c + 1) % moved[f].size()], moved[f][c], moved[g][(d + 1) % moved[g].size()],
                 moved[g][d]},
                solid.faces[f]);
        }
        for (uint32_t point = 0; point < solid.points.size(); point++) {
            std::vector<Corner> round = Round(point);
            std::vector<uint32_t> cap;
            for (auto [f, c] : round) cap.push_back(moved[f][c]);
            if (cap.size() > 2) add(cap, solid.faces[round[0].face]);
        }
        solid = std::move(result);
    }

private:
    struct Corner {
        uint32_t face, corner;
    };

    Solid& solid;
    float bend;
    bool any = false;
    std::vector<Vector3> normals;
    std::map<std::pair<uint32_t, uint32_t>, Corner>
        faceAt;                                // by the two points of an edge, in the face's order
    std::vector<std::vector<Vector3>> slides;  // how a face's corner moves for a cut of width 1

    uint32_t Next(uint32_t f, uint32_t c) const {
        const auto& corners = solid.faces[f].corners;
        return corners[(c + 1) % corners.size()];
    }
    uint32_t Previous(uint32_t f, uint32_t c) const {
        const auto& corners = solid.faces[f].corners;
        return corners[(c + corners.size() - 1) % corners.size()];
    }

    static bool Touch(const Solid& of, uint32_t a, uint32_t b) {
        return glm::distance(of.points[a], of.points[b]) < 1e-5f;
    }

    // A border edge has a face on one side only and is never cut.
    bool IsCut(uint32_t a, uint32_t b) const {
        auto one = faceAt.find({a, b}), other = faceAt.find({b, a});
        if (one == faceAt.end() || other == faceAt.end()) return false;
        return glm::dot(normals[one->second.face], normals[other->second.face]) < bend;
    }

    void FindSlides() {
        for (uint32_t f = 0; f < solid.faces.size(); f++) {
            auto& row = slides.emplace_back();
            const auto& corners = solid.faces[f].corners;
            for (uint32_t c = 0; c < corners.size(); c++) {
                row.push_back(Slide(corners[c], Previous(f, c), Next(f, c), normals[f]));
            }
        }
    }

    // Moves a corner until it lies 1 away from its cut edges. If one edge is cut, the corner
    // slides along the other by 1 / sine, which is 2 at an angle of 30 degrees, and so stays on
    // the uncut edge. If both are cut, the two slides add up. At a hollow corner the sine is
    // negative, which turns the slide round into the face.
    Vector3 Slide(uint32_t at, uint32_t previous, uint32_t next, const Vector3& normal) {
        bool before = IsCut(previous, at), after = IsCut(at, next);
        if (!before && !after) return {};
        any = true;
        Vector3 back = glm::normalize(solid.points[previous] - solid.points[at]);
        Vector3 on = glm::normalize(solid.points[next] - solid.points[at]);
        float sine = glm::dot(glm::cross(back, on), normal);
        // Dividing by a sine near 0 would throw the corner far away, so it moves square to the
        // edge instead.
        if (std::abs(sine) < 0.02f) return glm::cross(on, normal);  // a straight edge with a point on it
        return (back * static_cast<float>(after) + on * static_cast<float>(before)) / sine;
    }

    // No edge may shrink to nothing and turn round.
    float Widest() const {
        // An edge of length 1 between two right angles, with all edges cut, loses 1 at either end
        // for a width of 1. Its shrink is 2, so the width stops at 0.475 and 0.05 of the edge is
        // left. Edges that keep their length or grow set no limit.
        float widest = std::numeric_limits<float>::max();
        for (uint32_t f = 0; f < solid.faces.size(); f++) {
            const auto& corners = solid.faces[f].corners;
            for (uint32_t c = 0; c < corners.size(); c++) {
                Vector3 edge = solid.points[Next(f, c)] - solid.points[corners[c]];
                float length = glm::length(edge);
                float shrink = glm::dot(slides[f][c] - slides[f][(c + 1) % corners.size()], edge / length);
                if (shrink > 0) widest = std::min(widest, 0.95f * length / shrink);
            }
        }
        return widest;
    }

    // The faces' corners round a point, counter-clockwise. At a border the round begins there.
    std::vector<Corner> Round(uint32_t point) const {
        // The map is sorted by the first point, so the edges that leave this point lie together.
        auto start = faceAt.lower_bound({point, 0});
        if (start == faceAt.end() || start->first.first != point) return {};
        for (auto edge = start; edge != faceAt.end() && edge->first.first == point; ++edge) {
            // No other face leads to an edge without a counterpart, so a walk begun elsewhere
            // would miss its face.
            if (!faceAt.contains({edge->first.second, point})) start = edge;
        }
        std::vector<Corner> round;
        for (auto edge = start; edge != faceAt.end();) {
            round.push_back(edge->second);
            // The next face is the one that runs the edge to the previous corner the other way. At
            // a border there is none, and the walk ends.
            edge = faceAt.find({point, Previous(edge->second.face, edge->second.corner)});
            // The count stops a walk that has run into a circle without its start.
            if (edge == start || round.size() > solid.faces.size()) break;
        }
        return round;
    }
};

}  // namespace

void Bevel(Solid& solid, float width, float sharpest, const std::optional<Color>& color) {
    if (width > 0) Beveller(solid, sharpest).Cut(width, color);
}

}  // namespace keepfront
