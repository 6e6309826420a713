#include "presentation/characters/CharacterModel.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(CharacterModel)

void CharacterModel::OnWake() {
    ModelRenderer::OnWake();
    walk = characterEntity->Get<CharacterMoveAnimation>();
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity&, GameEntity*) { OnSpawn(); });
    auto hit = [this](CharacterEntity&, GameEntity*, float) { hitTime = Time::Now(); };
    characterEntity->OnDamage.Add(this, hit);
    characterEntity->OnCollisionDamage.Add(this, hit);
    auto die = [this](CharacterEntity&, GameEntity*) { deathTime = Time::Now(); };
    characterEntity->OnDie.Add(this, die);
    characterEntity->OnCollisionDie.Add(this, die);
}

void CharacterModel::OnSpawn() {
    if (model != characterEntity->GetEntityType()) {
        SetModel(characterEntity->GetEntityType());
        FindMovingParts();
    }
    size = 1 + Random::Cosmetic().Range(-scaleOffsetRange, scaleOffsetRange);
    hitTime = deathTime = 0;
}

void CharacterModel::FindMovingParts() {
    static const std::map<std::string_view, Motion> motions{
        {"legs", Motion::Legs}, {"leg", Motion::Leg}, {"wing", Motion::Wing}, {"rotor", Motion::Rotor}};
    moving.clear();
    std::map<std::string_view, int> seen;
    for (const ModelPart& part : Parts()) {
        auto motion = motions.find(part.name);
        moving.push_back({motion == motions.end() ? Motion::None : motion->second,
                          seen[part.name]++ % 2 == 0 ? 1.0f : -1.0f});
    }
}

void CharacterModel::AddTo(DrawList& list) const {
    constexpr double FlashTime = 0.2;
    float light = hitTime > 0 ? static_cast<float>(1 - (Time::Now() - hitTime) / FlashTime) : 0;
    if (light <= 0) return Draw(list, tint);
    float more = 1 + 6 * light;
    Draw(list, {tint.r * more, tint.g * more, tint.b * more, tint.a / more});
}

Matrix CharacterModel::PlaceOf(size_t part) const {
    Matrix rest = ModelRenderer::PlaceOf(part);
    if (part == 0) return Posture() * rest;
    return moving[part].motion == Motion::None ? rest : rest * Step(moving[part]);
}

// Walkers tip over, and what flew comes down.
Matrix CharacterModel::Posture() const {
    Matrix posture(size);
    posture[3][3] = 1;
    if (deathTime > 0) {
        float part =
            std::min(static_cast<float>(Time::Now() - deathTime) / characterEntity->dieTimeout, 1.0f);
        float height = characterEntity->IsAircraft() ? characterEntity->altitude : 0.1f;
        posture = glm::translate(posture, Vector3(0, -height * part * part, 0));
        posture = glm::rotate(posture, Pi / 2 * std::min(2 * part, 1.0f), Forward);
    } else if (walk && walk->bending) {
        posture = glm::rotate(posture, -0.3f * walk->RotationWeight(), Forward);
    }
    return posture;
}

Matrix CharacterModel::Step(const Moving& part) const {
    if (!walk || deathTime > 0 || !characterEntity->isMoving) return Matrix(1);
    float angle = 2 * Pi * walk->GetNormalizedTimeInAnimation(Time::Now());
    float stride = walk->moveAnimationMapData->distance / 4;
    switch (part.motion) {
        case Motion::Legs:
            return glm::translate(Matrix(1), part.side * stride * Vector3(0, 0, std::sin(angle)));
        case Motion::Leg:
            return glm::rotate(Matrix(1), part.side * 0.5f * std::sin(angle), Right);
        case Motion::Wing:
            return glm::rotate(Matrix(1), part.side * 0.35f * std::sin(4 * angle), Forward);
        default:
            return glm::rotate(Matrix(1), 8 * angle, Up);
    }
}

}  // namespace keepfront
