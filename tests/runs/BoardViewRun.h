/*
 * Plays a run until its board has grown, then continues it from the title menu in a silent window
 * and hands the camera to the test. Grow drives the game through RunPlayer and has to come first,
 * for Continue restarts the stage and presses Menu/Continue. After that the board can be built on
 * or told of new land, and View, Zoom and Heading read the camera and its rig. Rest stands between
 * a step and a reading, so that movements can end.
 */
#pragma once

#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/OrbitRig.h"
#include "engine/render/SilentRenderer.h"
#include "game/board/ZoneManager.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {

// Somebody goes on with a run whose board has grown, and looks at it.
struct BoardViewRun : testing::Test {
    Stage stage;

    // To this side of the headquarters, or all round it.
    static void Grow(const std::string& gameId, int rounds, const Vector2& side, int difficulty,
                     bool isNextBegun = false) {
        RunPlayer player(gameId, difficulty);
        for (int round = 1; round <= rounds; round++) {
            player.WaitForTurn();
            auto cells = RunPlayer::Cells();
            // The key is negated to bring the farthest cell on that side to the front: for side
            // (1, -1) cell (2, -1) gets -3 and goes before (0, 1) with 1. A zero side makes all
            // keys equal, and the stable sort keeps the given order.
            std::ranges::stable_sort(cells, {}, [&](const ZoneBasement* one) {
                return -glm::dot(side, Vector2(one->zonePos.X, one->zonePos.Y));
            });
            if (player.Game().IsPlacingZone()) player.PlaceZone(cells);
            player.Prepare();
            // With 6 rounds five waves are skipped and the sixth is left in preparation;
            // isNextBegun skips that one too.
            if (round < rounds || isNextBegun) player.SkipWave();
        }
        if (isNextBegun) player.WaitForTurn();
    }
    void Continue(const glm::ivec2& size, const std::optional<Rect>& safe = {},
                  const std::string& until = "SendWaveView/Send") {
        stage.Restart();
        Window::Open(WindowKind::Silent, size);
        // The cast holds because the window was just opened as Silent. The area is set before the
        // scene loads, so the interface starts with it.
        static_cast<SilentRenderer&>(Renderer::Current()).safeArea = safe;
        LoadScene(SceneEnum::Boot);
        FingerPlayer::WaitFor("TitleView");
        FingerPlayer::Wait(1);
        FingerPlayer::Press("Menu/Continue");
        FingerPlayer::WaitFor(until);
        FingerPlayer::Wait(2);  // the board may turn
        Rest();
    }
    void ContinueWithLandInHand() {
        Grow("AAAHDE", 6, {1, -1}, 3, true);
        Continue({1280, 720}, {}, "ZoneExpansionView");
    }
    static void BuildOnEachZone() {
        EntityManager& manager = *EntityManager::Instance();
        for (const ZoneSavedData& zone : ProgressSaveComponent::Run().Zones) {
            // Tiles run from -2 to 2 about the zone's middle: cell (1, 0) gives (3, -2) to (7, 2).
            // The first free one of height 1 or more is taken; a zone without one stays empty.
            for (int32_t i = 0; i < 25; i++) {
                TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(
                    {zone.Cell().X * 5 + i % 5 - 2, zone.Cell().Y * 5 + i / 5 - 2});
                if (!tile || !tile->IsFree() || tile->TileHeight() < 1) continue;
                EntityFactory::Instance().InstantiateRegularTower(
                    "CB01", nullptr, true, nullptr, [&](BuildingEntity& made) {
                        made.SetSaveDataID(manager.GetNewSavedEntityId());
                        made.PlaceIt(*tile, true, false);
                        manager.AddEntity(made);
                        // Sent last, when the building has its id, its tile and its place in the
                        // manager.
                        Signal<GameplayEvent::OnBuildingPlace>::Send(&made);
                    });
                break;
            }
        }
        Rest();
    }
    // He has seen the board from this side. The game may turn it now.
    static constexpr float PoorSide = 155;  // of the long board
    void ContinueOnALongBoard() {
        Grow("GREENS", 10, {0, 1}, 1);
        Continue({1280, 720});
    }
    static void LayLand(std::optional<float> side = {}) {
        if (side) {
            Camera::Main()->GetObject().Get<OrbitRig>()->heading = *side;
            ProgressSaveComponent::Run().ViewHeading = side;
        }
        // No zone is placed here; listeners just hear the two events.
        MessageRelay::Dispatch(GameplayEvent::OnZonePlace);
        MessageRelay::Dispatch(GameplayEvent::PreparationPhaseBegin);
    }
    static void Rest() {
        Input::TellMouse(Vector2(Camera::Main()->PixelSize()) / 2.0f);
        FingerPlayer::Wait(2);
    }
    static Vector4 View() {
        // The field of view is the fourth component, so distances between views count zoom as well
        // as place. The heading is left out.
        return {Camera::Main()->GetObject().Get<OrbitRig>()->target->transform.Position(), Zoom()};
    }
    static float Zoom() { return Camera::Main()->fieldOfView; }
    static float Heading() { return Camera::Main()->GetObject().Get<OrbitRig>()->heading; }
};

}  // namespace keepfront
