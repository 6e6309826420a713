#pragma once

#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

// Colors a building that the player is about to place, as long as it can't stand where it is shown; the
// pointer says so, too. Nothing grows through it.
class BuildingPreview final : public Component {
public:
    Ref<BuildingEntity> buildingEntity;
    Color previewColorInvalid{1, 0.18f, 0.12f, 1};
    FIELDS(buildingEntity, previewColorInvalid)

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    std::vector<Ref<TileBasement>> covered;
    bool isRefused = false;

    void Cover();
    void ShowProps(bool shown);
};

}  // namespace keepfront
