/*
 * Flies a tower's helicopter and sets down its teams. Each spawned team is held aboard and queued,
 * and a single routine serves the queue from the front: fly there, drop, start the team. The end
 * of a wave empties the queue and sends the helicopter home. Move leaves its direction and
 * moveVelocity for OnUpdate, which turns them each frame into heading and pitch and adds roll,
 * sway and the rotor's spin.
 */
#include "presentation/characters/AssaultKopterAnimation.h"

#include "engine/core/Time.h"
#include "engine/models/ModelObject.h"
#include "game/entities/EntityManager.h"
#include "game/entities/weapons/BuildingEntitySpawner.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "presentation/buildings/AssaultTeamAnimation.h"

namespace keepfront {

COMPONENT(AssaultKopterAnimation)

void AssaultKopterAnimation::OnWake() {
    body = &PlaceModel("F3V_AssaultKopter",
                       {.palette = "gale", .material = material, .parent = &GetTransform()});
    if (Transform* found = body->transform.Find("rotor")) rotor = &found->object;
    // Until the first team spawns it counts as at home: the rotor stands still and the end of a
    // wave starts no flight.
    isHomeward = true;
    buildingEntity->OnInitiliazed.Add(this, [this] { FindWeapons(); });
    MessageRelay::Register<GameplayEvent>(this);
}

void AssaultKopterAnimation::OnDestroy() { MessageRelay::Unregister<GameplayEvent>(this); }

// One weapon marks the places of the teams. The others are aboard, and fire from there.
void AssaultKopterAnimation::FindWeapons() {
    std::vector<Ref<SceneObject>> muzzles;
    body->Walk([&](SceneObject& part) {
        if (part.name == "muzzle") muzzles.emplace_back(&part);
    });
    for (auto& slot : buildingEntity->weaponSlots) {
        auto* spawner = slot->weapon->Get<BuildingEntitySpawner>();
        if (!spawner) {
            slot->weapon->exitAnchors = muzzles;
            continue;
        }
        // Removed before it is added, so that a second call leaves one handler and no team is
        // queued twice.
        spawner->OnBuildingSpawned.RemoveAll(this);
        spawner->OnBuildingSpawned.Add(this,
                                       [this](BuildingEntity& building) { OnBuildingSpawned(building); });
    }
}

void AssaultKopterAnimation::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::WaveEnd && !IsAtHome()) ReturnToBase();
}

// -- its orders ------------------------------------------------------------------------

void AssaultKopterAnimation::OnBuildingSpawned(BuildingEntity& building) {
    auto* team = dynamic_cast<DroppedTowerEntity*>(&building);
    if (!team) return;
    team->isAboard = true;
    if (auto* soldiers = team->GetObject().GetInChildren<AssaultTeamAnimation>()) soldiers->WaitForDrop();
    currentBuildingTargets.emplace_back(team);
    // A flight already under way will reach the new team, since a team stays in the list until it
    // is served. Only the first one in an empty list starts a flight.
    if (currentBuildingTargets.size() > 1) return;
    isHomeward = false;
    flight.Stop();
    flight = Start(ServeTeams());
}

void AssaultKopterAnimation::ReturnToBase() {
    currentBuildingTargets.clear();
    // Set before the flight starts, because Move picks its clock by it.
    isHomeward = true;
    flight.Stop();
    flight = Start(Move(heliport->transform.Position()));
}

// A team whose place is gone when its turn comes, or on arrival, is left out.
Routine AssaultKopterAnimation::ServeTeams() {
    constexpr float DropTime = 0.5f;
    while (!currentBuildingTargets.empty()) {
        Ref<DroppedTowerEntity> team = currentBuildingTargets.front();
        if (team) {
            Routine there = Move(AboveGround(*team));
            co_await std::move(there);
        }
        // The team may vanish during any wait, so it is checked again after each one.
        if (team) {
            if (auto* soldiers = team->GetObject().GetInChildren<AssaultTeamAnimation>())
                soldiers->DropAssaultTeam();
            Routine dropping = EntityManager::Instance()->WaitForGameTime(DropTime);
            co_await std::move(dropping);
        }
        if (team) {
            team->isAboard = false;
            team->EntityStarted();
        }
        // Erased only now, also when the team is gone, so that the list is never empty while
        // somebody is being served.
        currentBuildingTargets.erase(currentBuildingTargets.begin());
    }
}

Vector3 AssaultKopterAnimation::AboveGround(const BuildingEntity& building) const {
    return building.GetTransform().Position() + Up * altitude;
}

// -- its flight ------------------------------------------------------------------------

// Leaves the way it looks, and comes in from behind its goal. On duty it flies by the wave's clock, which a
// pause holds; the way home comes after the wave.
Routine AssaultKopterAnimation::Move(Vector3 destination) {
    Vector3 origin = GetTransform().Position(), way = destination - origin;
    // Short hops are stretched to minDuration: with the defaults 3 tiles take 2.5 seconds instead
    // of 1, while 12 tiles take 4.
    float distance = glm::length(way), duration = std::max(minDuration, distance / moveSpeed);
    Vector3 ahead = distance > 1e-5f ? way / distance : Vector3(0);
    Vector3 leaving = origin + GetTransform().Forward() * std::min(distance, 4.0f);
    Vector3 arriving = destination + 0.5f * ahead;
    // Hops below 4 tiles rise less: 2 tiles give half of parabolaHeight.
    float lift = parabolaHeight * std::min(distance / 4, 1.0f);
    direction = Vector3(way.x, 0, way.z);

    // Start and progress must be read from the same clock, so isHomeward may change only together
    // with a new flight.
    auto clock = [this] { return isHomeward ? Time::Now() : EntityManager::Instance()->GameTime(); };
    double start = clock();
    for (float part = 0; part < 1; part = static_cast<float>(clock() - start) / duration) {
        float s = moveEasing.Evaluate(part), r = 1 - s;
        // A cubic Bézier curve: it starts at origin towards leaving and ends at destination,
        // coming from the side of arriving.
        Vector3 place =
            r * r * r * origin + 3 * r * r * s * leaving + 3 * r * s * s * arriving + s * s * s * destination;
        GetTransform().SetPosition(place + Up * (4 * s * r * lift));
        // 0 at both ends and 1 halfway, at s = 0.5; OnUpdate pitches the body by it.
        moveVelocity = 4 * s * r;
        co_await NextFrame();
    }
    GetTransform().SetPosition(destination);
    moveVelocity = 0;
    direction = Vector3(0);
}

void AssaultKopterAnimation::OnUpdate() {
    constexpr float TurnSpeed = 140, RollSpeed = 30, MaxPitch = 22, FullSpin = 1300, SpinUp = 1100;
    float step = Time::Delta(), now = static_cast<float>(Time::Now());
    Transform& place = GetTransform();

    Vector3 before = place.Forward();
    // Without a direction, as when it hovers over a drop or rests, it keeps its heading.
    if (glm::length(direction) > 0.01f)
        place.SetRotation(RotateTowards(place.Rotation(), LookRotation(direction), TurnSpeed * step));
    // The old nose against the new right side tells how far it swung in this frame. At full
    // turning speed that adds about 73 degrees a second, while the pull back to level takes 30.
    rollAngle = MoveTowards(rollAngle + RollSpeed * glm::dot(before, place.Right()), 0, RollSpeed * step);

    // From rest it needs about 1.2 seconds to full spin. MoveTowards ends exactly on its goal, so
    // the test for 0 below holds.
    spin = MoveTowards(spin, IsAtHome() ? 0 : FullSpin, SpinUp * step);
    if (spin == 0) return;
    if (rotor) rotor->transform.SetLocalRotation(rotor->transform.LocalRotation() * Yaw(spin * step));
    // Grows with the spin, so the body doesn't jump when it sets off.
    float sway = IsAtHome() ? 0 : spin / FullSpin;
    body->transform.SetLocalPosition(Up * (0.05f * sway * std::sin(2.2f * now)));
    body->transform.SetLocalRotation(
        Euler(MaxPitch * moveVelocity, 0, rollAngle + 1.5f * sway * std::sin(1.7f * now)));
}

}  // namespace keepfront
