// Draws the running game: draw-board [FOLDER], into build/pictures/ if nothing is said.

#include "tools/PictureStudio.h"
#include "tools/PointerPlayer.h"

using namespace keepfront;

int main(int count, char** arguments) {
    PictureStudio studio(count, arguments);
    PointerPlayer player("NORTHS", 6);
    player.PlaceUntil(12);
    player.ShowWholeBoard();
    studio.Draw("board.png");
    player.HoldZone();
    studio.Draw("placing.png");
}
