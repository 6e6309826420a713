#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/controls/SelectableFeedback.h"

#include <vector>

namespace keepfront {

// Shows and hides objects. What hides waits a moment, in case the pointer comes back.
class ActivationFeedback : public SelectableFeedback {
public:
    std::vector<Ref<SceneObject>> targets;
    PerState<bool> active{true, true, true, true, true, true};
    FIELDS_OF(SelectableFeedback, targets, active)

private:
    RoutineHandle hiding;

    void Activate(bool value);
    Routine ActivateAfterDelay();
    void OnStateTransition(StyledSelectableState newState) override;
    void ResetState() override { Activate(active.normal); }
};

class CanvasGroupFeedback : public SelectableFeedback {
public:
    std::vector<Ref<CanvasGroup>> targetCanvasGroups;
    PerState<float> alpha{1, 1, 1, 1, 0, 1};
    FIELDS_OF(SelectableFeedback, targetCanvasGroups, alpha)

private:
    void OnStateTransition(StyledSelectableState newState) override;
    void ResetState() override;
};

class ColorFeedback : public SelectableFeedback {
public:
    std::vector<Ref<Graphic>> targetGraphics;
    PerState<Color> color;  // a change is seen from the next transition on
    FIELDS_OF(SelectableFeedback, targetGraphics, color)

private:
    void OnStateTransition(StyledSelectableState newState) override;
    void ResetState() override;
};

// The scale of all axes, whatever it was; at rest each has its own again.
class ScaleFeedback : public SelectableFeedback {
public:
    std::vector<Ref<RectTransform>> targetTransforms;
    PerState<float> scale{1, 1.1f, 1.2f, 1.1f, 0.9f, 1.1f};
    FIELDS_OF(SelectableFeedback, targetTransforms, scale)

private:
    std::vector<Vector3> initialScales;

    void OnWake() override;
    void OnStateTransition(StyledSelectableState newState) override;
    void ResetState() override;
};

// The same with the size.
class ScaleRectFeedback : public SelectableFeedback {
public:
    std::vector<Ref<RectTransform>> targetTransforms;
    PerState<float> scale{1, 1.1f, 1.2f, 1.1f, 0.9f, 1.1f};
    FIELDS_OF(SelectableFeedback, targetTransforms, scale)

private:
    std::vector<Vector2> initialSizeDeltas;

    void OnWake() override;
    void OnStateTransition(StyledSelectableState newState) override;
    void ResetState() override;
};

}  // namespace keepfront
