/*
 * Two components that fit their element to the screen when they wake. SafeAreaFixer sets the
 * anchors to the safe area, and WholeScreen pushes stretched edges back out by the margins that
 * this leaves.
 */
#include "ui/toolkit/views/SafeAreaFixer.h"

#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(SafeAreaFixer)
COMPONENT(WholeScreen)

void SafeAreaFixer::OnWake() {
    Vector2 screen(Renderer::Current().ScreenSize());
    Rect safe = Renderer::Current().SafeArea();
    // Without a size there is nothing to divide by, and the anchors stay as they are.
    if (screen.x <= 0 || screen.y <= 0) return;
    Vector2 corner(safe.x, safe.y), size(safe.width, safe.height);
    // Anchors are shares of the parent: on a screen 2000 high, a safe area from 100 to 1900 gives
    // 0.05 and 0.95.
    GetRectTransform().SetAnchors(corner / screen, (corner + size) / screen);
}

void WholeScreen::OnWake() {
    RectTransform& rect = GetRectTransform();
    Rect safe = Renderer::Current().SafeArea();
    float unit = ViewManager::Instance().MainUICanvas().ScaleFactor();
    Vector2 low(safe.x, safe.y),
        high = Vector2(Renderer::Current().ScreenSize()) - low - Vector2(safe.width, safe.height);
    // 1 on an axis where the anchors differ and 0 elsewhere, so an axis of fixed size isn't moved.
    Vector2 stretched(rect.AnchorMin().x != rect.AnchorMax().x, rect.AnchorMin().y != rect.AnchorMax().y);
    // Margins are in pixels, offsets in canvas units: 100 pixels at a scale factor of 2 move the
    // edge by 50.
    rect.SetOffsetMin(rect.OffsetMin() - stretched * low / unit);
    rect.SetOffsetMax(rect.OffsetMax() + stretched * high / unit);
}

}  // namespace keepfront
