#pragma once

#include "engine/models/ModelRenderer.h"
#include "presentation/characters/BakedWalk.h"
#include "presentation/characters/CharacterFireAnimation.h"
#include "presentation/characters/CharacterMoveAnimation.h"
#include "presentation/characters/Gait.h"

namespace keepfront {

// A character as one sees it: the model of its id. Its legs step and its wings beat as it goes, a hit lights
// up the side that it came from, what holds it back covers it with frost, camouflage makes it thin, and in
// death it falls. All of this is worked out only when it is drawn.
class CharacterModel final : public ModelRenderer {
public:
    Ref<CharacterEntity> characterEntity;
    float scaleOffsetRange = 0.1f;  // no two are of quite the same size
    FIELDS_OF(ModelRenderer, characterEntity, scaleOffsetRange)

    const Bounds& Body() const { return body; }  // from its place on the ground

    bool IsLeaving() const { return PartBeyondLand() > 0; }  // where the land ends
    float Hidden() const { return deathTime > 0 ? 0 : camouflage.Value(); }

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;
    Matrix PlaceOf(size_t part) const override;

private:
    Ref<CharacterMoveAnimation> walk;
    Ref<CharacterFireAnimation> fight;  // of those who have weapons
    std::optional<Gait> gait;
    mutable const BakedWalk* baked = nullptr;  // once it has been seen
    Material* look = nullptr;                  // its own
    Bounds body;
    float size = 1;
    double spawnTime = 0, hitTime = 0, deathTime = 0;  // 0 for never
    Vector3 hitFrom{0};                                // to who has hit it last; the longer, the harder
    Fade slow{0.2f}, camouflage{1};

    void OnSpawn();
    void OnHit(GameEntity* source, float damage);
    Vector3 Flash() const;
    bool IsOnePiece() const;
    void DrawOnePiece(DrawList& list, const Color& color) const;
    Matrix Posture() const;
    Matrix Coming() const;
    float PartBeyondLand() const;
    Matrix Leaving() const;
    Matrix Walking() const;
    Matrix Flying() const;
    Matrix Dying() const;
    Matrix Collapsing(float part) const;
    Matrix Bursting(float part) const;
    Matrix Falling(float part) const;
    Matrix Step(size_t part) const;
    float Cycle() const;  // how much of it is done, from 0 to 1
};

}  // namespace keepfront
