/*
 * Checks the search for the nearest camera view in which no key on the screen covers the board.
 * The first test grows random boards and demands a view that hides nothing and is close to the
 * nearest possible. The others fix zoom and land and ask Hides about single keys, as a whole and
 * side by side. Screen coordinates start at the foot and run upwards.
 */
#include "engine/core/Random.h"
#include "engine/render/OrbitRig.h"
#include "presentation/camera/BoardFit.h"

#include <gtest/gtest.h>

namespace keepfront {
namespace {

// Boards of any shape and size, on screens with keys in the corners, on top and along the foot.
TEST(BoardFit, ShowsAllOfAnyBoardAndComesNear) {
    const OrbitRig rig;
    // The fixed seed gives the same boards in each run, so the index in a failure message is
    // enough to find the case.
    Random random(7);
    for (int i = 0; i < 150; i++) {
        const float high = 1080, wide = high * (1.3f + 0.1f * static_cast<float>(random.Integer(24)));
        const std::vector<Rect> keys{
            {20, high - 100, 600, 80},      {20, high - 400, 70, 300},
            {wide / 2 - 100, 980, 200, 80}, {wide - 500, high - 150, 480, 130},
            {wide - 320, 30, 300, 250},     {400, 0, wide - 800, i % 2 ? 260.0f : 60.0f}};
        BoardFit board(rig, {wide, high}, {0, 0, wide, high}, keys);
        std::vector<Vector2> cells{{0, 0}};
        for (int zone = random.Integer(40); zone > 0; zone--) {
            constexpr Vector2 Sides[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
            // Each new cell borders on one already there, so the land stays connected. A cell may
            // come twice, which only adds the same box again.
            cells.push_back(cells[random.Integer(static_cast<int32_t>(cells.size()))] +
                            Sides[random.Integer(4)]);
        }
        for (const Vector2& cell : cells) {
            const Vector3 middle(cell.x * 5, 0, cell.y * 5);
            board.Add(middle - Vector3(2.5f, 0, 2.5f), middle + Vector3(2.5f, 1, 2.5f));
        }
        BoardView view = board.Nearest(static_cast<float>(random.Integer(360)), 9);
        EXPECT_FALSE(board.Hides(view)) << i << ", zoom " << view.zoom;
        EXPECT_GE(view.zoom, 9);
        // A smaller zoom is nearer. From 20 it goes to 14, which must hide something; from 12 it
        // goes to 8.4, below the minimum of 9, and passes anyway.
        view.zoom *= 0.7f;
        EXPECT_TRUE(view.zoom < 9 || board.Hides(view)) << i << " could be nearer";
    }
}

TEST(BoardFit, AKeyHidesWhatLiesUnderItAlsoFarFromAllCorners) {
    constexpr Vector2 Screen(1280, 720);
    const std::pair<Rect, bool> keys[] = {{{620, 340, 40, 40}, true},   // on the land,
                                          {{300, 350, 680, 20}, true},  // across it,
                                          {{620, 0, 40, 360}, true},    // over an edge,
                                          {{20, 20, 200, 60}, false}};  // and beside it
    for (const auto& [key, hides] : keys) {
        // The land lies around the middle of the screen, (640, 360), and the first three keys
        // reach it without needing to cover a corner.
        BoardFit land(OrbitRig(), Screen, {0, 0, Screen.x, Screen.y}, {key});
        land.Add({-2.5f, 0, -2.5f}, {2.5f, 0, 2.5f});
        EXPECT_EQ(land.Hides({.zoom = 9}), hides) << key.x << " " << key.y;
    }
}

// A tower that is dragged there needn't take the view along.
TEST(BoardFit, TheHandAtTheFootHidesNothingToTheRight) {
    constexpr Vector2 Screen(1280, 720), Left(-1, 0), Right(1, 0), Up(0, 1), Down(0, -1);
    // The first key lies below the middle across the width of the land, the second to the right of
    // it, so each counts for one side only.
    const std::pair<Rect, std::vector<Vector2>> keys[] = {{{400, 0, 600, 300}, {Down}},
                                                          {{750, 200, 60, 300}, {Right}}};
    for (const auto& [key, sides] : keys) {
        BoardFit land(OrbitRig(), Screen, {0, 0, Screen.x, Screen.y}, {key});
        land.Add({-2.5f, 0, -2.5f}, {2.5f, 0, 2.5f});
        for (const Vector2& side : {Left, Right, Up, Down})
            EXPECT_EQ(land.Hides({.zoom = 9}, side), std::ranges::find(sides, side) != sides.end())
                << key.x << ": " << side.x << " " << side.y;
    }
}

}  // namespace
}  // namespace keepfront
