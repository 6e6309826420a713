#pragma once

#include "game/board/NormalizedZonePos.h"
#include "game/flow/PlaceZoneContextData.h"

namespace keepfront {

class ZoneBasement;

// Plays the board alone, as long as the game's own flow is not there: the headquarters in its first zone, and
// then one zone after another for the player to place. The zone in hand follows the pointer. R or the right
// button turns it, a click places it.
class BoardStandIn : public Component {
public:
    PlaceZoneContextData hand;  // what the player has to place, once `isPlayersTurn`
    bool isPlayersTurn = false;
    int32_t roundIndex = 0;

    // What the player's pointer does.
    void Show(ZoneBasement& cell);
    void Turn();
    void Place();

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    Ref<ZoneBasement> shownOn;

    Routine Play();
    Routine BeginRun();
    Routine ContinueRun();
    void CreateFirstZone(PathDirection exit);
    void ShowHeadquarters();
    Routine PlaceZone();
    void FillTheVoid(const NormalizedZonePos& pos);
    Routine FindPaths();
};

}  // namespace keepfront
