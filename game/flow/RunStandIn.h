#pragma once

#include "engine/core/Fields.h"
#include "game/board/NormalizedZonePos.h"
#include "game/board/PlaceZoneContextData.h"
#include "game/board/TileBasement.h"

namespace keepfront {

class BlueprintData;
class BuildingEntity;
class ClickableCollider;
class ZoneBasement;

// Plays run after run, as long as the game's own flow, its cards and its screens are not there. In each round
// the player places a zone, builds, and sends the wave. README.md names the keys.
class RunStandIn : public Component {
public:
    std::string heroType = "F1H01";
    int32_t difficultyLevel = 1;
    FIELDS(heroType, difficultyLevel)

    // What the player can do now. Towers are built and sold during the wave, too.
    bool isPlacingZone = false, isPreparing = false, isBuilding = false;

    PlaceZoneContextData hand;  // the zone to place
    void Show(ZoneBasement& cell);

    // The run's blueprints never run out.
    std::vector<const BlueprintData*> Blueprints() const;
    const BlueprintData* blueprint = nullptr;  // the one in hand,
    Ref<BuildingEntity> preview;               // and its tower, as soon as it is made
    void Take(const BlueprintData* wanted);    // nothing: puts it back
    void Show(TileBasement& tile);

    // What is in hand, where it is shown.
    void Turn();
    void Place();

    void Upgrade(BuildingEntity& building);  // the next one that can be paid
    void Sell(BuildingEntity& building);
    void SendWave() { isPreparing = false; }

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    Ref<ZoneBasement> shownCell;
    Ref<TileBasement> shownTile;

    Routine Play();
    Routine BeginRun();
    void SetUp(bool isContinued);
    void CreateHQ();
    void CreateFirstZone(PathDirection exit);
    Routine ContinueRun();
    void RestoreZones();
    void EndRun();

    Routine PlayRound();
    Routine PlaceNewZone();
    void ShowSomewhere();
    void DiscoverBuilding();
    void Erect(BuildingEntity& building, const GlobalizedTilePos& place, bool playAnimation);
    void FillTheVoid(const NormalizedZonePos& pos);
    Routine FindPaths();
    Routine FightWave();
    Routine CloseRound();

    static TileBasement* PointedTile(const ClickableCollider& pointed);
    void Command(TileBasement* pointed);
    void PlaceZone();
    void Build();
};

}  // namespace keepfront
