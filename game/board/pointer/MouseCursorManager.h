#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Fields.h"
#include "framework/util/MonoSingleton.h"

namespace keepfront {

ENUM(CursorType, Default, Arrow, Block, ZoneSlot, Zone, Setting)

// The mouse pointer's look: it tells what a click would do.
class MouseCursorManager : public MonoSingleton<MouseCursorManager> {
public:
    // Pictures; without one the system's own pointer is shown.
    std::string cursorArrow, cursorBlock, cursoZoneSlot, cursorZone, cursorSetting;
    FIELDS(cursorArrow, cursorBlock, cursoZoneSlot, cursorZone, cursorSetting)

    // `Default` is whatever was made the default last.
    void SetCursor(CursorType type, bool setDefault = false);
    void SetDefaultCursorType(CursorType type) { defaultCursorType = type; }

private:
    CursorType defaultCursorType = CursorType::Arrow;

    void OnInitialize() override;
    const std::string& PictureOf(CursorType type) const;
};

}  // namespace keepfront
