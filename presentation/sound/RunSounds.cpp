/*
 * Turns the game's messages into sounds and mixer snapshots. A wave moves the mix from calm to
 * wave, a check each second moves it between wave and danger, and the wave's end brings calm back.
 * The check compares with isDangerous, so that a transition starts only on a change. Footsteps
 * don't wait for messages: they run on a timer in OnUpdate.
 */
#include "presentation/sound/RunSounds.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BarricadeEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"

namespace keepfront {

COMPONENT(RunSounds)

static void Show(AudioMixerSnapshot* snapshot, float seconds) {
    if (snapshot) snapshot->TransitionTo(seconds);
}

// With the wave that ends now.
static bool IsRunWon() {
    const GameRoundService& round = Services::GameRoundService();
    // An endless run is never won, so its waves end with the other sound.
    return !round.isEndlessMode && round.RunData().IsLastRegularWave(round.roundIndex + 1);
}

void RunSounds::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    const auto event = message.As<GameplayEvent>();
    if (!event) return;
    switch (*event) {
        case GameplayEvent::GameBegin:
            Show(calm, 1);
            break;
        case GameplayEvent::WaveBegin:
            PlaySound(AudioID::WaveStartSirenSound1);
            // A wave can end in danger without clearing this. Left true, the next check would take
            // the danger mix for still shown and not switch to it.
            isDangerous = false;
            Show(wave, 3);
            break;
        case GameplayEvent::WaveEnd:
            PlaySound(IsRunWon() ? AudioID::UI_Victory : AudioID::UI_Victory2);
            Show(calm, 3);
            break;
        case GameplayEvent::EachSecondInWavePhase:
            ListenForDanger();
            break;
        case GameplayEvent::OnCharacterKilled:
            if (auto [character, _] = Signal<GameplayEvent::OnCharacterKilled>::Read(data); character)
                OnCharacterKilled(*character);
            break;
        case GameplayEvent::OnBuildingKilled:
            if (auto building = Signal<GameplayEvent::OnBuildingKilled>::Read(data); building)
                OnBuildingKilled(*building);
            break;
        default:
            break;
    }
}

void RunSounds::OnCharacterKilled(CharacterEntity& character) {
    if (character.characterData) PlaySound(character.characterData->deathSoundId, &character.GetTransform());
}

void RunSounds::OnBuildingKilled(BuildingEntity& building) {
    // No transform here: the defeat is not tied to a place, unlike the sounds below.
    if (building.Kind() == BuildingType::HQ) return PlaySound(AudioID::UI_Defeat);
    const bool isWood = dynamic_cast<BarricadeEntity*>(&building);
    PlaySound(isWood ? AudioID::Destroyed_Barricade : AudioID::TankDeath, &building.GetTransform());
}

void RunSounds::ListenForDanger() {
    const EntityManager& entities = *EntityManager::Instance();
    const HQEntity* hq = entities.GetHQEntity();
    // Strictly below: were dangerHealth 0.25 and the maximum 1000, 250 would not yet be weak.
    // Without an HQ only the enemies count.
    const bool isWeak = hq && hq->hp < dangerHealth * hq->MaxHp();
    const bool isNow = isWeak || std::ranges::any_of(entities.EnemyCharacters(),
                                                     [](CharacterEntity* one) { return one->IsOldOne(); });
    if (std::exchange(isDangerous, isNow) != isNow) Show(isNow ? danger : wave, 1.5f);
}

// Feet of many: one of them says where.
void RunSounds::OnUpdate() {
    // Outside a wave the second half isn't reached, so the timer stands still.
    if (!RunningGame::Get().isWaveInProgress() || (untilSteps -= Time::Delta()) > 0) return;
    // Set anew, not added to: a frame of one second brings one step sound, not three.
    untilSteps = 0.33f;
    const auto& foes = EntityManager::Instance()->EnemyCharacters();
    if (foes.empty()) return;
    auto one = foes.begin();
    // Walks from the first foe to a random one, which needs at least one foe; hence the return
    // above.
    std::advance(one, AudioMixer::Chance().Integer(static_cast<int32_t>(foes.size())));
    PlaySound("Swarm_Steps", &(*one)->GetTransform());
}

}  // namespace keepfront
