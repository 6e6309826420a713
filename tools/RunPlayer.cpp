/*
 * Drives the running game from a script: an order goes to the ScriptedHands component, and then
 * frames pass until the game's own state shows that it has taken effect. Once the game has begun,
 * frames pass only inside WaitUntil, so the board stands still between two calls. WaitForTurn ends
 * where the player may act, Prepare goes on from there past the zone in hand, and then buildings
 * can be placed. Fight, Lose and SkipWave send the wave and come back at the next such turn.
 */
#include "tools/RunPlayer.h"

#include "engine/Program.h"
#include "engine/scene/World.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/board/pointer/MouseCollisionManager.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/FactionData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/meta/ProgressDataService.h"
#include "game/rewards/BlueprintsService.h"
#include "tools/GameStart.h"
#include "tools/ScriptedHands.h"

namespace keepfront {

RunPlayer::RunPlayer(const std::string& gameId, int32_t difficultyLevel) {
    Views::AnswerByScript();
    StartAfterLessons();
    MouseCollisionManager* pointer = nullptr;
    // The assignment is the test as well: null means one more frame, and the first pointer found
    // is kept. The hands are added to its object, so they can't be made any earlier.
    WaitUntil([&] { return pointer = World::Find<MouseCollisionManager>(); });
    game = pointer->GetObject().Add<ScriptedHands>([&](ScriptedHands& hands) {
        hands.difficultyLevel = difficultyLevel;
        hands.takesRewards = false;
    });
    SetGameId(gameId);
    // Somebody who has played before: the first games are different, and explain things.
    RunningGame::Get().completedGames = [] { return 10; };
}

void RunPlayer::SetGameId(const std::string& gameId) {
    // A global setting and no field of this object: it stays in force for later runs until
    // somebody sets another.
    GlobalSettingsData::Instance().generalSettings.seedOverride = gameId;
}

void RunPlayer::WaitUntil(const std::function<bool()>& test) {
    // Counts seconds of the game, not of the clock: at 1/30 a frame the limit comes after about
    // 108000 frames. The test runs before the first frame, so what is true already costs none. The
    // frame has to be longer than zero, or the limit is never reached.
    for (float waited = 0; !test(); waited += frame) {
        if (waited > 3600) throw std::runtime_error("the script waits in vain");
        Program::Frame(frame);
    }
}

void RunPlayer::WaitForTurn() {
    WaitUntil([this] { return game->IsPlacingZone() || game->IsPreparing(); });
}

std::vector<ZoneBasement*> RunPlayer::Cells() {
    std::vector<ZoneBasement*> cells;
    ZoneManager::Instance()->GetEnableZoneBasement([&](ZoneBasement& cell) { cells.push_back(&cell); });
    // By distance from cell (0, 0): (1, 0) and (0, 1) both count 1, and (1, 1) counts 1.41. Equal
    // ones keep the order in which the manager gave them.
    std::ranges::stable_sort(cells, {},
                             [](auto* cell) { return std::hypot(cell->zonePos.X, cell->zonePos.Y); });
    return cells;
}

void RunPlayer::PlaceZone(const std::vector<ZoneBasement*>& cells) {
    for (ZoneBasement* cell : cells) {
        game->Show(*cell);
        // Tries a cell in four positions before it goes on to the next, and places at the first
        // that is valid. The danger flag is only filled in by the check and has no say in the
        // choice.
        for (int turn = 0; turn < 4; turn++) {
            bool isDangerous;
            if (cell->isPreviewPlacementValid(isDangerous)) return game->Place();
            game->Turn();
        }
    }
    throw std::runtime_error("no place for " + game->Hand().ZoneToPlace->id.ToString());
}

void RunPlayer::Prepare() {
    WaitForTurn();
    if (game->IsPlacingZone()) PlaceZone();
    // Returns at once when there was no zone to place, as WaitForTurn has then ended in the
    // preparation already.
    WaitUntil([this] { return game->IsPreparing(); });
}

const BlueprintData& RunPlayer::FirstBlueprint() {
    const std::string& faction = Services::GameRoundService().currentFactionType;
    return *FactionData::ResourceLoad(faction)->startingBlueprints.front();
}

// Adds the card only when the player doesn't hold it, so repeated calls don't pile up copies.
// Whether it was accepted shows in the hand's selection. A card added here stays with the player
// even when the answer is false.
bool RunPlayer::Take(const BlueprintData& blueprint) {
    BlueprintsService& cards = Services::BlueprintsService();
    if (!cards.Blueprints().Contains(&blueprint)) cards.AddBlueprint(blueprint);
    game->Take(&blueprint);
    if (!BlueprintHand::Instance()->SelectedBlueprint()) return false;
    WaitUntil([this] { return game->preview && game->preview->rootTileBasement; });
    return true;
}

BuildingEntity* RunPlayer::Build(const BlueprintData& blueprint, const GlobalizedTilePos& place,
                                 int32_t turns) {
    TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(place);
    if (!tile || tile->entity) return nullptr;
    // Read before anything is placed: a platform leaves no entity on its tile, and only the
    // greater height tells that it was built.
    const int32_t height = tile->TileHeight();
    if (!Take(blueprint)) return nullptr;
    game->Show(*tile);
    for (int32_t turn = 0; turn < turns; turn++) game->Turn();
    game->Place();
    bool isPlatform = tile->TileHeight() > height;
    if (!tile->entity && !isPlatform) {
        game->Take(nullptr);
        return nullptr;
    }
    // Take judges its success by the selected blueprint, so one left over from this building would
    // look like a success to the next call.
    WaitUntil([] { return !BlueprintHand::Instance()->SelectedBlueprint(); });
    // The tile doesn't lead to a platform, so it is taken from the end of the list, where the
    // newest building is expected.
    if (isPlatform) return EntityManager::Instance()->GetListOfAllBuildings().back();
    return dynamic_cast<BuildingEntity*>(tile->entity.Get());
}

float RunPlayer::StepsInRange(const TilePath& path, const RangeFloat& range, const GlobalizedTilePos& place) {
    float steps = 0;
    for (const TilePathDot& dot : path.Tiles) {
        float distance = glm::length(Vector2(dot.Pos.X - place.X, dot.Pos.Y - place.Y));
        // Both ends of the range count. With a range of 0 to 2, a dot two tiles straight ahead is
        // in, and one at (1, 2), 2.24 away, is out. Height plays no part here.
        if (distance >= range.Min() && distance <= range.Max()) steps++;
    }
    return steps;
}

std::vector<GlobalizedTilePos> RunPlayer::BestPlaces(const BuildingData& building,
                                                     const WeightOfPath& weight) const {
    const auto& paths = PathsManager::Instance()->Paths;
    std::vector<float> weights;
    // Each way is weighed once, before the tiles; the weights keep the order of the paths, since
    // both are read by the same index below.
    for (const auto& path : paths) weights.push_back(weight(*path));
    std::vector<std::pair<float, GlobalizedTilePos>> places;
    const WeaponData* weapon = building.weaponSlots.empty() ? nullptr : &*building.weaponSlots[0].weaponData;
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            if (!tile.IsFree() || tile.TileHeight() < 1) return;
            // Each level above the first adds one tile of reach: a range up to 3 becomes 5 on a
            // tile of height 3. The range is a fresh copy for each tile, so the bonus doesn't add
            // up. Without a weapon it starts from 0 to 2.
            auto bonus = static_cast<float>(tile.TileHeight() - 1);
            RangeFloat range = weapon ? weapon->distanceRange : RangeFloat(0, 2);
            range.SetMax(range.Max() + bonus);
            float reach = 0;
            // What many ways share counts for each of them.
            for (size_t i = 0; i < paths.size(); i++)
                reach += weights[i] * StepsInRange(*paths[i], range, tile.globalizedTilePos);
            places.emplace_back(reach, tile.globalizedTilePos);
        });
    }
    // Places that reach nothing stay in the list, at its end. Equal ones keep the order of the
    // scan.
    std::ranges::stable_sort(places, std::greater(), [](auto& one) { return one.first; });
    std::vector<GlobalizedTilePos> best;
    for (auto& [reach, place] : places) best.push_back(place);
    return best;
}

bool RunPlayer::Fight() {
    GameRoundService& run = Services::GameRoundService();
    game->SendWave();
    // Without this wait the next one would end at once, in the quiet before the wave has begun.
    WaitUntil([&] { return run.isWaveInProgress; });
    WaitUntil([&] { return !run.isWaveInProgress; });
    // Has to be read before WaitForTurn: after a defeat the next run may have begun by then, and
    // its headquarters stands.
    bool isWon = !run.IsHQDead();
    WaitForTurn();
    return isWon;
}

void RunPlayer::Lose() {
    EntityManager::Instance()->GetHQEntity()->Dead(nullptr, false);
    game->SendWave();
    WaitUntil([] { return Services::GameRoundService().IsHQDead(); });
    // The flag goes down again when the next run has taken the place of the fallen one.
    WaitUntil([] { return !Services::GameRoundService().IsHQDead(); });
    WaitForTurn();
}

void RunPlayer::SkipWave() {
    int32_t& skipped = GlobalSettingsData::Instance().generalSettings.nbOfWaveToSkip;
    // In round 3 the setting becomes 4, and the old value is kept. It is put back only when the
    // round index has moved on, so that the raised value holds for the whole change of round.
    int32_t round = Services::GameRoundService().roundIndex, before = std::exchange(skipped, round + 1);
    game->SendWave();
    WaitUntil([&] { return Services::GameRoundService().roundIndex > round; });
    skipped = before;
    WaitForTurn();
}

}  // namespace keepfront
