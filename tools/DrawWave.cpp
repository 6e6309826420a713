// Lets foes march over a sample board and draws moments of it: draw-wave [FOLDER [SECONDS...]]

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "framework/pool/PoolManager.h"
#include "game/Services.h"
#include "game/board/PathsManager.h"
#include "game/board/ZoneManager.h"
#include "game/data/EnemyPoolDataId.h"
#include "game/data/RunningGame.h"
#include "game/entities/CharacterEntity.h"
#include "game/entities/EntityManager.h"
#include "game/flow/BoardStandIn.h"
#include "game/flow/MouseCollisionManager.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SaveComponents.h"
#include "tools/SampleWorld.h"

using namespace keepfront;

constexpr float FrameTime = 1.0f / 30;

// The board of a run, laid by somebody who takes the first place where a zone fits.
static void LayBoard(const std::string& gameId, int zones) {
    Services::ProgressDataService().ProgressSaveData().EncodedSeed = gameId;
    SceneObject& object = *SceneObject::Create("Board");
    auto* game = object.Add<BoardStandIn>();
    object.Add<MouseCollisionManager>();
    for (int placed = 0; placed < zones; placed++) {
        while (!game->isPlayersTurn) Program::Frame(FrameTime);
        ZoneManager::Instance()->GetEnableZoneBasement([&](ZoneBasement& cell) {
            if (game->isPlayersTurn) game->Show(cell);
            for (int turn = 0; turn < 4 && game->isPlayersTurn; turn++) {
                game->Place();
                if (game->isPlayersTurn) game->Turn();
            }
        });
    }
    while (!game->isPlayersTurn) Program::Frame(FrameTime);
}

// A column of foes, the first of them `dot` tiles from the headquarters.
static void March(const std::string& foe, const std::shared_ptr<TilePath>& road, float dot, float step,
                  int32_t count) {
    for (int32_t i = 0; i < count; i++) {
        PoolManager::Acquire<CharacterEntity>(*ValueOf<EnemyPoolDataId>(foe), [&](CharacterEntity* made) {
            made->SetData(CharacterData::ResourceLoadEnemy(foe));
            made->Initialize(road, dot + step * static_cast<float>(i), nullptr, i);
            EntityManager::Instance()->AddEntity(*made);
        });
    }
}

static void Begin() {
    Program::Begin();
    Time::Hold();
    Folders::SetData(std::filesystem::temp_directory_path() / "keepfront-wave");
    Window::Open(WindowKind::Offscreen, {1920, 1080});
    Quality::SetStep(Quality::Highest);
    SaveSystem::Initialize(CreateSaveComponents());
    for (auto create : Services::InOrder()) Routines::Start(create());
    World::LoadScene("GameplayScene");
    Program::Frame(FrameTime);
}

static void SendWave() {
    PathsManager& paths = *PathsManager::Instance();
    for (int32_t index : paths.SortedPaths) {
        auto& path = paths.Paths[index];
        float end = static_cast<float>(path->Tiles.size());
        March("F01", path, 5, 0.26f, static_cast<int>((end - 5) / 0.26f));
        March("F02", path, 6, 1.3f, 6);
        March("F07", path, 8, 4, 2);
    }
    March("F18", paths.GetLongestPath(), 8, 1.5f, 4);
    RunningGame::Get().isSwarmReady = [] { return true; };
    EntityManager::Instance()->StartTheEntityUpdater();
}

int main(int count, char** arguments) {
    std::filesystem::path folder = Folders::Content().parent_path() / "docs/pictures";
    if (count > 1) folder = arguments[1];
    std::filesystem::create_directories(folder);

    Begin();
    LayBoard("GREENS", 8);
    SampleWorld world("Faction1");
    world.AddTower("HQ01", {0, 0});
    SampleWorld::SetSun(-40);
    SendWave();
    float time = 0;
    for (int i = 2; i < count; i++) {
        float moment = std::stof(arguments[i]);
        for (; time < moment; time += FrameTime) Program::Frame(FrameTime);
        SceneObject& camera = world.Look({2.15f, 0.3f, 1.45f}, 62, 46, 32, 17);
        Program::Frame(FrameTime);
        Window::Current().GetRenderer().Read().Write(folder / fmt::format("wave-{}.png", moment));
        camera.SetActive(false);
    }
    Program::End();
}
