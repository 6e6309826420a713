#pragma once

#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// The curtain between the title and a run:
//
//     co_await LoadingView::Show();
//     ...
//     co_await LoadingView::Hide();
class LoadingView : public BasicView {
public:
    ACTIONS(TransitionInComplete, TransitionOutComplete)

    static Routine Show();
    static Routine Hide();

    void Initialize(ViewActionComplete onInitializationComplete) override;
    void TransitionIn() override;
    void TransitionInComplete() { isTransitionIn = false; }
    void TransitionOut(ViewActionComplete onOutComplete) override;

private:
    bool isTransitionIn = false, isLeaving = false;
};

}  // namespace keepfront
