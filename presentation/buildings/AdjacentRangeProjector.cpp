/*
 * Draws the reach of a building as a decal under its foot. MakeFor creates it hidden and fixes the
 * shape texture, UpdateState sets colour, symbol and size for a rule, and the late update passes
 * on where the symbol lies in its texture.
 */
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
    // The material gets a bare pointer, so the projector keeps the texture itself.
    shapeTexture = building.GetBuildingShapeTexture();
    OwnMaterial().SetTexture("_ShapeTexture", shapeTexture.get());
    SetOpacity(1);
}

void AdjacentRangeProjector::UpdateState(const Color& color, Sprite* newSymbol, int reach) {
    constexpr float Grain = 128;
    constexpr int Rim = 1;  // of the shape
    symbol = newSymbol;
    // The texture already covers a reach of one. A reach of 3 adds 2 * (3 - 1) = 4, so a shape of
    // 4 by 4 becomes 8 by 8.
    const int wider = 2 * (reach - Rim);
    size = {shapeTexture->width + wider, shapeTexture->height + wider, 10};
    Material& material = OwnMaterial();
    material.SetInt("_Reach", reach);
    material.SetColor("_TileColor", color);
    material.SetInt("_SymbolIsShape", symbol && symbol->isDistance);
    // Without a symbol the texture is set to null, which removes the one of an earlier rule.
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
