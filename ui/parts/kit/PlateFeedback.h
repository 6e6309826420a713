#pragma once

#include "engine/ui/Plate.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/controls/SelectableFeedback.h"

namespace keepfront {

// How everything that can be pressed answers: it lights up under the pointer, sinks onto its foot, turns
// light when it is on, goes dark when there is nothing to press.
class PlateFeedback : public SelectableFeedback {
public:
    Ref<RectTransform> face;  // what stands on the plate and sinks with it
    std::string on = "on", off = "off";
    FIELDS_OF(SelectableFeedback, face, on, off)

    PlateFeedback() { fadeDuration = 0.08f; }

    // How it looks at rest from now on, and what stands on it.
    void SetRest(const std::string& plate, const Color& content);
    bool IsNextStep() const override { return look == "lamp"; }
    void SetNext(bool isNext);  // the lamp marks the next step; a plain key doesn't
    void ShowRest();            // by the frame: the lamp is out as long as no click is heard

private:
    struct Part {
        Ref<Graphic> graphic;
        Color color;
    };
    std::string look;  // of the plate at rest
    std::optional<Color> ofContent;
    Vector2 place{};
    std::vector<Part> parts;
    float sunk = 0;
    bool isResting = false;

    void OnWake() override;
    void OnStateTransition(StyledSelectableState newState) override;
    void ResetState() override { Sink(0); }
    void Sink(float value);
};

// A card that is chosen has a ring round it.
class RingFeedback : public SelectableFeedback {
public:
    Ref<Plate> plate;
    Color ring;
    FIELDS_OF(SelectableFeedback, plate, ring)

private:
    void OnStateTransition(StyledSelectableState newState) override;
};

// The knob of a switch goes over to the other side.
class SwitchFeedback : public SelectableFeedback {
public:
    Ref<RectTransform> knob, track;
    FIELDS_OF(SelectableFeedback, knob, track)

private:
    void OnStateTransition(StyledSelectableState newState) override;
    // One that comes into sight stands where it belongs.
    void ResetState() override { Place(PlaceOf(SelectableState())); }
    float PlaceOf(StyledSelectableState state) const;
    void Place(float x);
};

}  // namespace keepfront
