#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

class UniversalTooltipTrigger;

// Where the mouse rests on an element, this says what it is, and which key does the same if there is one. Its
// text may be that of the tooltip that the element has anyway.
class KeyHint final : public UiBehaviour,
                      public IPointerEnterHandler,
                      public IPointerExitHandler,
                      public IPointerDownHandler {
public:
    LocalizedString title, description;
    std::vector<std::string> keys;  // letters, or names that stand in the texts
    FIELDS(title, description, keys)

    void OnPointerEnter(PointerEventData& data) override;
    void OnPointerDown(PointerEventData&) override { waiting.Stop(); }
    void OnPointerExit(PointerEventData&) override { Leave(); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    RoutineHandle waiting;

    UniversalTooltipTrigger& Trigger() const;
    void Leave();
    Routine Wait();
};

}  // namespace keepfront
