/*
 * Swaps a closed egg for an open shell when its character releases others, and clears away what
 * should not outlast a wave. Hatch hides the egg and leaves a separate shell on the tile, so the
 * shell does not hang on the character; OnResetAnimation shows the egg again. ClearOnWaveEnd
 * listens for messages on its own and destroys the object it sits on.
 */
#include "presentation/characters/HatchAnimation.h"

#include "engine/scene/World.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(HatchAnimation)
COMPONENT(ClearOnWaveEnd)

void HatchAnimation::OnEnable() {
    characterEntity->OnSpawnCharactersEvent.Add(this, [this](GameEntity&) { Hatch(); });
    // Hatch only hides the egg and does not destroy it, which is what lets it come back here.
    characterEntity->OnResetAnimation.Add(this, [this] { closedEgg->SetActive(true); });
}

void HatchAnimation::OnDisable() {
    characterEntity->OnSpawnCharactersEvent.RemoveAll(this);
    characterEntity->OnResetAnimation.RemoveAll(this);
}

void HatchAnimation::Hatch() {
    const Transform& place = characterEntity->GetTransform();
    if (visualEffectEvent)
        VisualEffectPool::SendEvent(*visualEffectEvent, place.Position() + Up * 0.3f,
                                    LookRotation(Up, Forward));
    closedEgg->SetActive(false);
    // It goes with the land, too: a run that is lost has no end of its wave.
    TileBasement* tile =
        ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(characterEntity->currentTilePos);
    // With no tile under the character the shell gets no parent.
    SceneObject* shell = openEggPrefab->Instantiate(tile ? &tile->Transform() : nullptr);
    // Set after the parent is given, so that the shell stands where the character does and not at
    // the tile's origin.
    shell->transform.SetPositionAndRotation(place.Position(), place.Rotation());
}

void ClearOnWaveEnd::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    // Other gameplay events arrive here too and are passed over.
    if (message == GameplayEvent::WaveEnd) Destroy(&GetObject());
}

}  // namespace keepfront
