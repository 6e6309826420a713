#pragma once

#include "ui/toolkit/effects/TweenComponent.h"

namespace keepfront {

// Keeps a blurred still of the game when its turn comes.
class BlurTweenComponent : public TweenComponent {
public:
    int blurPasses = 4, downSample = 2;
    FIELDS_OF(TweenComponent, blurPasses, downSample)

private:
    void OnInitialize() override {}
    void OnAnimationStart() override;
    void OnAnimationUpdate(float) override {}
    void OnAnimationEnd() override {}
};

}  // namespace keepfront
