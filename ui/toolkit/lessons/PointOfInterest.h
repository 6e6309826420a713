#pragma once

#include "engine/scene/Template.h"
#include "ui/toolkit/lessons/PointOfInterestArrow.h"

namespace keepfront {

class CanvasGroup;

ENUM(PointOfInterestType, UI, Model)

// Something that a lesson can point at, frame, lock or hide: a key, a counter, a card. A template names it:
//
//     "PointOfInterest": { "id": "Ftue_Btn_SendWave" }
//
// Several may share one id. One of the kind Model points into the world.
class PointOfInterest : public UiBehaviour {
public:
    std::string id;
    PointOfInterestType POIType = PointOfInterestType::UI;
    keepfront::ArrowDirection ArrowDirection = keepfront::ArrowDirection::Down;
    Vector2 OffsetPosition{0};                // of the arrow's tip
    Event<bool> OnHighlight, OnInteractable;  // for what else shall change
    FIELDS(id, POIType, ArrowDirection, OffsetPosition, OnHighlight, OnInteractable)

    const std::string& ID() const { return id; }
    // As soon as it wakes; earlier for who must be found while still inactive.
    void InitializeIfNotInitialize();

    PointOfInterestArrow* POIArrow() const { return arrow; }
    void ActivateArrow(bool isShown = true);
    // Over something in the world, which may move, and is so many tiles high.
    void ActivateArrow(std::function<Vector3()> place, float height);
    void SetArrowVisibilityState(bool isVisible);
    void DeactivateArrow();
    std::optional<Vector3> WorldPlace() const;  // at which the arrow points

    void Highlight(bool isOn);
    bool IsHighlighted() const;
    // Locks it with all below it, whatever its own logic says.
    void SetInteractable(bool isInteractable);

protected:
    void OnWake() override { InitializeIfNotInitialize(); }
    void OnEnable() override { ShowArrow(); }
    void OnLateUpdate() override;
    void OnDisable() override { ShowArrow(); }
    void OnDestroy() override;

private:
    bool initializeDone = false, isArrowVisible = false;
    Ref<PointOfInterestArrow> arrow;
    Ref<SceneObject> spot;
    Ref<CanvasGroup> lock;
    std::function<Vector3()> place;
    float height = 0;

    void ShowArrow();
    void PlaceArrow();
};

}  // namespace keepfront
