#pragma once

#include "engine/render/Decal.h"
#include "engine/ui/Sprite.h"

namespace keepfront {

class BuildingData;

// Lies round the foot of a building, on the tiles within its reach: its frames tell by their colour what a
// neighbour there does, its signs which neighbours count.
class AdjacentRangeProjector final : public Decal {
public:
    static constexpr Color EnableColor{0.47f, 0.82f, 0.6f, 1}, DisableColor{0.88f, 0.37f, 0.27f, 1},
        IncludeColor{0.88f, 0.78f, 0.42f, 1};

    // On the ground under a building, hidden at first.
    static AdjacentRangeProjector& MakeFor(const BuildingData& building, Transform& foot);

    void UpdateState(const Color& color, Sprite* symbol, int reach);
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
