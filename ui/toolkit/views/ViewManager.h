#pragma once

#include "engine/core/Event.h"
#include "ui/toolkit/views/GreyoutLayer.h"
#include "ui/toolkit/views/ViewId.h"

#include <thread>

namespace keepfront {

class Canvas;

// Opens and closes all that the player reads. A view stands on a layer, which holds one at a time, or is a
// dialog above them all; content/views.json says which.
//
//     auto& views = ViewManager::Instance();
//     views.AddView(ViewId::SendWaveView);
//     views.AddView(ViewId::BuildingView, BuildingViewData{building});   // for its IViewDataReceiver
//     views.RemoveView(ViewId::SendWaveView);
class ViewManager {
public:
    static ViewManager& Instance();
    static void Instantiate(Canvas& viewCanvas, const ViewRegistrar& registrar);

    // A view in the place of the new one goes first, and may take its time.
    void AddView(int32_t viewID) { Add(viewID, nullptr); }
    template <class T>
    void AddView(int32_t viewID, T viewData) {
        Add(viewID, Giving(std::move(viewData)));
    }
    // New data for an open view.
    template <class T>
    void UpdateData(int32_t viewID, T viewData) {
        Update(viewID, Giving(std::move(viewData)));
    }

    // `forceRemove` destroys also what would be kept.
    void RemoveView(int32_t viewID, std::function<void()> completeCallback = nullptr,
                    bool forceRemove = false);
    void RemoveAllViews(bool forceRemove = false);
    void RemoveAllViews(const std::vector<LayerId>& exemptLayers, bool forceRemove = false);
    void RemoveAllDialogs(bool forceRemove = false);

    // Asks the views from the front to the back, until one has seen to it.
    bool Back();

    // Open, and not on its way out.
    bool IsViewActive(int32_t viewID) { return GetView(viewID); }
    BaseView* GetView(int32_t viewID);
    template <class T>
    T* GetView(int32_t viewID) {
        return dynamic_cast<T*>(GetView(viewID));
    }
    BaseView* TopDialog();  // or nothing
    // Will be open as soon as its place is free.
    bool IsViewPending(int32_t viewID) const { return viewsToAddList.Contains(viewID); }

    int32_t GetViewIdOnLayer(LayerId layerID);  // -1: it is empty
    std::string GetViewNameOnLayer(LayerId layerID);
    LayerId GetViewLayerId(int32_t viewID) const;

    Canvas& MainUICanvas() const { return *viewCanvas; }
    // The middle of an element, and of what the camera sees there, in the canvas's own space.
    Vector2 GetRectTransformUiPosition(const RectTransform& source) const;
    Vector2 GetUiPositionFromWorldPos(const Camera& worldCamera, const Vector3& worldPosition) const;

    // Whether anything in the interface answers the player.
    void EnableInput(bool enabled);
    void SetGreyoutAlpha(float alpha) { greyoutLayer.SetAlpha(alpha); }

    Event<int32_t> onViewOpened, onViewClosed;

private:
    // Hands over the data, if the view takes such.
    using GiveData = std::function<bool(BaseView&)>;
    template <class T>
    static GiveData Giving(T viewData) {
        return [data = ViewData<T>(std::move(viewData))](BaseView& view) {
            auto* receiver = dynamic_cast<IViewDataReceiver<T>*>(&view);
            if (receiver) receiver->SetViewData(data);
            return receiver != nullptr;
        };
    }
    struct Addition {
        GiveData give;
        bool isWaiting = false;  // for its layer
    };
    struct Removal {
        Ref<BaseView> view;
        std::function<void()> completeCallback;
        bool forceRemove = false;
        int64_t number = 0;  // tells a late answer to an earlier removal
        bool isFinalizing = false;
    };

    ViewManager(Canvas& viewCanvas, const ViewRegistrar& registrar);
    friend struct ViewManagerState;

    std::thread::id mainThread = std::this_thread::get_id();
    Ref<Canvas> viewCanvas;
    Ref<SceneObject> viewContainer, dialogContainer;
    LayerCollection layerCollection;
    GreyoutLayer greyoutLayer;
    OrderedMap<int32_t, ViewInfo> registeredViews;
    OrderedMap<int32_t, Ref<BaseView>> activeViews, persistentViews;
    OrderedMap<int32_t, Addition> viewsToAddList;
    OrderedMap<int32_t, Removal> viewsToRemoveList;
    int64_t removals = 0;

    void RegisterView(const ViewInfo& info);
    BaseView* OpenView(int32_t viewID);  // also one on its way out

    void Add(int32_t viewID, GiveData give);
    void Update(int32_t viewID, const GiveData& give);
    bool ViewCanBeAdded(int32_t viewID) const;
    void FinalizeAddView(int32_t viewID, const GiveData& give);
    void CreateAndAddView(const ViewInfo& info, const GiveData& give);
    BaseView& GetPersistentView(const ViewInfo& info);
    std::pair<const int32_t, Addition>* FindWaiting(LayerId layerID);
    void DropWaiting(LayerId layerID);
    void AddWaiting(LayerId layerID);

    bool ViewCanBeRemoved(int32_t viewID);
    void RemoveOpenedBy(const BaseView& opener);
    void FinalizeRemoval(int32_t viewID, int64_t number);
    void FinishRemoval(int32_t viewID);
    void SetDialogIndexes();
    void UpdateGreyout(BaseView& updatedView);
};

}  // namespace keepfront
