#include "ui/toolkit/views/RectTransformExtensions.h"

#include "engine/scene/Layers.h"
#include "engine/ui/Canvas.h"

namespace keepfront {

SceneObject& MakeSheet(std::string name, Transform& parent, std::optional<int> sortingOrder) {
    SceneObject* sheet = SceneObject::Create(std::move(name), &parent);
    sheet->layer = Layers::UI;
    sheet->Add<RectTransform>()->FillParent();
    if (sortingOrder) {
        sheet->Add<Canvas>([&](Canvas& made) {
            made.overrideSorting = true;
            made.sortingOrder = *sortingOrder;
        });
    }
    return *sheet;
}

}  // namespace keepfront
