#pragma once

#include "framework/messaging/MessageRelay.h"
#include "game/board/ZoneBasement.h"
#include "game/board/inhand/PlaceZoneContextData.h"
#include "game/flow/GameContext.h"

namespace keepfront {

struct ZoneExpansionViewData {
    bool IsNestZone = false;
};

// The player lays the zone that was dealt beside the others: he shows it on a cell, turns it and confirms.
// Afterwards the ways of the foes are found anew.
class PlaceTheNewZoneContext final : public GameContext<PlaceZoneContextData>, public IMessageObserver {
public:
    explicit PlaceTheNewZoneContext(PlaceZoneContextData data);
    ~PlaceTheNewZoneContext() override;
    static PlaceTheNewZoneContext* Instance();  // nothing while no zone is placed

    Routine ExecuteCode() override;
    void Stop() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    void OnZoneBasementHoverIn(ZoneBasement& cell);    // shows the zone there
    void OnZoneBasementLeftClick(ZoneBasement& cell);  // lays it there, where it fits
    void RotateToRight();
    // Pays for another zone in its place, which is saved with the run. False when he can't have one.
    bool RerollZone();

    ZoneBasement* LastZoneBasement() const { return lastZoneBasement; }  // the cell that shows the zone
    bool IsWaiting() const { return isWaiting && !isZonePlaced; }
    // By how many more places foes would come in, were the zone laid as it lies now.
    int32_t NewEntryPoints() const;
    int32_t NewBattlefronts() const;  // by how many more sides

private:
    Ref<ZoneBasement> lastZoneBasement;
    bool isWaiting = false, isZonePlaced = false;
    int32_t newBattlefronts = 0;
    int32_t turnsAway = 0;  // from how the player wants the land to lie

    Routine ZonePlacementCode();
    void EnableCells();
    void HideZone();
    void ShowSomewhere();
    void ShowAgain(ZoneBasement& cell);
    void TurnUntilItFits();
    void Turn();
    void CancelZonePlacement();
    bool CanBePlacedHere() const;
    void Foresee();
    void DealAgain();
    void Leave();
};

}  // namespace keepfront
