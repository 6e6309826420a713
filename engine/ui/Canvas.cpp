/*
 * Keeps a list of the working canvases and fits the roots among them to their screens: the
 * screen's size, the safe area and the reference resolution give the pixels of a unit, then canvas
 * and camera are placed towards each other. ForceUpdateCanvases does this before it rebuilds the
 * marked layouts. Canvas groups are summed up the tree on demand, and a changed group tells the
 * working elements below it.
 */
#include "engine/ui/Canvas.h"

#include "engine/core/ProcessState.h"
#include "engine/render/Renderer.h"
#include "engine/ui/CanvasOrder.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Canvas)
COMPONENT(CanvasScaler)
COMPONENT(CanvasGroup)

static ProcessState<std::vector<Canvas*>> canvases;

const std::vector<Canvas*>& Canvas::All() { return *canvases; }

void Canvas::OnEnable() {
    canvases->push_back(this);
    CanvasOrder::MarkChanged();
    FitToScreen();
}

void Canvas::OnDisable() {
    std::erase(*canvases, this);
    CanvasOrder::MarkChanged();
}

// The search starts at the parent; a canvas that finds none above it is the root.
const Canvas& Canvas::RootCanvas() const {
    const RectTransform* above = GetRectTransform().Parent();
    const Canvas* next = above ? above->GetCanvas() : nullptr;
    return next ? next->RootCanvas() : *this;
}

Canvas& Canvas::RootCanvas() { return const_cast<Canvas&>(std::as_const(*this).RootCanvas()); }
bool Canvas::IsRoot() const { return &RootCanvas() == this; }
float Canvas::ScaleFactor() const { return RootCanvas().scaleFactor; }

void Canvas::FitToScreen() {
    if (!IsRoot()) return;
    Camera* camera = worldCamera;
    const auto* scaler = GetObject().Get<CanvasScaler>();
    Screen now{.size = camera ? camera->PixelSize() : Renderer::Current().ScreenSize(),
               .camera = camera,
               .cameraVersion = camera ? camera->GetTransform().Version() : 0,
               .reference = scaler ? scaler->referenceResolution : Vector2(0)};
    // Nothing is done while screen, camera and reference are as at the last fit. A size of zero
    // isn't remembered, so the old scale stays and the next call tries again.
    if (now == fitted || now.size.x <= 0 || now.size.y <= 0) return;
    fitted = now;

    Rect safe = Renderer::Current().SafeArea();
    Vector2 pixels(now.size), room = glm::min(pixels, Vector2(safe.width, safe.height));
    Vector2 fits = room / glm::max(now.reference, 1.0f);
    // The smaller ratio decides, so that the whole reference has room. With a reference of 2560 x
    // 1440, a screen of 3840 x 1440 pixels that is safe throughout gives 1.5 and 1: the factor is
    // 1, and the canvas gets 3840 x 1440 units.
    scaleFactor = scaler ? std::min(fits.x, fits.y) : 1;
    Vector2 units = pixels / scaleFactor;
    Transform& place = GetTransform();
    if (camera) {
        constexpr float Ahead = 100;
        camera->isOrthographic = true;
        camera->orthographicSize = units.y / 2;
        const Transform& eye = camera->GetTransform();
        // A camera below the canvas would be carried along if the canvas moved, so here the camera
        // moves; otherwise the canvas goes before the eye.
        if (eye.IsChildOf(place)) {
            camera->GetTransform().SetLocalPosition({0, 0, -Ahead});
            camera->GetTransform().SetLocalRotation(NoTurn);
        } else {
            place.SetPositionAndRotation(eye.Position() + eye.Forward() * Ahead, eye.Rotation());
        }
        place.SetLocalScale(Vector3(1));
        // Placing may have moved the camera itself. Its version is taken again, or the next call
        // would see a change and fit once more.
        fitted.cameraVersion = eye.Version();
    } else {
        place.SetPosition(Vector3(pixels / 2.0f, 0));
        place.SetLocalScale(Vector3(scaleFactor));
    }
    RectTransform& rect = GetRectTransform();
    rect.SetPivot(Vector2(0.5f));
    rect.SetSizeDelta(units);
}

void Canvas::ForceUpdateCanvases() {
    for (size_t i = 0; i < canvases->size(); i++) (*canvases)[i]->FitToScreen();
    LayoutRebuilder::RebuildMarked();
}

// -- groups -----------------------------------------------------------------------

CanvasGroup::Sum CanvasGroup::Of(const Transform& transform) {
    Sum sum;
    for (const RectTransform* at = RectTransform::Of(transform); at; at = at->Parent()) {
        const CanvasGroup* group = at->Parts().group;
        if (!group || !group->IsEnabled()) continue;
        sum.alpha *= group->alpha;
        sum.interactable &= group->interactable;
        sum.blocksRaycasts &= group->blocksRaycasts;
        // The group that says so still counts itself; those further up don't.
        if (group->ignoreParentGroups) break;
    }
    return sum;
}

void CanvasGroup::Tell() {
    for (UiBehaviour* one : GetObject().GetAllInChildren<UiBehaviour>()) {
        if (one->IsWorking()) one->OnCanvasGroupChanged();
    }
}

template <class T>
void CanvasGroup::Set(T& field, T value) {
    // The field has its new value before anybody is told, so whoever asks for the sum in answer
    // gets the new one.
    if (std::exchange(field, value) != value) Tell();
}

void CanvasGroup::SetAlpha(float value) { Set(alpha, value); }
void CanvasGroup::SetInteractable(bool value) { Set(interactable, value); }
void CanvasGroup::SetBlocksRaycasts(bool value) { Set(blocksRaycasts, value); }
void CanvasGroup::SetIgnoreParentGroups(bool value) { Set(ignoreParentGroups, value); }

}  // namespace keepfront
