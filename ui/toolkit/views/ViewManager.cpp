#include "ui/toolkit/views/ViewManager.h"

#include "engine/core/ProcessState.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "ui/toolkit/views/Logging.h"
#include "ui/toolkit/views/RectTransformExtensions.h"
#include "ui/toolkit/views/ViewManagerInitialization.h"

#include <fmt/format.h>

namespace keepfront {

struct ViewManagerState {
    std::unique_ptr<ViewManager> instance;

    void Make(Canvas& viewCanvas, const ViewRegistrar& registrar) {
        instance.reset(new ViewManager(viewCanvas, registrar));
    }
};
static ProcessState<ViewManagerState> state;

ViewManager& ViewManager::Instance() {
    if (!state->instance) ViewManagerInitialization::Initialize();
    return *state->instance;
}

void ViewManager::Instantiate(Canvas& viewCanvas, const ViewRegistrar& registrar) {
    state->Make(viewCanvas, registrar);
}

constexpr int MAX_SORTING_VALUE = 29999;

ViewManager::ViewManager(Canvas& viewCanvas, const ViewRegistrar& registrar)
    : viewCanvas(&viewCanvas),
      viewContainer(&MakeSheet("Views", viewCanvas.GetTransform())),
      dialogContainer(&MakeSheet("Dialogs", viewCanvas.GetTransform(), MAX_SORTING_VALUE)),
      layerCollection(*viewContainer, registrar) {
    World::Survive(viewCanvas.GetObject());
    for (auto& [name, info] : registrar.views) RegisterView(info);
}

void ViewManager::RegisterView(const ViewInfo& info) {
    if (info.viewID.empty())
        return Logging::LogWarning(
            "A View in the View Registrar has not been assigned a name. Skipping registration of this View.");
    if (!registeredViews.Add(info.ViewID(), info))
        return Logging::LogWarning("A View with viewID " + info.viewID +
                                   " has already been registered. This view will not be registered.");
    if (info.persistent) persistentViews.Add(info.ViewID(), nullptr);
}

// -- questions ------------------------------------------------------------------------

BaseView* ViewManager::OpenView(int32_t viewID) {
    auto* open = activeViews.Find(viewID);
    return open ? open->Get() : nullptr;
}

BaseView* ViewManager::GetView(int32_t viewID) {
    return viewsToRemoveList.Contains(viewID) ? nullptr : OpenView(viewID);
}

int32_t ViewManager::GetViewIdOnLayer(LayerId layerID) {
    BaseView* view = layerCollection[layerID].ActiveView();
    return view ? view->ViewID() : -1;
}

std::string ViewManager::GetViewNameOnLayer(LayerId layerID) {
    BaseView* view = layerCollection[layerID].ActiveView();
    return view ? view->GetObject().name : "";
}

LayerId ViewManager::GetViewLayerId(int32_t viewID) const {
    const ViewInfo* info = registeredViews.Find(viewID);
    return info && !info->isDialog ? info->layerID : LayerId::None;
}

// -- opening ----------------------------------------------------------------------------

bool ViewManager::ViewCanBeAdded(int32_t viewID) const {
    const char* refusal = nullptr;
    if (std::this_thread::get_id() != mainThread) {
        refusal = "The View with viewID {0} can't be added from an other thread. No View will be shown.";
    } else if (!registeredViews.Contains(viewID)) {
        refusal = "No View with viewID {0} has been registered. No View will be shown.";
    } else if (viewsToAddList.Contains(viewID)) {
        refusal =
            "View with viewID {0} is already in the process of being added. You cannot re-add an existing "
            "view.";
    }
    if (refusal) Logging::LogWarning(fmt::format(fmt::runtime(refusal), viewID));
    return !refusal;
}

void ViewManager::Add(int32_t viewID, GiveData give) {
    if (!ViewCanBeAdded(viewID)) return;
    LayerId layerID = GetViewLayerId(viewID);
    if (OpenView(viewID)) {
        if (!viewsToRemoveList.Contains(viewID))
            return Logging::LogWarning(fmt::format("View with viewID {0} is already active.", viewID));
        // It is on its way out: a fresh one takes its place. Whoever hears of the end may open views, too.
        DropWaiting(layerID);
        FinishRemoval(viewID);
        return Add(viewID, std::move(give));
    }
    if (layerID == LayerId::None) return FinalizeAddView(viewID, give);

    DropWaiting(layerID);
    BaseView* before = layerCollection[layerID].ActiveView();
    if (!before) return FinalizeAddView(viewID, give);
    viewsToAddList[viewID] = {std::move(give), true};
    if (!viewsToRemoveList.Contains(before->ViewID())) RemoveView(before->ViewID());
}

// Of those who wait for the same place only the last one counts.
void ViewManager::DropWaiting(LayerId layerID) {
    auto* waiting = FindWaiting(layerID);
    if (waiting) viewsToAddList.Remove(waiting->first);
}

std::pair<const int32_t, ViewManager::Addition>* ViewManager::FindWaiting(LayerId layerID) {
    if (layerID == LayerId::None) return nullptr;
    auto found = std::ranges::find_if(viewsToAddList, [&](auto& one) {
        return one.second.isWaiting && GetViewLayerId(one.first) == layerID;
    });
    return found == viewsToAddList.end() ? nullptr : &*found;
}

void ViewManager::AddWaiting(LayerId layerID) {
    auto* waiting = FindWaiting(layerID);
    if (waiting && !layerCollection[layerID].IsOccupied())
        FinalizeAddView(waiting->first, GiveData(waiting->second.give));
}

void ViewManager::FinalizeAddView(int32_t viewID, const GiveData& give) {
    viewsToAddList[viewID] = {};
    struct Done {
        ViewManager& manager;
        int32_t viewID;
        ~Done() { manager.viewsToAddList.Remove(viewID); }
    } done{*this, viewID};
    CreateAndAddView(registeredViews.At(viewID), give);
    if (OpenView(viewID)) onViewOpened(viewID);
}

static BaseView& CreateView(const ViewInfo& info) {
    Template* known = Template::Load(info.ViewPath());
    SceneObject* made = known ? known->Instantiate() : nullptr;
    BaseView* view = made ? made->Get<BaseView>() : nullptr;
    if (!view) {
        Destroy(made);
        throw std::runtime_error(
            fmt::format("Failed to load view {0} with ID {1}", info.viewID, info.ViewID()));
    }
    made->name = info.viewID;
    view->SetViewInfo(info);
    return *view;
}

BaseView& ViewManager::GetPersistentView(const ViewInfo& info) {
    auto& kept = persistentViews.At(info.ViewID());
    if (kept) {
        kept->GetObject().SetActive(true);
    } else {
        kept = &CreateView(info);
    }
    return *kept;
}

void ViewManager::CreateAndAddView(const ViewInfo& info, const GiveData& give) {
    BaseView& view = info.persistent ? GetPersistentView(info) : CreateView(info);
    int32_t viewID = info.ViewID();
    if (info.isDialog) {
        view.GetTransform().SetParent(&dialogContainer->transform, false);
        SetDialogIndexes();
    } else {
        Layer& layer = layerCollection[info.layerID];
        layer.SetActiveView(&view);
        view.GetTransform().SetParent(&layer.object->transform, false);
    }
    activeViews[viewID] = &view;
    if (give) give(view);
    view.Initialize([view = Ref(&view)] {
        if (view) view->TransitionIn();
    });
}

void ViewManager::SetDialogIndexes() {
    std::vector<Transform*> last;
    for (Transform* one : dialogContainer->transform.Children()) {
        auto* view = one->object.Get<BaseView>();
        if (view && view->IsAlwaysLast()) last.push_back(one);
    }
    for (Transform* one : last) one->SetAsLastSibling();
}

void ViewManager::Update(int32_t viewID, const GiveData& give) {
    if (!registeredViews.Contains(viewID))
        return Logging::LogWarning(fmt::format(
            "No View with viewID {0} has been registered. No View data will be updated.", viewID));
    if (viewsToRemoveList.Contains(viewID))
        return Logging::LogWarning(fmt::format(
            "View with viewID {0} is about to be removed. No View data will be updated.", viewID));
    BaseView* view = OpenView(viewID);
    if (!view)
        return Logging::LogError(
            fmt::format("The view object you attempted to add is not of type IView: {0}", viewID));
    if (!give(*view))
        Logging::LogError(fmt::format(
            "The view object you attempted to add is not of type IViewDataReceiver: {0}", viewID));
}

// -- closing ----------------------------------------------------------------------------

bool ViewManager::ViewCanBeRemoved(int32_t viewID) {
    const char* refusal = nullptr;
    if (!registeredViews.Contains(viewID)) {
        refusal = "No View with viewID {0} has been registered. No View will be removed.";
    } else if (!OpenView(viewID)) {
        refusal = "View with viewID {0} is not active and does not need to be removed.";
    } else if (viewsToRemoveList.Contains(viewID)) {
        refusal = "View with viewID {0} is already in the process of being removed";
    }
    if (refusal) Logging::LogWarning(fmt::format(fmt::runtime(refusal), viewID));
    return !refusal;
}

void ViewManager::RemoveView(int32_t viewID, std::function<void()> completeCallback, bool forceRemove) {
    BaseView* view = OpenView(viewID);
    auto* kept = persistentViews.Find(viewID);
    bool isPutAway = !view && kept && *kept;
    if (isPutAway) {
        view = *kept;
    } else if (!ViewCanBeRemoved(viewID)) {
        return;
    }
    int64_t number = ++removals;
    viewsToRemoveList[viewID] = {view, std::move(completeCallback), forceRemove, number};
    view->TransitionOut([this, viewID, number] { FinalizeRemoval(viewID, number); });
    // Nothing moves on what nobody sees.
    if (isPutAway) FinalizeRemoval(viewID, number);
}

void ViewManager::FinishRemoval(int32_t viewID) {
    Removal& removal = viewsToRemoveList.At(viewID);
    removal.forceRemove = true;
    FinalizeRemoval(viewID, removal.number);
}

void ViewManager::FinalizeRemoval(int32_t viewID, int64_t number) {
    Removal* removal = viewsToRemoveList.Find(viewID);
    if (!removal || removal->number != number || std::exchange(removal->isFinalizing, true)) return;
    auto [view, completeCallback, forceRemove, _1, _2] = *removal;
    LayerId layerID = GetViewLayerId(viewID);
    if (layerID != LayerId::None && layerCollection[layerID].ActiveView() == view.Get())
        layerCollection[layerID].SetActiveView(nullptr);

    auto* kept = persistentViews.Find(viewID);
    bool isKept = kept && !forceRemove;
    if (isKept && view) view->GetObject().SetActive(false);
    if (kept && forceRemove) *kept = nullptr;
    if (view) view->DestroyView();
    activeViews.Remove(viewID);
    onViewClosed(viewID);
    removal = viewsToRemoveList.Find(viewID);
    if (removal && removal->number == number) viewsToRemoveList.Remove(viewID);
    if (view && !isKept) Destroy(&view->GetObject());
    if (completeCallback) completeCallback();
    AddWaiting(layerID);
}

void ViewManager::RemoveAllViews(bool forceRemove) {
    viewsToAddList.clear();
    RemoveAllViews(std::vector<LayerId>(), forceRemove);
    if (!forceRemove) return;
    for (auto& [viewID, view] : persistentViews) {
        if (viewsToRemoveList.Contains(viewID)) FinishRemoval(viewID);
        if (view) Destroy(&view->GetObject());
        view = nullptr;
    }
}

void ViewManager::RemoveAllViews(const std::vector<LayerId>& exemptLayers, bool forceRemove) {
    for (Layer& layer : layerCollection) {
        if (layer.IsOccupied() && std::ranges::find(exemptLayers, layer.layerID) == exemptLayers.end())
            RemoveView(layer.ActiveView()->ViewID(), nullptr, forceRemove);
    }
}

void ViewManager::RemoveAllDialogs(bool forceRemove) {
    std::vector<int32_t> dialogs;
    for (auto& [viewID, view] : activeViews) {
        if (view && view->IsDialog()) dialogs.insert(dialogs.begin(), viewID);
    }
    for (int32_t viewID : dialogs) RemoveView(viewID, nullptr, forceRemove);
}

bool ViewManager::Back() {
    return std::ranges::any_of(layerCollection.GetOccupiedLayers(), [](Layer* layer) {
        return layer->IsOccupied() && layer->ActiveView()->Back();
    });
}

}  // namespace keepfront
