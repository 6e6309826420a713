// Draws a wave in full swing, played from the first scene on: draw-wave [FOLDER], into build/pictures/ if
// nothing is said.

#include "engine/input/Input.h"
#include "game/Services.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/CurrenciesService.h"
#include "tools/PictureStudio.h"
#include "tools/PointerPlayer.h"
#include "tools/ScriptedHands.h"

using namespace keepfront;

// Plays up to a late wave with a crowded board and draws it twice, from afar and from near.
// Prepare skips the early waves, spreads towers with Build, which asks StandsAlone for room around
// each, and then sets the round forward; main sends the wave and lets it run for 330 frames before
// the first picture.
static bool StandsAlone(const GlobalizedTilePos& place) {
    return std::ranges::all_of(EntityManager::Instance()->Buildings(), [&](BuildingEntity* other) {
        GlobalizedTilePos tile = other->GetRootGlobalizedTilePos();
        // Keeps the eight tiles around a tower free: a neighbour is 1 away and a diagonal one
        // 1.41, while two tiles are enough.
        return std::hypot(tile.X - place.X, tile.Y - place.Y) > 1.5;
    });
}

static void Build(RunPlayer& player, const char* blueprintId) {
    const BlueprintData& blueprint = *BlueprintData::ResourceLoad(blueprintId);
    Services::CurrenciesService().Set(CurrencyType::Supply, 1000);
    for (const GlobalizedTilePos& place : player.BestPlaces(blueprint.GetBuildingData())) {
        // The room is checked first, since Build would already put the tower there. If no place
        // fits, the tower is left out.
        if (StandsAlone(place) && player.Build(blueprint, place)) return;
    }
}

// A small board with many towers, and the foes of a wave that comes much later.
static void Prepare(PointerPlayer& player) {
    GameRoundService& round = Services::GameRoundService();
    // Each skipped wave is followed by another Prepare, so the board is ready for building when
    // round 11 is reached.
    for (player.run.Prepare(); round.roundIndex < 11; player.run.Prepare()) player.run.SkipWave();
    for (int i = 0; i < 3; i++) {
        for (const char* tower :
             {"BPCB15", "BPCB01", "BPCB07", "BPCB17", "BPCB04", "BPCB02", "BPCB03", "BPCB06"})
            Build(player.run, tower);
    }
    // Set only after the towers stand: the foes get stronger, while the board stays as small as in
    // round 11.
    round.roundIndex = 21;
    player.ShowWholeBoard();
}

int main(int count, char** arguments) {
    PictureStudio studio(count, arguments);
    PointerPlayer player("GREENS");
    Prepare(player);
    player.run.Game().SendWave();
    PointerPlayer::Frames(330);
    studio.Draw("wave.png");
    Input::TellWheel(20);
    // The wheel needs a frame to take effect.
    PointerPlayer::Frames(1);
    studio.Draw("wave-close.png");
}
