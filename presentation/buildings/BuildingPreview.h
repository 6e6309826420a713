#pragma once

#include "game/entities/buildings/BuildingEntity.h"
#include "presentation/buildings/PlacingGround.h"

namespace keepfront {

// Colors a building that the player is about to place: green where it can stand, else red, and the pointer
// says so, too. The ground shows its tiles, and nothing grows through it.
class BuildingPreview final : public Component {
public:
    Ref<BuildingEntity> buildingEntity;
    Color previewColorValid{0.5f, 1, 0.5f, 1}, previewColorInvalid{1, 0.18f, 0.12f, 1};
    FIELDS(buildingEntity, previewColorValid, previewColorInvalid)

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    std::vector<Ref<TileBasement>> covered;
    Ref<PlacingGround> ground;
    bool isRefused = false;

    void ShowGround();
    void Cover();
    void ShowProps(bool shown);
};

}  // namespace keepfront
