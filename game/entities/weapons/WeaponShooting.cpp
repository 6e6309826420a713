// How weapons fire.

#include "engine/animation/Easing.h"
#include "engine/core/Time.h"
#include "framework/audio/AudioManager.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/pool/PoolManager.h"
#include "game/entities/EntityManager.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/TargetSearch.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/RandomService.h"

namespace keepfront {

// -- start and stop ------------------------------------------------------------------

void Weapon::StartShooting() {
    // Stopping first keeps each instance at one running loop. The instances themselves outlive a
    // stop, with their bullets fired, time balance and variation.
    StopShooting();
    if (!weaponData) return;
    myTilePos = GlobalizedTilePos::ConvertFromWorldPos(GetTransform().Position());
    if (weaponInstances.empty()) CreateInstances();
    // The loop runs over a copy, so a change to weaponInstances during it cannot invalidate the
    // iteration.
    for (const Instance& instance : std::vector(weaponInstances))
        instance->routine = Start(ProcessShooting(instance));
}

void Weapon::CreateInstances() {
    auto create = [this](std::optional<PathExit> exit, float offsetDelay) {
        weaponInstances.push_back(std::make_shared<WeaponInstance>(*this, exit, offsetDelay));
    };
    if (!weaponData->multiplyByExitPoint) return create({}, 0);

    std::vector<PathExit> exits = RandomService::Shuffle(RandomType::Generic, GetExits(true));
    // Spreads the shots of the exits evenly over one firing interval: at 2 shots a second and 4
    // exits the offsets are 0, 0.125, 0.25 and 0.375 seconds. The divisor counts all exits,
    // including those that maxExitPoint leaves out.
    float delay = 1 / GetMyRateOfFire() / static_cast<float>(exits.size());
    for (size_t i = 0; i < exits.size() && static_cast<int32_t>(i) < maxExitPoint; i++)
        create(exits[i], delay * static_cast<float>(i));
}

void Weapon::StopShooting() {
    for (const Instance& instance : std::vector(weaponInstances)) {
        instance->EndFiring();
        instance->routine.Stop();
    }
}

// Restarts only the loops that are running. The new loop waits out what the old one still owed and
// goes on with the same magazine, as bulletsCount is kept.
void Weapon::HoldFire() {
    for (const Instance& instance : std::vector(weaponInstances)) {
        if (!instance->routine.IsRunning()) continue;
        instance->EndFiring();
        instance->routine.Stop();
        instance->routine = Start(ProcessShooting(instance));
    }
}

bool Weapon::IsEnemyTargeted() const {
    return std::ranges::any_of(weaponInstances, [](const Instance& one) {
        // A stopped loop keeps the candidates of its last search, so the list alone does not show
        // that it is aiming.
        return one->routine.IsRunning() && !one->Candidates().empty();
    });
}

// -- the firing loop -------------------------------------------------------------------

Routine Weapon::ProcessShooting(Instance instance) {
    co_await instance->WaitForActivation();
    while (!IsCarrierDead()) {
        if (!enable) {
            // The wait also uses up the time that passes, so a disabled weapon does not save up
            // shots.
            co_await instance->WaitForSeconds(0.5f);
            continue;
        }
        Routine magazine = FireMagazine(instance);
        co_await std::move(magazine);
        instance->EndFiring();
        instance->bulletsCount = 0;
        OnReload();
        // The variation drawn at activation stretches each reload too: 2 seconds at 1.1 become
        // 2.2.
        co_await instance->WaitForSeconds(GetMyReloadTime() * instance->variation);
    }
}

Routine Weapon::FireMagazine(Instance instance) {
    // Read once per magazine, so a changed rate of fire takes effect with the next one.
    float delay = SecondsBetweenShots(GetMyRateOfFire());
    // Guarantees a frame per magazine. Without it ProcessShooting could spin within one frame when
    // the magazine size is 0 and the reload owes no wait.
    co_await NextFrame();
    while (instance->bulletsCount < magazineSize.IntValue()) {
        // Each search takes a frame. What it takes to wait for a target is no time for shots.
        for (bool found = false; !found;) {
            // Credits the time up to the search. If nobody is found, SkipTime below drops only the
            // frame that follows.
            instance->UpdateTimeSpent();
            FindTarget(*instance);
            found = instance->HasTarget();
            co_await NextFrame();
            if (IsCarrierDead()) co_return;
            if (!found) instance->SkipTime();
        }
        instance->StartFiring();
        if (instance->offsetDelay > 0) co_await instance->WaitForSeconds(instance->offsetDelay);
        Routine turning = OrientWeapon(instance);
        co_await std::move(turning);

        instance->UpdateTimeSpent();
        // One shot is due now, plus one for each full delay that has gone by: 1 second spent at a
        // delay of 0.5 gives 3. A negative balance still gives 1.
        int32_t copies = std::max(ToInt(instance->gameTimeSpent / delay) + 1, 1);
        if (copies >= 4)
            LogNormal(*this, "Weapon {0} spawn multiple bullets => {1} bullets", GetFullName(), copies);
        // Shots beyond the magazine are not fired, and their time stays in the balance because the
        // wait below charges only for the copies fired.
        copies = std::min(copies, magazineSize.IntValue() - instance->bulletsCount);
        SpawnBullet(instance, copies);
        instance->bulletsCount += copies;
        // In the example of 3 copies, 1.5 seconds are charged against 1, so 0.5 remain to wait.
        // The offset was already charged before the shot and is taken off here to keep the
        // interval the same.
        co_await instance->WaitForSeconds(delay * static_cast<float>(copies) - instance->offsetDelay);
        // Ends firing if the target died during the wait or the last shot went at a place, which
        // clears previousTargetEntity. The next shot then calls StartFiring anew.
        if (!instance->IsOnTarget()) instance->EndFiring();
    }
}

float Weapon::SecondsBetweenShots(float rate) const {
    // A rate of 0 or below cannot be divided by or would give a negative wait, so it falls through
    // to 99 seconds.
    if (rate > 0) return 1 / rate;
    LogWarning(*this, "The rate of fire of {} is {}", GetFullName(), rate);
    return 99;
}

void Weapon::FindTarget(WeaponInstance& instance) {
    // Taken anew for each search, as the weapon may have moved since the last one.
    myTilePos = GlobalizedTilePos::ConvertFromWorldPos(GetTransform().Position());
    TargetSearch(*this, instance).Run();
}

// -- turning -----------------------------------------------------------------------------

struct Weapon::Aim {
    // The yaw is a world rotation for the turret, the pitch a local one for xAxis; Turn applies
    // them that way.
    Quaternion yaw, pitch;
    float duration = 0;
};

Transform& Weapon::Turret() const { return yAxis ? yAxis->transform : GetTransform(); }

// A place goes before a character. Null means there is nothing to aim at, and callers have to
// check for it.
Transform* Weapon::TargetOf(WeaponInstance& instance) const {
    if (instance.targetTransform) return instance.targetTransform->GetTargetRootTransform();
    CharacterEntity* target = instance.currentTarget;
    if (!target) return nullptr;
    return isIndirectShot ? target->GetTargetCenterOfMassTransform() : target->GetTargetRootTransform();
}

// In degrees from -180 to 180; up is below 0.
static float PitchOf(const Vector3& way) {
    return -std::atan2(way.y, std::hypot(way.x, way.z)) * RadiansToDegrees;
}

// From 0 to 360.
static float HeadingOf(const Vector3& way) {
    // Forward along z is 0 and along x is 90. Adding 360 before the remainder turns -90 into 270.
    return std::fmod(std::atan2(way.x, way.z) * RadiansToDegrees + 360, 360.0f);
}
float Weapon::Heading() const { return HeadingOf(Turret().Forward()); }

Weapon::Aim Weapon::AimAt(const Vector3& target) const {
    Transform& turret = Turret();
    Vector3 way = target - turret.Position();
    // Starts from the present rotations, so an axis whose turning is deactivated keeps its pose.
    Aim aim{turret.Rotation(), xAxis ? xAxis->transform.LocalRotation() : NoTurn};
    if (!deactivateYAxisRotation) {
        float yaw = HeadingOf(way);
        aim.yaw = Yaw(yaw);
        // The remainder picks the short way round: from 350 to 10 it is 20 degrees, not 340. Only
        // yaw sets a duration; with pitch alone it stays 0 and the weapon turns at once.
        aim.duration = std::abs(std::remainder(yaw - Heading(), 360.0f)) / angleSpeed;
    }
    if (!deactivateXAxisRotation) {
        float pitch = std::clamp(PitchOf(way), xAngleRange.x, xAngleRange.y);
        if (isIndirectShot) {
            float min = distanceRange.Min(), max = GetDistanceRangeMax();
            // Indirect shots take their pitch from the squared distance. With a range of 2 to 6
            // and a target 4 away the part is 12 / 32 = 0.375, so angles from -80 to -40 give -65.
            // Equal limits would divide by 0, hence the check.
            float part = min == max ? 0 : (glm::dot(way, way) - min * min) / (max * max - min * min);
            pitch = glm::mix(xAngleRange.x, xAngleRange.y, std::clamp(part, 0.0f, 1.0f));
        }
        aim.pitch = Euler(pitch, 0, 0);
    }
    return aim;
}

void Weapon::Turn(const Aim& aim) {
    Turret().SetRotation(aim.yaw);
    if (xAxis) xAxis->transform.SetLocalRotation(aim.pitch);
}

Routine Weapon::OrientWeapon(Instance instance) {
    Transform* target = TargetOf(*instance);
    if (!target) co_return;
    // The target's position is read once, so a slow turn ends at where the target stood when it
    // began.
    Aim aim = AimAt(target->Position());
    if (orientationOverTime) {
        Aim start{Turret().Rotation(), xAxis ? xAxis->transform.LocalRotation() : NoTurn};
        for (float time = 0; time < aim.duration;) {
            // This counter runs angleSpeed times as fast as the clock, so the turn lasts duration
            // / angleSpeed seconds, the amount taken from the balance below.
            time += Time::Delta() * angleSpeed;
            float part = Eased(Easing::InOutQuad, std::min(time / aim.duration, 1.0f));
            Turn({glm::slerp(start.yaw, aim.yaw, part), glm::slerp(start.pitch, aim.pitch, part)});
            co_await NextFrame();
        }
        // Turning is no time for shots, but what the last frame has lasted beyond it is.
        instance->gameTimeSpent -= aim.duration / angleSpeed;
    }
    Turn(aim);
}

// -- the shot ------------------------------------------------------------------------------

Transform& Weapon::NextAnchor() {
    if (exitAnchors.empty()) return GetTransform();
    // The index moves on before use and belongs to the weapon, so all its instances take turns at
    // the same muzzles.
    currentAnchorIndex = (currentAnchorIndex + 1) % exitAnchors.size();
    SceneObject* anchor = exitAnchors[currentAnchorIndex];
    return anchor ? anchor->transform : GetTransform();
}

void Weapon::SpawnBullet(Instance instance, int32_t copyCount) {
    PoolManager::Acquire<BulletEntity>(
        weaponData->GetBulletData().templateId,
        [self = Ref<Weapon>(this), instance = std::move(instance), copyCount](BulletEntity* bullet) {
            // Checked when the bullet arrives, because the weapon, its dummyBullet or the target
            // may be gone by then. Fire relies on all three.
            if (!self || !self->dummyBullet || !self->TargetOf(*instance)) return bullet->Recycle();
            self->Fire(*bullet, *instance, copyCount);
        });
}

void Weapon::Fire(BulletEntity& bullet, WeaponInstance& instance, int32_t copyCount) {
    EntityManager& manager = *EntityManager::Instance();
    Transform& barrel = NextAnchor();
    Vector3 way = TargetOf(instance)->Position() - barrel.Position();
    bullet.GetTransform().SetPositionAndRotation(barrel.Position(), LookRotation(way));
    bullet.ToggleTrail(true);
    bullet.SetParent(this);

    // A place breaks the run of shots, so intensity starts again at 1. DefineIntensity counts this
    // shot and must come before the intensity is handed to the bullets.
    if (instance.targetTransform) {
        instance.ResetIntensity();
        bullet.targetTransform = instance.targetTransform;
    } else {
        instance.DefineIntensity(*instance.currentTarget);
        bullet.targetedEntity = instance.currentTarget;
    }
    bullet.CopyDataFrom(*dummyBullet, parentWeaponSlot->GetTransform(), barrel, *this, instance.bulletsCount,
                        false);
    // One bullet object stands for all shots that were due. This and the intensity are set after
    // CopyDataFrom, so they have the last word.
    bullet.copyCount = copyCount;
    dummyBullet->SetIntensity(instance.intensity);
    bullet.SetIntensity(instance.intensity);
    // The bullet has its position, target, data and intensity by now, so OnSpawn and the entity
    // manager get it complete.
    bullet.OnSpawn();
    manager.AddEntity(bullet);
    OnFire(bullet, barrel);
    PlaySound(weaponData->fireSoundId, &barrel);
}

void Weapon::PlayImpactSound(Transform& at) { PlaySound(weaponData->bulletImpactSoundEventId, &at); }

}  // namespace keepfront
