// Draws a wave in full swing, played from the first scene on: draw-wave [FOLDER], into docs/pictures/ if
// nothing is said.

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "game/Services.h"
#include "game/data/BlueprintData.h"
#include "game/entities/BuildingEntity.h"
#include "game/entities/EntityManager.h"
#include "game/flow/RunStandIn.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameRoundService.h"
#include "tools/PointerPlayer.h"

using namespace keepfront;

constexpr glm::ivec2 PictureSize{1920, 1080};

static bool StandsAlone(const GlobalizedTilePos& place) {
    return std::ranges::all_of(EntityManager::Instance()->Buildings(), [&](BuildingEntity* other) {
        GlobalizedTilePos tile = other->GetRootGlobalizedTilePos();
        return std::hypot(tile.X - place.X, tile.Y - place.Y) > 1.5;
    });
}

static void Build(RunPlayer& player, const char* blueprintId) {
    const BlueprintData& blueprint = *BlueprintData::ResourceLoad(blueprintId);
    Services::CurrenciesService().Set(CurrencyType::Supply, 1000);
    for (const GlobalizedTilePos& place : player.BestPlaces(blueprint.GetBuildingData())) {
        if (StandsAlone(place) && player.Build(blueprint, place)) return;
    }
}

// A small board with many towers, and the foes of a wave that comes much later.
static void Prepare(PointerPlayer& player) {
    GameRoundService& round = Services::GameRoundService();
    for (player.run.Prepare(); round.roundIndex < 11; player.run.Prepare()) player.run.SkipWave();
    for (int i = 0; i < 3; i++) {
        for (const char* tower :
             {"BPCB15", "BPCB01", "BPCB07", "BPCB17", "BPCB04", "BPCB02", "BPCB03", "BPCB06"})
            Build(player.run, tower);
    }
    round.roundIndex = 43;
    player.ShowWholeBoard();
    Input::TellWheel(3);
}

int main(int count, char** arguments) {
    std::filesystem::path folder =
        count > 1 ? arguments[1] : Folders::Content().parent_path() / "docs/pictures";
    std::string saves = (std::filesystem::temp_directory_path() / "keepfront-XXXXXX").string();
    std::filesystem::create_directories(folder);
    Program::Begin();
    Time::Hold();
    Folders::SetData(mkdtemp(saves.data()));
    Window::Open(WindowKind::Silent, PictureSize);
    PointerPlayer player("GREENS");
    Prepare(player);
    player.run.Game().SendWave();
    PointerPlayer::Frames(330);

    Window::Open(WindowKind::Offscreen, PictureSize);
    Quality::SetStep(Quality::Highest);
    PointerPlayer::Frames(1);
    Window::Current().GetRenderer().Read().Write(folder / "wave.png");
    Input::TellWheel(20);
    PointerPlayer::Frames(2);
    Window::Current().GetRenderer().Read().Write(folder / "wave-close.png");
    Program::End();
    std::filesystem::remove_all(saves);
}
