#pragma once

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Template.h"
#include "framework/messaging/GameEvent.h"
#include "framework/messaging/MessageRelay.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

// What happens to a building: it grows out of the ground when it is placed, dust flies when it is improved or
// sold, it trembles when it is struck, and lies in ruins until it is reborn.
class BuildingDisplay final : public Component, public IMessageObserver {
public:
    Ref<BuildingEntity> buildingEntity;
    Color dissolveColor{1, 0.6f, 0.25f, 4};
    Ref<Template> placedEffect, deathEffect, smokeEffect;
    float fallDuration = 0;     // seconds; at once if nothing is said: fire hides it
    Ref<GameEvent> blastEvent;  // each blast of its fall, for those who feel it elsewhere
    std::string hitSoundId;     // none: it is silent
    FIELDS(buildingEntity, fallDuration, blastEvent, dissolveColor, placedEffect, deathEffect, smokeEffect,
           hitSoundId)

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnDestroy() override;
    void OnUpdate() override;

private:
    static constexpr float ConstructionDuration = 0.5f;

    RoutineHandle playing;
    std::function<void()> onBuilt;  // once
    double hitTime = 0;

    std::vector<MeshRenderer*> Renderers() const;
    void Send(Template* effect, float size) const;

    void OnBuildingPlacement(std::function<void()> onComplete, bool playAnimation);
    Routine Building();
    void ShowUpTo(float height);
    void Finish();
    void OnDamage();
    void OnDie();
    void Blast(float size) const;
    Routine FallAndSmoulder();
    void OnReborn();
    void SetRuined(float part);
};

}  // namespace keepfront
