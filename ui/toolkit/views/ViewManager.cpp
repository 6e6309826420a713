/*
 * Keeps the registered views, opens them on their layers or as dialogs, and answers questions
 * about those that are open. Add either builds a view at once through FinalizeAddView or, when its
 * layer is taken, leaves it in viewsToAddList and asks the present view to go; AddWaiting then
 * opens it on the free layer. A view on its way out stays in activeViews and is also in
 * viewsToRemoveList, so OpenView still finds it while GetView doesn't. Adding is for the thread
 * that built the manager.
 */
#include "ui/toolkit/views/ViewManager.h"

#include "engine/core/ProcessState.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "ui/toolkit/views/Logging.h"
#include "ui/toolkit/views/RectTransformExtensions.h"
#include "ui/toolkit/views/SafeAreaFixer.h"
#include "ui/toolkit/views/ViewManagerInitialization.h"

#include <fmt/format.h>

namespace keepfront {

struct ViewManagerState {
    std::unique_ptr<ViewManager> instance;

    void Make(Canvas& viewCanvas, const ViewRegistrar& registrar) {
        // The instance is set only when the constructor is through. Nothing made in there may call
        // Instance(), which would start a second initialization.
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

// Layers sort by their id, so dialogs lie in front of them as long as the ids stay below this.
constexpr int MAX_SORTING_VALUE = 29999;

// Members are built in the order of their declaration: the layers need viewContainer, and the
// greyout keeps a reference to the layers.
ViewManager::ViewManager(Canvas& viewCanvas, const ViewRegistrar& registrar)
    : viewCanvas(&viewCanvas),
      viewContainer(&MakeSheet("Views", viewCanvas.GetTransform())),
      dialogContainer(&MakeSheet("Dialogs", viewCanvas.GetTransform(), MAX_SORTING_VALUE)),
      layerCollection(*viewContainer, registrar),
      greyoutLayer(viewCanvas.GetTransform(), layerCollection) {
    World::Survive(viewCanvas.GetObject());
    for (SceneObject* sheet : {viewContainer.Get(), dialogContainer.Get()}) sheet->Add<SafeAreaFixer>();
    for (auto& [name, info] : registrar.views) RegisterView(info);
}

void ViewManager::RegisterView(const ViewInfo& info) {
    if (info.viewID.empty())
        return Logging::LogWarning(
            "A View in the View Registrar has not been assigned a name. Skipping registration of this View.");
    if (!registeredViews.Add(info.ViewID(), info))
        return Logging::LogWarning("A View with viewID " + info.viewID +
                                   " has already been registered. This view will not be registered.");
    // The empty entry marks the id as one to keep; GetPersistentView fills it on the first opening
    // and relies on finding it.
    if (info.persistent) persistentViews.Add(info.ViewID(), nullptr);
}

// -- questions ------------------------------------------------------------------------

BaseView* ViewManager::OpenView(int32_t viewID) {
    // The entry can outlast its view: a Ref to a destroyed one gives nothing.
    auto* open = activeViews.Find(viewID);
    return open ? open->Get() : nullptr;
}

BaseView* ViewManager::GetView(int32_t viewID) {
    return viewsToRemoveList.Contains(viewID) ? nullptr : OpenView(viewID);
}

BaseView* ViewManager::TopDialog() {
    BaseView* top = nullptr;
    for (auto& [viewID, view] : activeViews) {
        // The last match in the order of activeViews wins, whatever the order of the siblings on
        // screen.
        if (view && view->IsDialog() && IsViewActive(viewID)) top = view;
    }
    return top;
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
    // Dialogs have no layer, so Add never lets them wait and several can be open together.
    return info && !info->isDialog ? info->layerID : LayerId::None;
}

static Vector2 InSpaceOf(const Canvas& canvas, const Vector3& position) {
    return canvas.GetTransform().InverseTransformPoint(position);
}

Vector2 ViewManager::GetRectTransformUiPosition(const RectTransform& source) const {
    auto corners = source.WorldCorners();
    // Corners 0 and 2 lie opposite each other, so their mean is the middle.
    return InSpaceOf(*viewCanvas, (corners[0] + corners[2]) / 2.0f);
}

Vector2 ViewManager::GetUiPositionFromWorldPos(const Camera& worldCamera,
                                               const Vector3& worldPosition) const {
    // The share runs from 0 to 1 across the camera's picture, and taking off a half puts the
    // origin in the middle. Pixel 1440 of 1920 is 0.75, which on a canvas 1600 wide gives 400.
    Vector2 share = Vector2(worldCamera.WorldToScreen(worldPosition)) / Vector2(worldCamera.PixelSize());
    return (share - 0.5f) * viewCanvas->GetRectTransform().Size();
}

void ViewManager::EnableInput(bool enabled) {
    auto* group = viewCanvas->Get<CanvasGroup>();
    if (!group) group = viewCanvas->GetObject().Add<CanvasGroup>();
    group->SetInteractable(enabled);
}

// -- opening ----------------------------------------------------------------------------

bool ViewManager::ViewCanBeAdded(int32_t viewID) const {
    const char* refusal = nullptr;
    // The thread comes first because the lists read after it have no lock.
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
        // Starting over repeats every check, as listeners may have changed the lists meanwhile.
        return Add(viewID, std::move(give));
    }
    if (layerID == LayerId::None) return FinalizeAddView(viewID, give);

    DropWaiting(layerID);
    BaseView* before = layerCollection[layerID].ActiveView();
    if (!before) return FinalizeAddView(viewID, give);
    // Listed before the removal starts, so that AddWaiting can find it even if the old view goes
    // at once. If B waits for A to leave and C is asked for, B is dropped, C waits, and A isn't
    // asked a second time.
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
        // Entries that aren't waiting belong to views being built just now and must not be dropped
        // or opened again.
        return one.second.isWaiting && GetViewLayerId(one.first) == layerID;
    });
    return found == viewsToAddList.end() ? nullptr : &*found;
}

void ViewManager::AddWaiting(LayerId layerID) {
    auto* waiting = FindWaiting(layerID);
    // FinalizeAddView overwrites the very entry that holds this function, so it gets a copy.
    if (waiting && !layerCollection[layerID].IsOccupied())
        FinalizeAddView(waiting->first, GiveData(waiting->second.give));
}

void ViewManager::FinalizeAddView(int32_t viewID, const GiveData& give) {
    viewsToAddList[viewID] = {};
    // Takes the entry out on every way out of here, also when CreateView throws; otherwise the id
    // would be refused from then on. It goes after onViewOpened, so during that event the view
    // still counts as pending.
    struct Done {
        ViewManager& manager;
        int32_t viewID;
        ~Done() { manager.viewsToAddList.Remove(viewID); }
    } done{*this, viewID};
    CreateAndAddView(registeredViews.At(viewID), give);
    // The view may have been closed again during its own set-up, and then nobody is told that it
    // opened.
    if (OpenView(viewID)) onViewOpened(viewID);
}

static BaseView& CreateView(const ViewInfo& info) {
    Template* known = Template::Load(info.ViewPath());
    SceneObject* made = known ? known->Instantiate() : nullptr;
    BaseView* view = made ? made->Get<BaseView>() : nullptr;
    if (!view) {
        // An object without a BaseView would otherwise stay in the scene after the throw.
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
    // Empty on the first opening and after the kept view was destroyed; both build a new one.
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
    // Entered before the data and Initialize, so that code run by them can already find the view
    // by its id.
    activeViews[viewID] = &view;
    // A persistent view still carries these from its last opening.
    view.isOnItsWayOut = false;
    view.opener = nullptr;
    if (give) give(view);
    // The callback may come later. The Ref is empty if the view was destroyed by then, and nothing
    // happens.
    view.Initialize([this, view = Ref(&view)] {
        if (!view) return;
        view->TransitionIn();
        UpdateGreyout(*view);
    });
}

void ViewManager::SetDialogIndexes() {
    // Collected first, because moving a child would change the list being walked. Their own order
    // stays: a, T, U, b becomes a, b, T, U when T and U are always last.
    std::vector<Transform*> last;
    for (Transform* one : dialogContainer->transform.Children()) {
        auto* view = one->object.Get<BaseView>();
        if (view && view->IsAlwaysLast()) last.push_back(one);
    }
    for (Transform* one : last) one->SetAsLastSibling();
}

void ViewManager::UpdateGreyout(BaseView& updatedView) {
    greyoutLayer.UpdateGreyoutPosition(updatedView,
                                       [this](int32_t viewID) { return viewsToRemoveList.Contains(viewID); });
}

void ViewManager::Update(int32_t viewID, const GiveData& give) {
    if (!registeredViews.Contains(viewID))
        return Logging::LogWarning(fmt::format(
            "No View with viewID {0} has been registered. No View data will be updated.", viewID));
    if (viewsToRemoveList.Contains(viewID))
        return Logging::LogWarning(fmt::format(
            "View with viewID {0} is about to be removed. No View data will be updated.", viewID));
    BaseView* view = OpenView(viewID);
    // A registered view that isn't open ends here.
    if (!view)
        return Logging::LogError(
            fmt::format("The view object you attempted to add is not of type IView: {0}", viewID));
    // False when the view has no receiver for exactly the type passed to UpdateData.
    if (!give(*view))
        Logging::LogError(fmt::format(
            "The view object you attempted to add is not of type IViewDataReceiver: {0}", viewID));
}

}  // namespace keepfront
