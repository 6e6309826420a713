#pragma once

#include "engine/animation/Curve.h"
#include "engine/render/Material.h"
#include "framework/messaging/MessageRelay.h"
#include "game/entities/buildings/TowerEntity.h"

namespace keepfront {

// The helicopter of a tower that sends out teams. It flies to each place that the tower has marked, in their
// order, and lets the team down; only then does the team fight. After the wave it comes home.
class AssaultKopterAnimation final : public Component, public IMessageObserver {
public:
    Ref<TowerEntity> buildingEntity;
    Ref<SceneObject> heliport;  // where it rests
    Ref<Material> material;
    float minDuration = 2.5f, moveSpeed = 3;  // seconds, and tiles a second
    float altitude = 1.8f, parabolaHeight = 1;
    AnimationCurve moveEasing = AnimationCurve::EaseInOut(0, 0, 1, 1);
    FIELDS(buildingEntity, heliport, material, minDuration, moveSpeed, altitude, parabolaHeight, moveEasing)

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnDestroy() override;
    void OnUpdate() override;

private:
    std::vector<Ref<DroppedTowerEntity>> currentBuildingTargets;  // whose teams are still aboard
    RoutineHandle flight;
    bool isHomeward = false;

    Ref<SceneObject> body, rotor;
    Vector3 direction{0};    // flat, to where it flies
    float moveVelocity = 0;  // how fast it feels, from 0 to 1
    float rollAngle = 0;     // degrees
    float spin = 0;          // of the rotor, in degrees a second

    void FindWeapons();
    void OnBuildingSpawned(BuildingEntity& building);
    void ReturnToBase();
    Routine ServeTeams();
    Routine Move(Vector3 destination);
    Vector3 AboveGround(const BuildingEntity& building) const;
    bool IsAtHome() const { return isHomeward && !flight.IsRunning(); }
};

}  // namespace keepfront
