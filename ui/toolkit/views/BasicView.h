#pragma once

#include "engine/scene/Template.h"
#include "ui/toolkit/views/BaseView.h"

namespace keepfront {

// A view whose template says how it comes and goes. One with something bound to onTransitionOut stays until
// that calls TransitionOutComplete.
class BasicView : public BaseView {
public:
    Event<> onTransitionIn, onTransitionOut;
    FIELDS(onTransitionIn, onTransitionOut)
    ACTIONS(Close, TransitionOutComplete)

    void TransitionIn() override { onTransitionIn(); }
    void TransitionOut(ViewActionComplete onOutComplete) override;
    virtual void TransitionOutComplete();

private:
    bool isTransitionOut = false;
    ViewActionComplete onTransitionOutComplete;
};

}  // namespace keepfront
