/*
 * Turns one picture into quads or triangles of a UI mesh: a part of it, nine slices, repeated
 * tiles, or the sector that a turning hand has passed over. Inside maps shares of a unit square
 * into the picture's region, and for parts and sectors into the place on screen too, so that both
 * stay matched. Each way only appends to the mesh and leaves what is already there alone. Sizes of
 * nothing add nothing.
 */
#include "engine/ui/PictureShapes.h"

namespace keepfront {

// Takes a part given in shares to the units of the whole: {0.5, 0, 0.5, 1} of {10, 0, 200, 100} is
// {110, 0, 100, 100}. A part without size comes out as a point, which AddSector uses.
static Rect Inside(const Rect& whole, const Rect& part) {
    return {whole.x + part.x * whole.width, whole.y + part.y * whole.height, part.width * whole.width,
            part.height * whole.height};
}

void AddPart(UiMesh& mesh, const PictureFace& face, const Rect& part) {
    if (part.width <= 0 || part.height <= 0) return;
    mesh.AddQuad(Inside(face.place, part), Inside(face.picture, part), face.color, face.ink);
}

void AddSlices(UiMesh& mesh, const PictureFace& face, const Vector2& size, const Vector4& border) {
    if (size.x <= 0 || size.y <= 0) return;
    // Where there is no room for both borders, they shrink.
    float across = std::min(1.0f, face.place.width / std::max(border.x + border.z, 1e-3f));
    // Borders of 30 and 30 on a place 40 high give 40 / 60, so each takes 20 and the middle row
    // has no height. The lower limit keeps a picture without borders from dividing by zero.
    float upright = std::min(1.0f, face.place.height / std::max(border.y + border.w, 1e-3f));
    float x[] = {0, border.x * across, face.place.width - border.z * across, face.place.width};
    float y[] = {0, border.y * upright, face.place.height - border.w * upright, face.place.height};
    // The picture is cut at its full borders even where they shrink on screen, so a shrunk border
    // is squeezed and not cropped.
    float u[] = {0, border.x / size.x, 1 - border.z / size.x, 1},
          v[] = {0, border.y / size.y, 1 - border.w / size.y, 1};
    for (int row = 0; row < 3; row++) {
        for (int column = 0; column < 3; column++) {
            Rect place{face.place.x + x[column], face.place.y + y[row], x[column + 1] - x[column],
                       y[row + 1] - y[row]};
            Rect part{u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]};
            // A missing border or a middle without room leaves an empty row or column, which needs
            // no quad.
            if (place.width > 0 && place.height > 0)
                mesh.AddQuad(place, Inside(face.picture, part), face.color, face.ink);
        }
    }
}

void AddTiles(UiMesh& mesh, const PictureFace& face, const Vector2& size) {
    constexpr float Most = 60;  // on each side
    if (size.x <= 0 || size.y <= 0) return;
    // Tiny pictures would flood the mesh, so a step is at least a sixtieth of the place: a picture
    // 4 wide on a place 600 wide is drawn 10 wide.
    Vector2 step = glm::max(size, Vector2(face.place.width, face.place.height) / Most);
    for (float y = 0; y < face.place.height; y += step.y) {
        for (float x = 0; x < face.place.width; x += step.x) {
            // The last tile of a row or column is cut, not squeezed. With steps of 100 on a width
            // of 250 the third has 50 left and shows the left half of the picture.
            Vector2 room = glm::min(step, Vector2(face.place.width - x, face.place.height - y));
            mesh.AddQuad({face.place.x + x, face.place.y + y, room.x, room.y},
                         Inside(face.picture, {0, 0, room.x / step.x, room.y / step.y}), face.color,
                         face.ink);
        }
    }
}

// Where the way from a place inside the unit square meets its edge.
static Vector2 EdgeAt(const Vector2& from, float degrees) {
    Vector2 way(std::cos(degrees * DegreesToRadians), std::sin(degrees * DegreesToRadians));
    float reach = 1e9f;
    for (int i = 0; i < 2; i++) {
        // Measures how far it is to the side that the way points at, and keeps the nearer of the
        // two. From (0.5, 0.5) at 0 degrees only x counts, with a reach of 0.5, and the edge is
        // met at (1, 0.5). A direction close to zero would never get to its side and is left out.
        if (std::abs(way[i]) > 1e-5f) reach = std::min(reach, ((way[i] > 0 ? 1 : 0) - from[i]) / way[i]);
    }
    return glm::clamp(from + way * reach, Vector2(0), Vector2(1));
}

void AddSector(UiMesh& mesh, const PictureFace& face, const HandSweep& sweep, float amount) {
    // Round what it turns, and where it begins, for each origin.
    constexpr Vector2 Corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}},
                      Sides[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}};
    // All tables are indexed by the origin. Angles are in degrees, counterclockwise from the x
    // axis.
    constexpr float FromCorner[] = {0, 270, 180, 90}, FromSide[] = {0, 270, 180, 90},
                    Whole[] = {270, 0, 90, 180};
    if (amount <= 0) return;
    int origin = std::clamp(sweep.origin, 0, 3);
    bool isCorner = sweep.method == FillMethod::Radial90, isSide = sweep.method == FillMethod::Radial180;
    Vector2 middle = isCorner ? Corners[origin] : isSide ? Sides[origin] : Vector2(0.5f);
    float first = isCorner ? FromCorner[origin] : isSide ? FromSide[origin] : Whole[origin];
    float all = isCorner ? 90 : isSide ? 180 : 360, turn = all * amount;
    // Clockwise, the sector lies at the far end of the range. A quarter of the whole from origin 0
    // begins at 270 + 360 - 90 = 540, which is 180, and ends at the bottom.
    if (sweep.clockwise) first += all - turn;

    // The corners of the square that lie in between, in their order.
    std::vector<float> stops{0, turn};
    // Without these stops a triangle would cut straight across a corner. Half of the whole from
    // 270 degrees on has corners at 45 and 135 after its start, so the stops are 0, 45, 135 and
    // 180.
    for (const Vector2& corner : Corners) {
        Vector2 way = corner - middle;
        if (way == Vector2(0)) continue;
        float at = std::atan2(way.y, way.x) * RadiansToDegrees - first;
        // Brings the angle into 0 to 360, also where the start is beyond 360.
        at -= std::floor(at / 360) * 360;
        if (at > 0 && at < turn) stops.push_back(at);
    }
    std::ranges::sort(stops);
    auto start = static_cast<uint16_t>(mesh.vertices.size());
    auto add = [&](const Vector2& at) {
        Rect place = Inside(face.place, {at.x, at.y, 0, 0}), from = Inside(face.picture, {at.x, at.y, 0, 0});
        UiVertex vertex{
            .position = {place.x, place.y}, .color = face.color, .ink = static_cast<float>(face.ink)};
        vertex.uv[0] = {from.x, from.y, 0, 0};
        mesh.vertices.push_back(vertex);
    };
    add(middle);
    for (size_t i = 0; i < stops.size(); i++) {
        add(EdgeAt(middle, first + stops[i]));
        // The middle is vertex 0 of the fan and stop i is vertex i + 1, so this joins the middle,
        // the stop before and this one.
        if (i > 0)
            mesh.AddTriangle(start, static_cast<uint16_t>(start + i), static_cast<uint16_t>(start + i + 1));
    }
}

}  // namespace keepfront
