// Lets foes march over a sample board and draws moments of it: draw-wave [FOLDER [SECONDS...]]

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "framework/pool/PoolManager.h"
#include "game/board/PathsManager.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/data/EnemyPoolDataId.h"
#include "game/data/RunningGame.h"
#include "game/entities/BuildingEntity.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "tools/RunPlayer.h"

using namespace keepfront;

constexpr float FrameTime = 1.0f / 30;

// A tower on the free tile that is next to a place.
static void Build(const std::string& id, Vector2 place) {
    TileBasement* nearest = nullptr;
    float shortest = 1e9f;
    EntityFactory::Instance().InstantiateRegularTower(id, nullptr, true, nullptr, [&](BuildingEntity& tower) {
        for (int32_t x = -12; x <= 12; x++) {
            for (int32_t y = -12; y <= 12; y++) {
                TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({x, y});
                float distance = glm::distance(place, Vector2(x, y));
                if (!tile || !tile->IsFree() || distance >= shortest) continue;
                tile->AddEntityPreview(tower);
                if (tower.ValidatePlacement()) {
                    nearest = tile;
                    shortest = distance;
                }
                tile->RemoveEntityPreview();
            }
        }
        tower.PlaceIt(*nearest, false, true);
        tower.EnableWeaponsRangeDisplay(false, false);
        EntityManager::Instance()->AddEntity(tower);
    });
}

// A column of foes, the first of them `dot` tiles from the headquarters.
static void March(const std::string& foe, const std::shared_ptr<TilePath>& path, float dot, float step,
                  int32_t count) {
    for (int32_t i = 0; i < count; i++) {
        EntityManager::Instance()->SpawnCharacter(
            {.characterId = foe, .path = path, .dotIndex = dot + step * static_cast<float>(i), .index = i});
    }
}

static void Begin() {
    std::filesystem::path saves = std::filesystem::temp_directory_path() / "keepfront-wave";
    std::filesystem::remove_all(saves);
    Program::Begin();
    Time::Hold();
    Folders::SetData(saves);
    Window::Open(WindowKind::Offscreen, {1920, 1080});
    Quality::SetStep(Quality::Highest);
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
    RunPlayer player("GREENS");
    SceneObject& eye = Camera::Main()->GetObject();
    eye.SetActive(false);  // until there is something to keep
    while (ZoneManager::Instance()->GetAllZones().size() < 12) {
        player.Prepare();
        player.SkipWave();
    }
    player.Prepare();
    const char* towers[] = {"CB01", "CB03", "CB02", "CB07", "CB04", "CB17", "CB15", "CB05", "CB13"};
    for (int i = 0; i < 27; i++) {
        float turn = 2.4f * static_cast<float>(i), far = 2 + 1.6f * std::sqrt(static_cast<float>(i));
        Build(towers[i % 9], far * Vector2(std::cos(turn), std::sin(turn)));
    }
    SendWave();
    float time = 0;
    for (int i = 2; i < count; i++) {
        float moment = std::stof(arguments[i]);
        for (; time < moment; time += FrameTime) Program::Frame(FrameTime);
        eye.SetActive(true);
        Program::Frame(FrameTime);
        Window::Current().GetRenderer().Read().Write(folder / fmt::format("wave-{}.png", moment));
        eye.SetActive(false);
    }
    Program::End();
}
