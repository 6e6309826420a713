/*
 * Points at places of the board as the camera shows them and checks which collider the game then
 * reports as hovered. Each test prepares a run on its own Stage and shows the whole board, so that
 * what it points at is in view. Two of them turn the camera rig by four quarter turns, because
 * what covers what depends on the side one looks from. They skip the cases that a side can't
 * decide, count the rest, and demand a least number at the end.
 */
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/OrbitRig.h"
#include "engine/scene/World.h"
#include "game/board/pointer/MouseCollisionManager.h"
#include "game/board/pointer/TileBasementCollider.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "tests/Stage.h"
#include "tools/PointerPlayer.h"

namespace keepfront {
namespace {

// Climbs from the collider to its parents, so a hit on a part of a building counts as the
// building. Null means that nothing is hovered, or something outside a building.
BuildingEntity* Pointed() {
    ClickableCollider* met = World::Find<MouseCollisionManager>()->CurrentHover();
    return met ? met->GetObject().GetInParents<BuildingEntity>() : nullptr;
}

// A headquarters with towers on all sides of it.
TEST(Picking, FindsTheTowerThatOneSeesBesideTheHeadquarters) {
    Stage stage;
    PointerPlayer player("GREENS");
    player.run.Prepare();
    BuildingEntity& headquarters = *EntityManager::Instance()->GetHQEntity();
    const BlueprintData& card = *BlueprintData::ResourceLoad("BPCB01");
    std::vector<BuildingEntity*> towers;
    for (int x : {-2, 2}) {
        for (int y : {-2, 2}) {
            // Build gives null where it fails, and such a place is left out; the test needs two
            // towers of the four tries.
            if (BuildingEntity* built = player.run.Build(card, {x, y})) towers.push_back(built);
        }
    }
    ASSERT_GE(towers.size(), 2u);
    player.ShowWholeBoard();

    int seen = 0;
    for (int side = 0; side < 4; side++) {
        World::Find<OrbitRig>()->heading += 90;
        player.Frames(30);
        auto depth = [](BuildingEntity& one) {
            return Camera::Main()->WorldToScreen(one.GetTransform().Position()).z;
        };
        for (BuildingEntity* tower : towers) {
            // A tower that lies deeper than the headquarters may be hidden behind it, so nothing
            // is asked of it from this side.
            if (depth(*tower) > depth(headquarters)) continue;
            player.PointAt(tower->GetTransform().Position() + Up * 0.4f);
            EXPECT_EQ(Pointed(), tower) << "from side " << side;
            seen++;
        }
    }
    // Without this count the test would pass even if the depth check had skipped all towers.
    EXPECT_GE(seen, 4);
    player.PointAt(headquarters.GetTransform().Position() + Up);
    EXPECT_EQ(Pointed(), &headquarters);
}

// A finger has drawn the board: whoever lies there now has no line round it.
TEST(Picking, NobodyIsPointedAtWhereAFingerHasLeftTheBoard) {
    Stage stage;
    PointerPlayer player("GREENS");
    player.run.Prepare();
    player.ShowWholeBoard();
    const Vector2 place(Camera::Main()->WorldToScreen(
        EntityManager::Instance()->GetHQEntity()->GetTransform().Position() + Up));
    for (auto [phase, way] : {std::pair(TouchPhase::Began, 0.0f),
                              {TouchPhase::Moved, 20},
                              {TouchPhase::Moved, 40},
                              {TouchPhase::Ended, 40}}) {
        Input::TellTouch(0, phase, place + Vector2(way, 0));
        player.Frames(3);
    }
    EXPECT_EQ(Pointed(), nullptr);
    // One pixel beyond 40, where the finger was lifted, so the mouse reports a place of its own
    // while still over the headquarters.
    Input::TellMouse(place + Vector2(41, 0));
    player.Frames(2);
    EXPECT_EQ(Pointed(), EntityManager::Instance()->GetHQEntity()) << "the mouse is back";
}

// The headquarters' zone lies in the middle: its edges are 2.5 away.
TEST(Picking, TellsTheCliffsAtTheEdgeOfTheBoardFromTheSeaBeforeThem) {
    Stage stage;
    PointerPlayer player("GREENS");
    player.run.Prepare();
    player.ShowWholeBoard();
    auto isLand = [&](const Vector3& place) {
        player.PointAt(place);
        ClickableCollider* met = World::Find<MouseCollisionManager>()->CurrentHover();
        return met && met->Get<TileBasementCollider>();
    };
    int seen = 0;
    for (int side = 0; side < 4; side++) {
        World::Find<OrbitRig>()->heading += 90;
        player.Frames(30);
        Vector3 sight = Camera::Main()->ScreenToRay(Vector2(Window::Current().Size()) / 2.0f).direction;
        for (Vector3 out : {Right, -Right, Forward, -Forward}) {
            // A cliff faces the camera when its outward direction runs against the sight. Looking
            // along Right, -Right gives a negative product and is tested, while Right gives a
            // positive one and is skipped.
            if (glm::dot(out, sight) > -0.2f) continue;  // its cliffs look away
            Vector3 along = glm::cross(out, Up);
            for (float step : {-2.0f, 2.0f}) {
                // Half a unit past the edge at 2.5. If a tile lies there, another zone joins on
                // and this edge has no cliff to the sea.
                Vector3 beyond = out * 3.0f + along * step;
                if (ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(
                        GlobalizedTilePos::ConvertFromWorldPos(beyond)))
                    continue;
                seen++;
                EXPECT_TRUE(isLand(out * 2.5f + along * step + Up * 0.2f)) << "from side " << side;
                EXPECT_FALSE(isLand(out * 3.1f + along * step + Up * 0.1f)) << "from side " << side;
            }
        }
    }
    EXPECT_GE(seen, 8);
}

}  // namespace
}  // namespace keepfront
