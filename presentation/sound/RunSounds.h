#pragma once

#include "engine/audio/AudioMixer.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

// What one hears of a run without any screen: how the wave goes, what dies, how near the danger is.
class RunSounds final : public Component, public IMessageObserver {
public:
    Ref<AudioMixerSnapshot> calm, wave, danger;  // the layers of the music
    float dangerHealth = 0.4f;                   // of the headquarters
    FIELDS(calm, wave, danger, dangerHealth)

protected:
    void OnWake() override { MessageRelay::Register<GameplayEvent>(this); }
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }
    void OnUpdate() override;

private:
    bool isDangerous = false;
    float untilSteps = 0;

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;
    static void OnCharacterKilled(CharacterEntity& character);
    static void OnBuildingKilled(BuildingEntity& building);
    void ListenForDanger();
};

}  // namespace keepfront
