#pragma once

#include "engine/ui/Picture.h"
#include "ui/toolkit/views/Layer.h"

namespace keepfront {

// Dims what lies under the front dialog, or under the front view of an overlay layer, and keeps the pointer
// from it.
class GreyoutLayer {
public:
    static constexpr float FADE_RATE = 2.4f, DEFAULT_ALPHA = 0.5f;  // in game time

    GreyoutLayer(Transform& viewCanvas, LayerCollection& layerCollection);

    void SetAlpha(float alpha);
    // A view has come or is going. `isLeaving` knows who doesn't count any more.
    void UpdateGreyoutPosition(BaseView& updatedView, const std::function<bool(int32_t)>& isLeaving);
    void DisableGreyout() { SetGreyoutState(false, true); }

private:
    LayerCollection& layerCollection;
    Ref<Picture> greyoutImage;
    float greyoutAlpha = DEFAULT_ALPHA;
    RoutineHandle greyoutTransition;

    Transform* FindCovered(BaseView& updatedView, const std::function<bool(int32_t)>& isLeaving) const;
    void PlaceGreyoutBelowTransform(Transform& overlay);
    void SetGreyoutState(bool activeState, bool skipAnimation);
    static Routine TransitionGreyout(Ref<Picture> image, float targetAlpha);
};

}  // namespace keepfront
