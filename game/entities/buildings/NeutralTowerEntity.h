#pragma once

#include "framework/messaging/MessageRelay.h"
#include "game/entities/buildings/TowerEntity.h"

namespace keepfront {

// Found in a zone, and at work while a building of the player stands beside it. It already shows so while the
// player holds one there.
class NeutralTowerEntity : public TowerEntity, public IMessageObserver {
public:
    Event<bool> OnSetNeutralBuildingActive;

    bool isActive = false;
    void CheckIfAnyAdjacentBuilding();

    BuildingType Kind() const override { return BuildingType::Neutral; }
    void EntityInit() override;
    void PlaceIt(TileBasement& parentTileBasement, bool willSave, bool playAnimation) override;
    bool IsMatchFilter(const GameEffectFilters& filter) override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    bool isActivationPossible = false;  // by what the player holds

    void SetActive(bool isActive);
    void ShowWhatWouldBe(const TileBasement& tile);
    void DeactivateBuilding();
    bool IsAdjacent(const TileBasement& tile) const;
};

}  // namespace keepfront
