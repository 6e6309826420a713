/*
 * Declares two feedbacks that hold one value for each state of a control and a list of effects to
 * apply it to.
 */
#pragma once

#include "ui/toolkit/controls/SelectableFeedback.h"
#include "ui/toolkit/effects/HueSaturationBrightnessAsUV2.h"

namespace keepfront {

class BrightenFeedback : public SelectableFeedback {
public:
    std::vector<Ref<HueSaturationBrightnessAsUV2>> targetHSBs;
    // Read together with brightnessColor for the same state, so both fade side by side.
    PerState<float> brightness{0, 0.5f, 2, 1, 0, 0.5f};
    PerState<Color> brightnessColor{Black, Black, Black, Black, Black, Black};
    FIELDS_OF(SelectableFeedback, targetHSBs, brightness, brightnessColor)

private:
    // Can stand below its use, since default member initializers see the whole class.
    static constexpr Color Black{0, 0, 0, 1};

    void OnStateTransition(StyledSelectableState newState) override;
    void ResetState() override;
};

class SaturationFeedback : public SelectableFeedback {
public:
    std::vector<Ref<HueSaturationBrightnessAsUV2>> targetHSBs;
    // One state alone departs from 0 by default.
    PerState<float> saturation{0, 0, 0, 0, -1, 0};
    FIELDS_OF(SelectableFeedback, targetHSBs, saturation)

private:
    void OnStateTransition(StyledSelectableState newState) override;
    void ResetState() override;
};

}  // namespace keepfront
