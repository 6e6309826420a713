/*
 * Hands an element's cursor shape to the shared pointer only while the element is hovered, so a
 * shape set earlier waits until the pointer enters.
 */
#include "ui/hud/RequestCursorChange.h"

namespace keepfront {

COMPONENT(RequestCursorChange)

static void Ask(CursorType type) {
    if (auto* pointer = MouseCursorManager::Instance()) pointer->SetCursor(type);
}

void RequestCursorChange::SetCursor(CursorType type) {
    if (std::exchange(cursorType, type) != type && isPointerOver) Ask(type);
}

void RequestCursorChange::OnPointerEnter(PointerEventData&) {
    isPointerOver = true;
    Ask(cursorType);
}

void RequestCursorChange::Leave() {
    // Exit and disabling may both arrive; only the first resets the cursor.
    if (std::exchange(isPointerOver, false)) Ask(CursorType::Default);
}

}  // namespace keepfront
