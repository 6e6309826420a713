#pragma once

#include "engine/ui/EventSystem.h"
#include "engine/ui/UiBehaviour.h"
#include "game/board/pointer/MouseCursorManager.h"

namespace keepfront {

// The mouse pointer tells on an element whether a press would do anything. Where the element goes from under
// it, it is itself again.
class RequestCursorChange : public UiBehaviour, public IPointerEnterHandler, public IPointerExitHandler {
public:
    void SetCursor(CursorType type);

    void OnPointerEnter(PointerEventData& data) override;
    void OnPointerExit(PointerEventData&) override { Leave(); }

protected:
    void OnDisable() override { Leave(); }

private:
    CursorType cursorType = CursorType::Arrow;
    bool isPointerOver = false;

    void Leave();
};

}  // namespace keepfront
