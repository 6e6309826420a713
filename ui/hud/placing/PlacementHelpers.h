#pragma once

#include "framework/messaging/MessageRelay.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/buildings/PlaceRefusal.h"
#include "ui/hud/placing/WorldAnchoredBox.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class TileBasement;
class ZoneBasement;

// While the player places a building: keys to turn it, to confirm and to give up, and a box over it that
// tells how high it would stand. The box also stands over a building whose panel is open.
class BuildingPlacementHelper final : public WorldAnchoredBox, public IMessageObserver {
public:
    Ref<RectTransform> controlRoot;  // slides in
    Ref<CanvasGroup> controlCanvasGroup;
    float controlDuration = 0.2f;
    Ref<Label> elevationLabel;
    Ref<SceneObject> confirmCancelButtonsParent;
    Ref<StyledButton> confirmButton;
    std::string towerSelectSound;
    FIELDS_OF(WorldAnchoredBox, controlRoot, controlCanvasGroup, controlDuration, elevationLabel,
              confirmCancelButtonsParent, confirmButton, towerSelectSound)
    ACTIONS(OnBuildingPlacementConfirmed, OnBuildingPlacementRotate, OnBuildingPlacementCancel)

    void OnBuildingPlacementConfirmed();
    void OnBuildingPlacementRotate();
    void OnBuildingPlacementCancel();
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    std::optional<Vector3> Anchor() const override;

private:
    Ref<BuildingEntity> currentBuilding;
    bool isSelected = false, isBuildingBeingDragged = false, blockOptions = false;
    TweenHandle sliding;

    void OnBeginPhase(BuildingEntity& building);
    void OnEndPhase();
    void OnBuildingLeftClick(BuildingEntity& building);
    void OnViewOpened(int32_t view);
    void OnViewClosed(int32_t view);
    void UpdateElevation(const TileBasement* tile);
    void SlideControl(bool in);
};

// Tells why the building in hand can't stand where it is, or that it would find no foe there.
class BuildingRefusalHelper final : public WorldAnchoredBox {
public:
    Ref<Label> reason;
    Color refusalColor, warningColor;
    FIELDS_OF(WorldAnchoredBox, reason, refusalColor, warningColor)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<BuildingEntity> inHand;

    void Tell(bool isValid);
    void Say(const std::string& text, const Color& color, const TileBasement& tile);
};

// Tells why a zone can't lie here: its paths don't meet those beside it, or no road would lead out any more.
class ZonePlacementHelper final : public WorldAnchoredBox, public IMessageObserver {
public:
    Ref<Label> reason;
    FIELDS_OF(WorldAnchoredBox, reason)

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    std::vector<Vector3> Subject() const override;

private:
    bool isWithoutExit = false;

    void Tell(const std::string& text, const ZoneBasement& cell);
};

}  // namespace keepfront
