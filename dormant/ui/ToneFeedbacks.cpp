/*
 * Passes the state of a control on to the brightness or saturation of its targets. A transition
 * looks up the value for the new state and fades to it over fadeDuration, while ResetState sets
 * the normal value without a fade. Empty entries among the targets are skipped.
 */
#include "dormant/ui/ToneFeedbacks.h"

namespace keepfront {

COMPONENT(BrightenFeedback)
COMPONENT(SaturationFeedback)

void BrightenFeedback::OnStateTransition(StyledSelectableState newState) {
    for (const auto& one : targetHSBs) {
        if (one) one->FadeBrightnessTo(brightness[newState], brightnessColor[newState], fadeDuration);
    }
}

void BrightenFeedback::ResetState() {
    for (const auto& one : targetHSBs) {
        if (!one) continue;
        one->SetBrightness(brightness.normal);
        one->SetBrightnessColor(brightnessColor.normal);
    }
}

void SaturationFeedback::OnStateTransition(StyledSelectableState newState) {
    for (const auto& one : targetHSBs) {
        if (one) one->FadeSaturationTo(saturation[newState], fadeDuration);
    }
}

void SaturationFeedback::ResetState() {
    for (const auto& one : targetHSBs) {
        if (one) one->SetSaturation(saturation.normal);
    }
}

}  // namespace keepfront
