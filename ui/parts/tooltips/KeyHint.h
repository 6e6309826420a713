#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

class UniversalTooltipTrigger;

// Where the mouse rests on an element, or the arrow keys have led, this says what it is, and which key does
// the same if there is one. Its text may be that of the tooltip that the element has anyway.
class KeyHint final : public UiBehaviour,
                      public IPointerEnterHandler,
                      public IPointerExitHandler,
                      public IPointerDownHandler,
                      public IPointerUpHandler,
                      public ISelectHandler,
                      public IDeselectHandler {
public:
    LocalizedString title, description;
    std::vector<std::string> keys;  // letters, or names that stand in the texts
    bool tellsFingers = false;      // that rest on it, too: then it isn't pressed
    FIELDS(title, description, keys, tellsFingers)

    void OnPointerEnter(PointerEventData& data) override;
    void OnPointerDown(PointerEventData& data) override;
    void OnPointerUp(PointerEventData& data) override;
    void OnPointerExit(PointerEventData& data) override;
    void OnSelect() override { waiting = Start(Wait()); }
    void OnDeselect() override { Leave(); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    RoutineHandle waiting;
    bool isUnderFinger = false;

    UniversalTooltipTrigger& Trigger() const;
    void Leave();
    Routine Wait();
};

}  // namespace keepfront
