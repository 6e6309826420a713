/*
 * Turns the safe area into anchors once, on waking: one that reaches from 100 to 1900 on a screen
 * 2000 wide gives 0.05 and 0.95.
 */
#include "ui/toolkit/effects/SafeAreaFixer.h"

#include "engine/platform/Window.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(SafeAreaFixer)

void SafeAreaFixer::OnWake() {
    Vector2 screen(Window::Current().Size());
    Rect safe = Window::Current().SafeArea();
    if (screen.x <= 0 || screen.y <= 0) return;
    Vector2 corner(safe.x, safe.y), size(safe.width, safe.height);
    GetRectTransform().SetAnchors(corner / screen, (corner + size) / screen);
}

}  // namespace keepfront
