/*
 * Ends a view's way out at once, or leaves it open until a bound transition reports back.
 */
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

COMPONENT(BasicView)

void BasicView::TransitionOut(ViewActionComplete onOutComplete) {
    if (onTransitionOut.AuthoredCount() == 0) return BaseView::TransitionOut(std::move(onOutComplete));
    // Stored before the event fires, as a handler may report completion right away.
    onTransitionOutComplete = std::move(onOutComplete);
    isTransitionOut = true;
    onTransitionOut();
}

void BasicView::TransitionOutComplete() {
    if (!isTransitionOut) return;
    // Emptied before the call, so a repeated report can't run it twice.
    if (auto complete = std::exchange(onTransitionOutComplete, nullptr)) complete();
}

}  // namespace keepfront
