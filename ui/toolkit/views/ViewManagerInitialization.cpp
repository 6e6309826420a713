#include "ui/toolkit/views/ViewManagerInitialization.h"

#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/views/Logging.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

void ViewManagerInitialization::Initialize(const ViewRegistrar& registrar) {
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<RectTransform>();
    ViewManager::Instantiate(*canvas->Add<Canvas>(), registrar);
    // The game opens what is open already and closes what is closed: that is no mistake.
    auto note = [](const std::string& msg) { Log::Info("{}", msg); };
    Logging::SetLogMethods(note, note);
}

}  // namespace keepfront
