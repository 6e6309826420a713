#pragma once

#include "engine/scene/SceneObject.h"
#include "game/lessons/BaseFtueContext.h"

namespace keepfront {

// The first wave: where the foes come in, the first tower, sending the wave, the first crate.
class FtueWave1Context final : public BaseFtueContext {
public:
    explicit FtueWave1Context(std::function<void()> onComplete);

    Routine ExecuteCode() override;
    void FtueStop() override;
    void HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) override;
    Routine HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;
    void GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) override;

private:
    bool isWelcomed = false, isBuildingPlaced = false, isWaveEnded = false;
    Ref<SceneObject> ghostBuilding;  // where the first tower belongs

    Routine OnRoundBegin();
    Routine TileExplanation();
    Routine BlueprintTutorial();
    Routine PickTheCard();
    Routine PlaceTheBuilding();
    Routine ReinforcementTutorial();
};

}  // namespace keepfront
