/*
 * A single black picture, as large as its parent, does the dimming. UpdateGreyoutPosition picks
 * the view to set off, puts the picture directly behind it among its siblings and fades it in;
 * with no such view it fades out. The fade is a routine, and greyoutTransition holds on to it so
 * that the next change can stop it first.
 */
#include "ui/toolkit/views/GreyoutLayer.h"

#include "engine/core/Time.h"
#include "ui/toolkit/views/RectTransformExtensions.h"

namespace keepfront {

GreyoutLayer::GreyoutLayer(Transform& viewCanvas, LayerCollection& layerCollection)
    : layerCollection(layerCollection), greyoutImage(MakeSheet("GreyoutLayer", viewCanvas).Add<Picture>()) {
    SetAlpha(DEFAULT_ALPHA);
    DisableGreyout();
}

// What can't be seen isn't there.
static void UpdateGreyoutActiveState(Picture& image) {
    // An alpha of 0.05 or less counts as unseen: after SetAlpha(0.01f) the sheet goes inactive
    // again as soon as its fade ends.
    image.GetObject().SetActive(image.GetColor().a > 0.05f);
}

void GreyoutLayer::SetAlpha(float alpha) {
    greyoutAlpha = alpha;
    if (greyoutImage) greyoutImage->SetColor({0, 0, 0, alpha});
}

void GreyoutLayer::SetGreyoutState(bool activeState, bool skipAnimation) {
    if (!greyoutImage) return;
    greyoutTransition.Stop();
    float target = activeState ? greyoutAlpha : 0;
    if (skipAnimation) {
        greyoutImage->SetColor({0, 0, 0, target});
        return UpdateGreyoutActiveState(*greyoutImage);
    }
    // The sheet has to be active before the check below, or no fade in would start. A fade out on
    // a sheet that is off already is left out.
    if (activeState) greyoutImage->GetObject().SetActive(true);
    if (greyoutImage->IsWorking())
        greyoutTransition = greyoutImage->Start(TransitionGreyout(greyoutImage, target));
}

Routine GreyoutLayer::TransitionGreyout(Ref<Picture> image, float targetAlpha) {
    // Starting from the present alpha lets an interrupted fade turn round without a jump.
    float alpha = image->GetColor().a;
    if (alpha < targetAlpha) image->raycastTarget = true;
    // min and max end on targetAlpha itself, so this exact comparison does come true. From 0.5 to
    // 0 it takes about 0.21 seconds.
    while (alpha != targetAlpha) {
        float step = FADE_RATE * Time::Delta();
        alpha =
            alpha < targetAlpha ? std::min(alpha + step, targetAlpha) : std::max(alpha - step, targetAlpha);
        image->SetColor({0, 0, 0, alpha});
        if (alpha > targetAlpha && alpha <= 0.3f) image->raycastTarget = false;
        co_await NextFrame();
    }
    UpdateGreyoutActiveState(*image);
}

void GreyoutLayer::PlaceGreyoutBelowTransform(Transform& overlay) {
    Transform& greyout = greyoutImage->GetTransform();
    greyout.SetParent(overlay.Parent(), false);
    // Taking the sheet from a lower index moves the overlay down by one. Greyout 1 and overlay 4
    // give 3; greyout 5 and overlay 2 give 2.
    greyout.SetSiblingIndex(greyout.SiblingIndex() < overlay.SiblingIndex() ? overlay.SiblingIndex() - 1
                                                                            : overlay.SiblingIndex());
}

// The front dialog when a dialog came or went; else the front view on an overlay layer.
Transform* GreyoutLayer::FindCovered(BaseView& updatedView,
                                     const std::function<bool(int32_t)>& isLeaving) const {
    if (updatedView.IsDialog() && updatedView.GetTransform().Parent()) {
        auto& dialogs = updatedView.GetTransform().Parent()->Children();
        // Later siblings lie in front. Children without a BaseView, such as the greyout sheet
        // itself, are passed over.
        for (auto one = dialogs.rbegin(); one != dialogs.rend(); ++one) {
            auto* view = (*one)->object.Get<BaseView>();
            if (view && (*one)->object.IsActive() && !isLeaving(view->ViewID())) return *one;
        }
    }
    for (Layer* layer : layerCollection.GetOccupiedLayers()) {
        if (layer->record.isOverlay && !isLeaving(layer->ActiveView()->ViewID()))
            return &layer->ActiveView()->GetTransform();
    }
    return nullptr;
}

void GreyoutLayer::UpdateGreyoutPosition(BaseView& updatedView,
                                         const std::function<bool(int32_t)>& isLeaving) {
    if (!greyoutImage) return;
    Transform* covered = FindCovered(updatedView, isLeaving);
    if (covered) PlaceGreyoutBelowTransform(*covered);
    SetGreyoutState(covered, false);
}

}  // namespace keepfront
