#pragma once

#include "engine/core/Event.h"

namespace keepfront {

class Selectable;

// What a control is going through, for those who show it: see SelectableFeedback.
class IStyledSelectable {
public:
    bool IsPointerInside = false, IsPointerDown = false, IsSelected = false, IsSubmitted = false,
         IsDisabled = false;
    Event<> OnStateUpdate;  // after each change of these

    // Whom the arrow keys lead to. Nothing: whoever it was before.
    virtual void SetNavigation(Selectable* up, Selectable* down, Selectable* right, Selectable* left) = 0;

protected:
    ~IStyledSelectable() = default;
};

}  // namespace keepfront
