/*
 * Picks the pointer's picture for what lies under it: hovering a cell of the board shows the zone
 * picture, and leaving it brings back the current default.
 */
#include "game/board/pointer/MouseCursorManager.h"

#include "engine/input/Input.h"
#include "game/board/ZoneManager.h"

namespace keepfront {

COMPONENT(MouseCursorManager)

void MouseCursorManager::OnInitialize() {
    SetCursor(CursorType::Default);
    ZoneManager& board = *ZoneManager::Instance();
    board.onZoneBasementHoverInCallback.Add(this, [this](auto&) { SetCursor(CursorType::Zone); });
    board.onZoneBasementHoverOutCallback.Add(this, [this](auto&) { SetCursor(CursorType::Default); });
}

const std::string& MouseCursorManager::PictureOf(CursorType type) const {
    switch (type) {
        case CursorType::Block:
            return cursorBlock;
        case CursorType::ZoneSlot:
            return cursoZoneSlot;
        case CursorType::Zone:
            return cursorZone;
        case CursorType::Setting:
            return cursorSetting;
        // Arrow lands here, and so does Default if it was itself made the default.
        default:
            return cursorArrow;
    }
}

void MouseCursorManager::SetCursor(CursorType type, bool setDefault) {
    if (setDefault) defaultCursorType = type;
    // Resolved before the picture and its point are chosen: once Zone is the default, a request
    // for Default shows cursorZone with the point (32, 32).
    if (type == CursorType::Default) type = defaultCursorType;
    bool isPointed = type != CursorType::Block && type != CursorType::ZoneSlot && type != CursorType::Zone;
    Input::SetPointer(PictureOf(type), isPointed ? Vector2(6, 6) : Vector2(32, 32));
}

}  // namespace keepfront
