/*
 * Asks for one screen blur with its own settings when the animation starts.
 */
#include "dormant/ui/BlurTweenComponent.h"

#include "ui/toolkit/effects/BlurScreen.h"

namespace keepfront {

COMPONENT(BlurTweenComponent)

void BlurTweenComponent::OnAnimationStart() { BlurScreen::Trigger(blurPasses, downSample, false); }

}  // namespace keepfront
