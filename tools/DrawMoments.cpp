// Tells in a few frames each what happens to buildings and foes, one row for each: a construction, an
// upgrade, a hit, a shield, a death, a landing, the end of an Old One, a foe that lays another one,
// lightning, and a sale. draw-moments [FOLDER], into build/pictures/ if nothing is said.

#include "engine/render/Camera.h"
#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/CurrenciesService.h"
#include "tools/PictureStudio.h"
#include "tools/PointerPlayer.h"
#include "tools/ScriptedHands.h"

using namespace keepfront;

// Fills a strip with pictures in which each row tells one event. main builds two towers and then
// stages the events in turn: it brings a tower or a foe into the right state, points the Film at
// it and calls Shoot, which fills the next row. The game runs on between the pictures and from row
// to row, so the order of the scenes matters: towers and foes of earlier rows are used again in
// later ones.
constexpr glm::ivec2 Size{480, 300};  // of one frame in the strip

// Looks at one thing from near, in place of the player's camera.
class Film {
public:
    // The player's camera must exist by now, since its layers and background are taken over before
    // the film replaces it. rows has to cover the calls of Shoot, because Add copies to wherever
    // the row number points.
    Film(PictureStudio& studio, int rows) : studio(studio), strip(Columns * Size.x, rows * Size.y) {
        Camera& players = *Camera::Main();
        players.SetEnabled(false);
        camera = SceneObject::Create("Film")->Add<Camera>([&](Camera& one) {
            one.fieldOfView = 19;
            one.nearest = 0.5f;
            one.layers = players.layers;
            one.background = players.background;
        });
    }

    void LookAt(const Vector3& place, float distance) {
        Quaternion turn = Euler(35, 40, 0);
        camera->GetTransform().SetPositionAndRotation(place - turn * Forward * distance, turn);
    }

    // The next row: a frame at once, and then one after each of these numbers of frames.
    // Something may happen before each.
    void Shoot(const std::array<int, 3>& pauses, const std::function<void(int)>& happen = nullptr) {
        Add(studio.Take(), 0);
        for (int i = 0; i < 3; i++) {
            // This comes before the pause, so that its effect has those frames to unfold. A pause
            // of 1 passes no frames here, and the picture follows at once.
            if (happen) happen(i);
            Pass(pauses[i] - 1);
            Add(studio.Take(), i + 1);
        }
        row++;
    }

    // Nobody looks meanwhile.
    void Pass(int frames) {
        camera->GetObject().SetActive(false);
        PointerPlayer::Frames(frames);
        camera->GetObject().SetActive(true);
    }

    void Write(const std::filesystem::path& file) const { strip.Write(file); }

private:
    // The picture taken at once, and one after each of the three pauses.
    static constexpr int Columns = 4;

    PictureStudio& studio;
    Ref<Camera> camera;
    Image strip;
    int row = 0;

    void Add(const Image& picture, int column) {
        // Cuts the frame out of the middle, where LookAt puts its subject: of 1920 by 1080 pixels,
        // left is 720 and top 390. The picture must not be smaller than a frame.
        int left = (picture.width - Size.x) / 2, top = (picture.height - Size.y) / 2;
        for (int y = 0; y < Size.y; y++) {
            const uint8_t* from = &picture.pixels[(size_t(top + y) * picture.width + left) * 4];
            std::copy_n(from, Size.x * 4,
                        &strip.pixels[(size_t(row * Size.y + y) * strip.width + column * Size.x) * 4]);
        }
    }
};

static BuildingEntity& Build(RunPlayer& player, const char* blueprintId) {
    const BlueprintData& blueprint = *BlueprintData::ResourceLoad(blueprintId);
    // Set anew for each tower, so the price of the one before doesn't matter.
    for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
        Services::CurrenciesService().Set(type, 1000);
    // The first place that Build accepts is taken; a null from it means that the next one is
    // tried.
    for (const GlobalizedTilePos& place : player.BestPlaces(blueprint.GetBuildingData())) {
        if (BuildingEntity* made = player.Build(blueprint, place)) return *made;
    }
    throw std::runtime_error("no place for a tower");
}

// Walks where the headquarters can reach it, or further out.
static CharacterEntity& Send(Film& film, const char* id, float dot) {
    // The foe need not be listed right after the spawn, so frames pass until one of this id is
    // there.
    EntityManager& manager = *EntityManager::Instance();
    manager.SpawnCharacter(
        {.characterId = id, .path = PathsManager::Instance()->GetShortestPath(), .dotIndex = dot});
    while (manager.GetAllCharactersEntity(true, id).empty()) film.Pass(1);
    return *manager.GetAllCharactersEntity(true, id).front();
}

int main(int count, char** arguments) {
    PictureStudio studio(count, arguments);
    PointerPlayer player("GREENS");
    player.run.Prepare();
    BuildingEntity &tower = Build(player.run, "BPCB02"), &coil = Build(player.run, "BPCB06");
    // Kept from shooting until its own row, so that it doesn't strike in the earlier ones.
    coil.weaponSlots.front()->weapon->enable = false;
    PointerPlayer::Frames(30);
    Film film(studio, 10);

    film.LookAt(tower.GetTransform().Position() + Up * 0.35f, 16);
    tower.OnShowBuildingPlacement(nullptr, true);
    film.Shoot({3, 4, 14});
    // Levels 0, 1 and 2 are bought one by one before the three later frames; the first frame still
    // shows the tower without them.
    film.Shoot({1, 1, 1}, [&](int level) { tower.BuyUpgrade(level, 0); });

    player.run.Game().SendWave();
    GameEntity* lamp = EntityManager::Instance()->GetHQEntity();
    // The row waits for a real hit, so the foe has to walk within reach of something that shoots.
    CharacterEntity& hulk = Send(film, "F07", 5);
    while (hulk.hp == hulk.MaxHp()) film.Pass(1);
    film.LookAt(hulk.GetTransform().Position() + Up * 0.3f, 12);
    film.Shoot({2, 2, 3});

    CharacterEntity& bubbler = Send(film, "F05", 5);
    film.Pass(20);
    film.LookAt(bubbler.GetTransform().Position() + Up * 0.3f, 9);
    // Exactly as much damage as the shield holds at this moment.
    bubbler.ApplyDamage(bubbler.shield, lamp, 1, true);
    film.Shoot({2, 3, 4});

    CharacterEntity& crawler = Send(film, "F04", 5);
    film.Pass(10);
    film.LookAt(crawler.GetTransform().Position() + Up * 0.3f, 9);
    crawler.Dead(lamp, false);
    film.Shoot({3, 5, 6});

    CharacterEntity& island = Send(film, "FW01", 7);
    film.Pass(49);
    // The island's own height is taken out, so the camera aims 1.8 above the ground however high
    // it still is.
    film.LookAt(island.GetTransform().Position() * Vector3(1, 0, 1) + Up * 1.8f, 64);
    film.Shoot({6, 7, 8});

    // The camera stays as it was for the landing.
    island.Dead(lamp, false);
    film.Shoot({12, 22, 20});

    // Its row begins only once an FM14 is on the board.
    CharacterEntity& sower = Send(film, "F14", 12);
    while (EntityManager::Instance()->GetAllCharactersEntity(true, "FM14").empty()) film.Pass(1);
    film.LookAt(sower.GetTransform().Position() + Up * 0.8f, 20);
    film.Shoot({12, 24, 34});

    CharacterEntity& target = Send(film, "F07", 5);
    coil.weaponSlots.front()->weapon->enable = true;
    while (!coil.weaponSlots.front()->IsEnemyTargeted()) film.Pass(1);
    // Aims halfway between the two, to have both ends of the lightning in view.
    film.LookAt(glm::mix(coil.GetTransform().Position(), target.GetTransform().Position(), 0.5f), 30);
    film.Shoot({6, 6, 6});

    film.LookAt(tower.GetTransform().Position() + Up * 0.35f, 16);
    film.Shoot({1, 5, 8}, [&](int i) {
        // Sold after the first frame, which still shows it standing. The camera was aimed
        // beforehand, and nothing asks the tower for its place afterwards.
        if (i == 0) tower.Sell();
    });
    film.Write(studio.Folder() / "moments.png");
}
