#pragma once

#include "ui/toolkit/views/BaseView.h"

namespace keepfront {

// Makes views from templates that their records name by a project's path, and may let go of what they used.
class ResourceViewLoader {
public:
    static constexpr std::string_view RESOURCES_FOLDER_NAME = "/Resources/";

    // Our engine keeps what it has loaded. A program that lets go of it says how.
    std::function<void()> unloadUnusedAssets = [] {};

    BaseView& CreateView(const ViewInfo& viewInfo);
    bool DestroyView(BaseView* view);  // whether there was one

    // What follows the folder of resources, without its ending: "Assets/UI/Resources/Views/Menu.asset" is
    // "Views/Menu". Nothing outside that folder.
    static std::string ConvertToResourcesPath(const std::string& projectPath);
};

}  // namespace keepfront
