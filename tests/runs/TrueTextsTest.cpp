#include "engine/Program.h"
#include "game/entities/units/CharacterEntity.h"
#include "tests/runs/RichBoard.h"

namespace keepfront {
namespace {

struct TrueTexts : RichBoard {
    TrueTexts() : RichBoard("F3H05") {}
};

// "Pins every foe around it."
TEST_F(TrueTexts, SpeakOfEverybodyWhereEverybodyIsMeant) {
    RunningGame::Get().isWaveInProgress = [] { return true; };
    for (const char* id : {"CB11", "CB20"}) {
        BuildingEntity& tower = Build(id);
        const GlobalizedTilePos place = tower.GetRootGlobalizedTilePos();
        const float reach = tower.weaponSlots[0]->weapon->GetRange().Max();
        std::set<int32_t> tiles;
        for (auto& path : paths) {
            for (size_t dot = 2; dot < path->Tiles.size(); dot++) {
                const GlobalizedTilePos& pos = path->Tiles[dot].Pos;
                if (pos.IsInsideDistanceRange(place, 0, reach * reach) && tiles.insert(pos.Key()).second)
                    Send("F07", path, dot);
            }
        }
        stage.Frames(3);
        for (CharacterEntity* one : manager.EnemyCharacters())
            one->getVelocity = [](double, float) { return 0.0f; };
        manager.StartTheEntityUpdater();
        std::set<int32_t> pinned;
        for (int frame = 0; frame < 30; frame++) {
            Program::Frame(0.1f);
            for (CharacterEntity* one : manager.EnemyCharacters()) {
                if (one->isPinned) pinned.insert(one->selfId);
            }
        }
        manager.StopTheEntityUpdater();
        EXPECT_GT(tiles.size(), 3u);
        EXPECT_EQ(pinned.size(), tiles.size()) << id;
        manager.PurgeRoundEntities();
        manager.RemoveAndDestroy(tower);
        stage.Frames(2);
    }
}

}  // namespace
}  // namespace keepfront
