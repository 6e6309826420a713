#pragma once

#include "game/board/ZoneManager.h"
#include "tools/RunPlayer.h"

namespace keepfront {

// Plays the game as a player would, from its first scene on and by the pointer alone. The same GAME ID always
// gives the same board.
class PointerPlayer {
public:
    explicit PointerPlayer(const std::string& gameId, int32_t difficultyLevel = 1);

    // Places zones near the headquarters until so many lie on the board.
    void PlaceUntil(size_t zones);
    // Takes the zone that was dealt to a cell where it fits, and turns it the right way.
    ZoneBasement* HoldZone();

    // Widens the view, and drags the middle of the board to the middle of the screen.
    void ShowWholeBoard();

    void PointAt(const Vector3& place);
    void Click(int button);
    static void Frames(int count);

    RunPlayer run;

private:
    bool TurnUntilItFits(ZoneBasement& cell);
};

}  // namespace keepfront
