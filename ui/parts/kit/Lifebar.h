#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Plate.h"
#include "engine/ui/RectTransform.h"
#include "ui/parts/kit/Punch.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

class HQEntity;

// The health of the headquarters as it is. What a hit takes stays to be seen for a moment, and then sinks.
class Lifebar : public UiBehaviour {
public:
    Ref<RectTransform> fill, lateFill;
    Ref<Label> label;
    std::vector<Color> colors;  // above one half, above one quarter, below
    float delay = 1;            // seconds
    float lateFillSpeed = 5;    // bars a second
    std::string alarm;          // sounds when a hit brings it to the next colour; none: silent
    Ref<UniversalTooltipTrigger> tooltipTrigger;  // or none
    FIELDS(fill, lateFill, label, colors, delay, lateFillSpeed, alarm, tooltipTrigger)

    void Initialize();

    // "2015/2015". Whoever lives has at least one.
    static std::string Text(float hp, float maximum);

protected:
    void OnWake() override;
    void OnEnable() override { Initialize(); }
    void OnUpdate() override;

private:
    Ref<HQEntity> hQEntity;
    float hp = 0, maximum = 0;  // shown
    float timer = 0, amount = 0, lateAmount = 1;
    Punch punch;
    TweenHandle flash;

    size_t Danger() const { return amount > 0.5f ? 0 : amount > 0.25f ? 1 : 2; }
    void UpdateDisplay();
    void AnswerHit(size_t before);
    void SinkLateFill();
    static void SetFillAmount(RectTransform& bar, float value);
};

}  // namespace keepfront
