#pragma once

#include "engine/ui/UiBehaviour.h"
#include "ui/toolkit/views/ViewData.h"
#include "ui/toolkit/views/ViewRegistrar.h"

#include <functional>

namespace keepfront {

using ViewActionComplete = std::function<void()>;

// A screen, a panel or a dialog: what the view manager opens and closes. It wakes and is enabled, gets its
// data, is initialized and comes in, in this order.
class BaseView : public UiBehaviour {
public:
    int32_t ViewID() const { return viewInfo.ViewID(); }
    bool IsDialog() const { return viewInfo.isDialog; }
    bool IsAlwaysLast() const { return viewInfo.isAlwaysLast; }
    LayerId LayerID() const { return viewInfo.layerID; }
    bool UnloadUnusedAssetsOnDestroy() const { return viewInfo.unloadUnusedAssetsOnDestroy; }
    void SetViewInfo(ViewInfo info) { viewInfo = std::move(info); }
    // Whoever has answered it isn't asked again: its keys are dead from then on.
    bool IsOnItsWayOut() const { return isOnItsWayOut; }

    virtual void Initialize(ViewActionComplete onInitializationComplete) {
        if (onInitializationComplete) onInitializationComplete();
    }
    virtual void TransitionIn() {}
    virtual void TransitionOut(ViewActionComplete onOutComplete) {
        if (onOutComplete) onOutComplete();
    }
    virtual void DestroyView() {}

    // The player wants to go back: true when the view has seen to it.
    virtual bool Back();

    void Close();
    ACTIONS(Close)

protected:
    std::function<void()> closeCallback;

private:
    friend class ViewManager;
    friend class BasicWindow;
    ViewInfo viewInfo;
    bool isOnItsWayOut = false;
    Ref<BaseView> opener;  // with whom it goes
};

}  // namespace keepfront
