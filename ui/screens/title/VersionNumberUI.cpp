#include "engine/Application.h"
#include "engine/ui/Label.h"

namespace keepfront {

// Tells which version this is.
class VersionNumberUI : public UiBehaviour {
    void OnStart() override {
        Get<Label>()->SetText(fmt::format("<size=85%><b>v</b></size> {}", Application::Version()));
    }
};
COMPONENT(VersionNumberUI)

}  // namespace keepfront
