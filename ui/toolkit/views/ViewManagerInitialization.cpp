#include "ui/toolkit/views/ViewManagerInitialization.h"

#include "engine/core/Log.h"
#include "engine/scene/NeededTemplate.h"
#include "engine/ui/Canvas.h"
#include "ui/toolkit/views/Logging.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

void ViewManagerInitialization::Initialize(const ViewRegistrar& registrar) {
    SceneObject* canvas = NeededTemplate::Get<"kit/Canvas">().Instantiate();
    ViewManager::Instantiate(*canvas->Get<Canvas>(), registrar);
    ViewManager::Instance().SetGreyoutAlpha(0.01f);  // views bring a veil of their own
    // The game opens what is open already and closes what is closed: that is no mistake.
    auto note = [](const std::string& msg) { Log::Info("{}", msg); };
    Logging::SetLogMethods(note, note);
}

}  // namespace keepfront
