#pragma once

#include "engine/render/Decal.h"
#include "engine/ui/Sprite.h"

namespace keepfront {

class BuildingData;

// Lies round the foot of a building, on the tiles beside it: its colour tells what a neighbour there does,
// its sign which neighbours count.
class AdjacentRangeProjector final : public Decal {
public:
    // Brighter than any paint.
    static constexpr Color EnableColor{0.2f, 3, 0.25f, 1}, DisableColor{3.15f, 0.1f, 0.1f, 1},
        IncludeColor{3, 2, 0, 1};

    // On the ground under a building, hidden at first.
    static AdjacentRangeProjector& MakeFor(const BuildingData& building, Transform& foot);

    void UpdateState(const Color& color, Sprite* symbol);
    void SetOpacity(float value);
    void Show(bool isShown) { GetObject().SetActive(isShown); }

protected:
    void OnLateUpdate() override;

private:
    std::unique_ptr<Texture> shapeTexture;
    Ref<Sprite> symbol;

    void Initialize(const BuildingData& building);
};

}  // namespace keepfront
