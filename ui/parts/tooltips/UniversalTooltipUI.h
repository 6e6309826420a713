#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Picture.h"
#include "ui/parts/tooltips/TooltipData.h"

namespace keepfront {

// A part of the tooltip that holds a row for each thing of a list.
struct TooltipSection {
    Ref<SceneObject> section;
    Ref<RectTransform> container;
    Ref<Template> row;
    FIELDS(section, container, row)

    // Empties it, and answers whether there is anything to show.
    bool Begin(bool hasRows);
    template <class T>
    T& Add() {
        return *row->Instantiate(&container->GetTransform())->template Get<T>();
    }
    void Fill(const std::vector<std::string>& lines);
};

// The panel of a tooltip: it shows what the data has, and stands beside an element, within the screen. Its
// own rectangle is the screen; the root within it moves.
class UniversalTooltipUI : public UiBehaviour {
public:
    Ref<RectTransform> rootTransform, backgroundTransform;
    Ref<Label> titleText, descriptionText;
    Ref<SceneObject> costGO, statsGO, dpsStats, unlockCondition, illustrationGO;
    Ref<Label> costValueLabel, statsValueLabel, unlockConditionText;
    Ref<Picture> costIconImage, illustrationImage;
    std::vector<Ref<Label>> dpsTexts;
    TooltipSection skills, weapons, properties, targetingPriorities;
    FIELDS(rootTransform, backgroundTransform, titleText, descriptionText, costGO, statsGO, dpsStats,
           unlockCondition, illustrationGO, costValueLabel, statsValueLabel, unlockConditionText,
           costIconImage, illustrationImage, dpsTexts, skills, weapons, properties, targetingPriorities)

    void SetData(const TooltipData& data);
    void SetStyle(const TooltipStyle& style);
    void Show(RectTransform& anchor);
    void Hide();
    bool Covers(const Vector2& screen) const;

protected:
    void OnWake() override;

private:
    TooltipStyle style;
    Vector2 initialPosition{0};
    float initialHeight = 0;
    Vector3 initialScale{1};
    RoutineHandle placing, checking, moving;

    void ShowWeapons(const TooltipData& data);
    Routine ClampToLeftEdge(Vector2 position);
    void SetRootPosition(const Vector2& position);
    Routine CheckBounds();
    Vector2 WayBackInside() const;
    Routine SmoothMove(Vector2 offset, float duration);
};

}  // namespace keepfront
