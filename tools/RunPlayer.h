#pragma once

#include "framework/util/Ranges.h"
#include "game/board/places/GlobalizedTilePos.h"

#include <functional>
#include <string>
#include <vector>

namespace keepfront {

class BlueprintData;
class BuildingEntity;
class BuildingData;
class ScriptedHands;
class TilePath;
class ZoneBasement;

// Plays the game by script, from its first scene on, in a program that has begun. It goes on with the saved
// run, or begins one with this GAME ID.
class RunPlayer {
public:
    explicit RunPlayer(const std::string& gameId, int32_t difficultyLevel = 1);
    static void SetGameId(const std::string& gameId);  // of the next run

    ScriptedHands& Game() const { return *game; }

    // Lets frames pass. Raises an error when it never comes.
    void WaitUntil(const std::function<bool()>& test);
    float frame = 1.0f / 30;  // in seconds
    // Until the player has a choice: where to place the zone in hand, or what to build before the wave.
    void WaitForTurn();

    // On the first of these cells where it fits, turned the right way.
    void PlaceZone(const std::vector<ZoneBasement*>& cells = Cells());
    static std::vector<ZoneBasement*> Cells();  // all that are open, from the headquarters outward
    // Places the zone, if there is one, and goes on to the preparation.
    void Prepare();

    static const BlueprintData& FirstBlueprint();  // that the hero brings
    // Takes a card, which comes from nowhere when the player has none; and shows its building somewhere.
    // False when it can't be paid.
    bool Take(const BlueprintData& blueprint);
    // Nothing when it can't be paid or can't stand there.
    BuildingEntity* Build(const BlueprintData& blueprint, const GlobalizedTilePos& place, int32_t turns = 0);
    // Free places high enough for it, those first from which it reaches the most of the ways of the foes.
    // Some ways may count more than others.
    using WeightOfPath = std::function<float(const TilePath& path)>;
    std::vector<GlobalizedTilePos> BestPlaces(
        const BuildingData& building, const WeightOfPath& weight = [](auto&) { return 1.0f; }) const;
    // How many steps of a way lie in range of a place.
    static float StepsInRange(const TilePath& path, const RangeFloat& range, const GlobalizedTilePos& place);

    // To the player's next turn. False when the headquarters fell.
    bool Fight();
    // The headquarters falls, and the next run begins.
    void Lose();
    // Goes on to the next round without a fight.
    void SkipWave();

private:
    ScriptedHands* game = nullptr;
};

}  // namespace keepfront
