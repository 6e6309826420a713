/*
 * Takes views away in two steps. RemoveView notes the removal in viewsToRemoveList, sends off
 * whatever the view opened and starts its transition out. FinalizeRemoval then frees the layer,
 * puts the view away or destroys it, and calls back. FinishRemoval goes to the second step without
 * waiting for the transition.
 */
#include "engine/scene/World.h"
#include "ui/toolkit/views/Logging.h"
#include "ui/toolkit/views/ViewManager.h"

#include <fmt/format.h>

namespace keepfront {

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
    if (auto* addition = viewsToAddList.Find(viewID); addition && addition->isWaiting) {  // it won't come
        viewsToAddList.Remove(viewID);
        if (completeCallback) completeCallback();
        return;
    }
    BaseView* view = OpenView(viewID);
    auto* kept = persistentViews.Find(viewID);
    bool isPutAway = !view && kept && *kept;
    if (isPutAway) {
        view = *kept;
    } else if (!ViewCanBeRemoved(viewID)) {
        // A refused removal never runs completeCallback.
        return;
    }
    // Tells this removal from a later one of the same view: a late callback from number 4 finds 5
    // in the list and does nothing.
    int64_t number = ++removals;
    viewsToRemoveList[viewID] = {view, std::move(completeCallback), forceRemove, number};
    view->isOnItsWayOut = true;
    RemoveOpenedBy(*view);
    view->TransitionOut([this, viewID, number] { FinalizeRemoval(viewID, number); });
    // Nothing moves on what nobody sees.
    if (isPutAway) FinalizeRemoval(viewID, number);
}

void ViewManager::RemoveOpenedBy(const BaseView& opener) {
    // Goes through a copy, as RemoveView can take entries out of activeViews. Each removal comes
    // back here for its own view, so whole chains of openers go.
    for (auto& [viewID, view] : OrderedMap(activeViews)) {
        if (view && view->opener == &opener && IsViewActive(viewID)) RemoveView(viewID);
    }
}

// Needs an entry in viewsToRemoveList. Forcing it means a persistent view is destroyed too, not
// put away.
void ViewManager::FinishRemoval(int32_t viewID) {
    Removal& removal = viewsToRemoveList.At(viewID);
    removal.forceRemove = true;
    FinalizeRemoval(viewID, removal.number);
}

void ViewManager::FinalizeRemoval(int32_t viewID, int64_t number) {
    Removal* removal = viewsToRemoveList.Find(viewID);
    if (!removal || removal->number != number || std::exchange(removal->isFinalizing, true)) return;
    // Copied, because the calls below can change viewsToRemoveList; for the same reason the entry
    // is looked up again before it is erased.
    auto [view, completeCallback, forceRemove, _1, _2] = *removal;
    LayerId layerID = GetViewLayerId(viewID);
    // The layer may already hold a newer view, which must stay.
    if (layerID != LayerId::None && layerCollection[layerID].ActiveView() == view.Get())
        layerCollection[layerID].SetActiveView(nullptr);

    auto* kept = persistentViews.Find(viewID);
    bool isKept = kept && !forceRemove;
    if (isKept && view) view->GetObject().SetActive(false);
    if (kept && forceRemove) *kept = nullptr;
    if (view) {
        UpdateGreyout(*view);
        view->DestroyView();
    }
    activeViews.Remove(viewID);
    onViewClosed(viewID);
    removal = viewsToRemoveList.Find(viewID);
    if (removal && removal->number == number) viewsToRemoveList.Remove(viewID);
    if (view && !isKept) Destroy(&view->GetObject());
    if (completeCallback) completeCallback();
    AddWaiting(layerID);
}

void ViewManager::RemoveAllViews(bool forceRemove) {
    // Comes first, or AddWaiting could open queued views as the layers empty.
    viewsToAddList.clear();
    RemoveAllViews(std::vector<LayerId>(), forceRemove);
    if (forceRemove) {
        for (auto& [viewID, view] : persistentViews) {
            // This also nulls `view`, a reference into persistentViews, so the next line doesn't
            // destroy it twice.
            if (viewsToRemoveList.Contains(viewID)) FinishRemoval(viewID);
            if (view) Destroy(&view->GetObject());
            view = nullptr;
        }
    }
    greyoutLayer.DisableGreyout();
}

void ViewManager::RemoveAllViews(const std::vector<LayerId>& exemptLayers, bool forceRemove) {
    for (Layer& layer : layerCollection) {
        if (layer.IsOccupied() && std::ranges::find(exemptLayers, layer.layerID) == exemptLayers.end())
            RemoveView(layer.ActiveView()->ViewID(), nullptr, forceRemove);
    }
}

void ViewManager::RemoveAllDialogs(bool forceRemove) {
    // Gathered first, since RemoveView changes activeViews, and in reverse: 1, 2, 3 are removed as
    // 3, 2, 1.
    std::vector<int32_t> dialogs;
    for (auto& [viewID, view] : activeViews) {
        if (view && view->IsDialog()) dialogs.insert(dialogs.begin(), viewID);
    }
    for (int32_t viewID : dialogs) RemoveView(viewID, nullptr, forceRemove);
}

bool ViewManager::Back() {
    // Stops at the first view whose Back returns true. Occupancy is checked again because an
    // earlier Back may have emptied the layer.
    return std::ranges::any_of(layerCollection.GetOccupiedLayers(), [](Layer* layer) {
        return layer->IsOccupied() && layer->ActiveView()->Back();
    });
}

}  // namespace keepfront
