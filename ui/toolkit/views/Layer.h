#pragma once

#include "ui/toolkit/views/BaseView.h"

#include <vector>

namespace keepfront {

// A sheet for one view at a time, in front of the layers before it.
class Layer {
public:
    using enum LayerId;

    LayerId layerID = LayerId::None;
    LayerRecord record;
    Ref<SceneObject> object;

    // Nothing as well when it was destroyed by somebody else.
    BaseView* ActiveView() const { return activeView; }
    bool IsOccupied() const { return activeView; }
    void SetActiveView(BaseView* view) { activeView = view; }

private:
    Ref<BaseView> activeView;
};

class LayerCollection {
public:
    LayerCollection(SceneObject& viewContainer, const ViewRegistrar& registrar);

    Layer& operator[](LayerId id) { return layers.at(static_cast<size_t>(id)); }
    auto begin() { return layers.begin(); }
    auto end() { return layers.end(); }

    // From the front to the back.
    std::vector<Layer*> GetOccupiedLayers();

private:
    std::vector<Layer> layers;
};

}  // namespace keepfront
