#pragma once

#include "game/data/player/FtueBubbleData.h"
#include "ui/screens/lessons/DialogUI.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

// What is said in a lesson. A bubble that can be dismissed goes by its key, once its text is whole; the
// others stay until the lesson takes them away.
class FtueBubbleView : public BasicWindow, public IViewDataReceiver<const FtueBubbleData*> {
public:
    std::vector<Ref<DialogUI>> bubbles;  // the layouts, by their numbers in the data
    Ref<SceneObject> raycastBlocker;
    FIELDS_OF(BasicWindow, bubbles, raycastBlocker)

    using BasicWindow::SetViewData;
    void SetViewData(const ViewData<const FtueBubbleData*>& viewData) override;

private:
    Ref<DialogUI> currentBubble;

    Routine CloseWindowCoroutine(BasicWindowCloseType closeType) override;
};

}  // namespace keepfront
