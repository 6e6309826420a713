#include "engine/scene/Layers.h"

#include "engine/core/ProcessState.h"

#include <algorithm>
#include <array>

namespace keepfront {

struct LayerNames : std::array<std::string, 32> {
    LayerNames() {
        at(Layers::Default) = "Default";
        at(Layers::IgnoreRays) = "Ignore Raycast";
        at(Layers::UI) = "UI";
    }
};
static ProcessState<LayerNames> names;

int Layers::Number(std::string_view name) {
    auto found = std::ranges::find(*names, name);
    return found == names->end() || name.empty() ? -1 : static_cast<int>(found - names->begin());
}

const std::string& Layers::Name(int number) { return names->at(number); }
void Layers::SetName(int number, std::string name) { names->at(number) = std::move(name); }

}  // namespace keepfront
