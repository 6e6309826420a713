/*
 * Turns a view's record into a living view: the project path becomes a resources path, that loads
 * a template, and its instance must carry a BaseView. A failure at any of these steps ends in an
 * exception, so CreateView never returns without a view.
 */
#include "dormant/ui/ResourceViewLoader.h"

#include "engine/scene/Template.h"
#include "engine/scene/World.h"

namespace keepfront {

BaseView& ResourceViewLoader::CreateView(const ViewInfo& viewInfo) {
    const std::string path = ConvertToResourcesPath(viewInfo.view);
    Template* known = path.empty() ? nullptr : Template::Load(path);
    SceneObject* made = known ? known->Instantiate() : nullptr;
    BaseView* view = made ? made->Get<BaseView>() : nullptr;
    if (!view) {
        // An instance without a BaseView would otherwise be left behind by the throw.
        Destroy(made);
        throw std::runtime_error(fmt::format("Failed to load view {0} with ID {1} at path: {2}",
                                             viewInfo.viewID, viewInfo.ViewID(), path));
    }
    view->SetViewInfo(viewInfo);
    return *view;
}

bool ResourceViewLoader::DestroyView(BaseView* view) {
    if (!view) return false;
    // Asked before Destroy, after which the view shouldn't be touched.
    const bool unloads = view->UnloadUnusedAssetsOnDestroy();
    Destroy(&view->GetObject());
    if (unloads) unloadUnusedAssets();
    return true;
}

std::string ResourceViewLoader::ConvertToResourcesPath(const std::string& projectPath) {
    size_t start = projectPath.find(RESOURCES_FOLDER_NAME);
    if (start == projectPath.npos) return {};
    start += RESOURCES_FOLDER_NAME.size();
    size_t end = projectPath.rfind('.');
    // A last dot before the folder, as in "v1.2/Resources/Menu", is no ending either; without this
    // test the length below would wrap around.
    if (end == projectPath.npos || end < start)
        throw std::invalid_argument("A file of the resources has an ending: " + projectPath);
    return projectPath.substr(start, end - start);
}

}  // namespace keepfront
