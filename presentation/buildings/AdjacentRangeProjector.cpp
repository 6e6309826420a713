#include "presentation/buildings/AdjacentRangeProjector.h"

#include "engine/scene/NeededTemplate.h"
#include "game/data/fighters/BuildingData.h"

namespace keepfront {

COMPONENT(AdjacentRangeProjector)

AdjacentRangeProjector& AdjacentRangeProjector::MakeFor(const BuildingData& building, Transform& foot) {
    auto& made =
        *NeededTemplate::Get<"effects/AdjacentRange">().Instantiate(&foot)->Get<AdjacentRangeProjector>();
    made.Initialize(building);
    made.Show(false);
    return made;
}

void AdjacentRangeProjector::Initialize(const BuildingData& building) {
    shapeTexture = building.GetBuildingShapeTexture();
    size = {shapeTexture->width, shapeTexture->height, 10};
    OwnMaterial().SetTexture("_ShapeTexture", shapeTexture.get());
    SetOpacity(1);
}

void AdjacentRangeProjector::UpdateState(const Color& color, Sprite* newSymbol) {
    constexpr float Grain = 128;
    symbol = newSymbol;
    Material& material = OwnMaterial();
    material.SetColor("_TileColor", color);
    material.SetInt("_SymbolIsShape", symbol && symbol->isDistance);
    material.SetTexture("_SymbolTexture", symbol ? const_cast<Texture*>(symbol->texture.Get()) : nullptr);
    if (symbol) symbol->ShowAt(Grain);
}

void AdjacentRangeProjector::SetOpacity(float value) { OwnMaterial().SetFloat("_Opacity", value); }

// The texture that it shares with others may grow.
void AdjacentRangeProjector::OnLateUpdate() {
    Rect place = symbol ? symbol->Picture() : Rect();
    OwnMaterial().SetVector("_SymbolPlace", {place.x, place.y, place.width, place.height});
}

}  // namespace keepfront
