#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Template.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class BuildingEntity;

// A building in the ranking, with the damage that it has done in this wave.
class BuildingRankingUI : public UiBehaviour, public IPointerClickHandler {
public:
    Ref<StyledToggle> toggle;
    Ref<Picture> icon;
    Ref<Graphic> background, highlight;
    Color neutralBuildingColor;  // of the background
    Ref<Label> rankingLabel, dmgLabel;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(toggle, icon, background, highlight, neutralBuildingColor, rankingLabel, dmgLabel, tooltipTrigger)

    BuildingEntity* Building() const { return entity; }
    void Initialize(BuildingEntity& building, ToggleGroup& group);
    void UpdateData(int32_t index, float damage);
    void SetHovered(bool isHovered);
    void SetIsOn(bool isOn);  // and nobody is told

    Event<BuildingEntity&> onClick;
    void OnPointerClick(PointerEventData& data) override;

private:
    Ref<BuildingEntity> entity;
    bool isHovered = false, isLit = false;
    TweenHandle growing;

    void OnValueChange(bool isOn);
};

// Which buildings have done the most damage in this wave. It leads to each of them, and shows where on the
// list the one is to which the player points on the board.
class BuildingRankingPanel : public UiBehaviour, public IMessageObserver {
public:
    Ref<ToggleGroup> toggleGroup;
    Ref<Template> buildingUIPrefab;
    Ref<RectTransform> viewport, container;
    FIELDS(toggleGroup, buildingUIPrefab, viewport, container)

    void ResetView(bool animate);
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    static constexpr float UpdateDelay = 1, RecenterDuration = 0.25f;  // in seconds of real time

    std::vector<Ref<BuildingRankingUI>> buildingUIs;  // the best first
    bool update = false;                              // a wave is fought
    float timer = 0;
    TweenHandle scrolling;
    std::optional<float> placeBefore;  // a building's panel lay over the list
    bool isLed = false;                // to the chosen row, unless the player has moved it out of sight
    float stoodAt = 0;                 // in the last frame

    BuildingRankingUI* Find(const BuildingEntity& building) const;
    void UpdateBuildings();
    void AddBuilding(BuildingEntity& building);
    void UpdateRanking();
    void Select(const BuildingEntity* building);
    bool IsSelectedSeen(float top) const;
    void CenterListOnSelectedItem();
    void ScrollTo(float y, bool animate);
};

}  // namespace keepfront
