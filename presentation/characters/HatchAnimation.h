#pragma once

#include "engine/scene/Template.h"
#include "framework/messaging/MessageRelay.h"
#include "presentation/characters/CharacterEntityAnimation.h"

namespace keepfront {

// A foe in whose shell others have come along: they break out of it, and the open shell stays behind.
class HatchAnimation final : public CharacterEntityAnimation {
public:
    Ref<Template> visualEffectEvent, openEggPrefab;
    Ref<SceneObject> closedEgg;
    FIELDS_OF(CharacterEntityAnimation, visualEffectEvent, openEggPrefab, closedEgg)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Hatch();
};

// On what a wave leaves behind: it goes when the wave is over.
class ClearOnWaveEnd final : public Component, public IMessageObserver {
public:
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnEnable() override { MessageRelay::Register<GameplayEvent>(this); }
    void OnDisable() override { MessageRelay::Unregister<GameplayEvent>(this); }
};

}  // namespace keepfront
