/*
 * The constructor makes one sheet for each layer id but None, with the id as its sorting order,
 * and GetOccupiedLayers picks out those that hold a view.
 */
#include "ui/toolkit/views/Layer.h"

#include "engine/ui/Canvas.h"
#include "ui/toolkit/views/RectTransformExtensions.h"

namespace keepfront {

LayerCollection::LayerCollection(SceneObject& viewContainer, const ViewRegistrar& registrar) {
    for (auto [id, name] : EnumItems<LayerId>()) {
        if (id == LayerId::None) continue;
        // operator[] uses the id as an index, so the ids made here have to count up from 0 without
        // a gap. The list grows only here, which keeps pointers to its layers valid later.
        Layer& layer = layers.emplace_back();
        layer.layerID = id;
        if (const LayerRecord* record = registrar.layers.Find(id)) layer.record = *record;
        layer.object = &MakeSheet(std::string(name), viewContainer.transform, static_cast<int>(id));
        if (!layer.record.isRaycastTarget) layer.object->Add<CanvasGroup>()->SetBlocksRaycasts(false);
    }
}

std::vector<Layer*> LayerCollection::GetOccupiedLayers() {
    std::vector<Layer*> occupied;
    for (Layer& layer : layers) {
        // Inserting at the head turns the order round: layers 0, 2 and 5 come out as 5, 2, 0.
        if (layer.IsOccupied()) occupied.insert(occupied.begin(), &layer);
    }
    return occupied;
}

}  // namespace keepfront
