/*
 * Works out the fighting pose from two things that events keep up to date: whether the character
 * stands, and when its weapon last fired. Posture and Hand blend everything by Aim, so the pose
 * fades in and out.
 */
#include "presentation/characters/CharacterFireAnimation.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(CharacterFireAnimation)

void CharacterFireAnimation::OnEnable() {
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity&, GameEntity*) { OnSpawn(); });
    characterEntity->OnSetMoving.Add(this, [this](bool isMoving) { aim.Set(!isMoving); });
}

void CharacterFireAnimation::OnDisable() {
    characterEntity->OnSpawn.RemoveAll(this);
    characterEntity->OnSetMoving.RemoveAll(this);
    Watch(false);
}

// Its weapons come with its data.
void CharacterFireAnimation::OnSpawn() {
    // Must come before weapon changes, or the former weapon would keep its handler.
    Watch(false);
    aim.Jump(false);
    // So long ago that Kick and Blow both give 0.
    shotTime = -1e9;
    const auto& slots = characterEntity->weaponSlots;
    weapon = slots.empty() ? nullptr : slots.front()->weapon.Get();
    isMelee = weapon && weapon->GetDistanceRangeMax() <= 1;
    Watch(true);
}

void CharacterFireAnimation::Watch(bool isWatching) {
    if (!weapon) return;
    weapon->OnFire.RemoveAll(this);
    if (isWatching) weapon->OnFire.Add(this, [this](BulletEntity&, Transform&) { shotTime = Time::Now(); });
}

float CharacterFireAnimation::Turn() const {
    if (!weapon) return 0;
    const Transform& turret = weapon->yAxis ? weapon->yAxis->transform : weapon->GetTransform();
    // Seen from the character, so 0 is straight ahead and positive angles lie towards its own x
    // axis.
    Vector3 way = glm::inverse(characterEntity->GetTransform().Rotation()) * turret.Forward();
    return std::atan2(way.x, way.z);
}

float CharacterFireAnimation::Kick() const {
    constexpr float Recovery = 0.22f;
    float left = 1 - static_cast<float>(Time::Now() - shotTime) / Recovery;
    // Squared, so it fades fast at first: after 0.11 seconds half is left, which gives 0.25.
    return left > 0 ? left * left : 0;
}

float CharacterFireAnimation::Blow() const {
    constexpr float Down = 0.07f, Rest = 0.2f, Up = 0.35f;
    float time = static_cast<float>(Time::Now() - shotTime);
    // Down within 0.07 seconds, held until 0.27, raised again by 0.62; at 0.445 it is halfway up.
    return time < Down ? time / Down : std::clamp(1 - (time - Down - Rest) / Up, 0.0f, 1.0f);
}

Matrix CharacterFireAnimation::Posture(bool turnsWhole) const {
    float amount = Aim();
    if (amount <= 0) return Matrix(1);
    float turn = Turn(), kick = amount * Kick();
    // The body keeps its heading, so the recoil has to be laid along the turned aim.
    if (!turnsWhole)
        return glm::translate(Matrix(1), Vector3(std::sin(turn), 0, std::cos(turn)) * -0.05f * kick);
    Matrix posture = glm::rotate(Matrix(1), amount * turn, Up);
    // Applied after the turn, so z points to the target: a blow lunges forward, a shot pushes
    // back.
    posture =
        glm::translate(posture, {0, -0.012f * amount, isMelee ? 0.06f * Blow() * amount : -0.035f * kick});
    return glm::rotate(posture, amount * (isMelee ? 0.35f * Blow() - 0.1f : 0.12f) - 0.2f * kick, Right);
}

Matrix CharacterFireAnimation::Hand() const {
    float amount = Aim();
    if (amount <= 0) return Matrix(1);
    // In radians: a blow swings from -0.5 to 1.7, while a gun rests at a quarter turn and jerks
    // back by up to 0.35.
    float down = isMelee ? glm::mix(-0.5f, 1.7f, Blow()) : Pi / 2 - 0.35f * Kick();
    return glm::rotate(Matrix(1), amount * down, Right);
}

}  // namespace keepfront
