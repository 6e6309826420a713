#include "ui/screens/waveend/BreakthroughUI.h"

#include "engine/render/Camera.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/meta/WaveScoreSaveComponent.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

COMPONENT(BreakthroughUI)

void BreakthroughUI::Initialize(const Breakthrough& breakthrough) {
    entry = breakthrough.entry.ConvertToWorldPosition().Position;
    card->Initialize(breakthrough.foe, breakthrough.count, nullptr, true, false);
    damageLabel->SetText(FormattedNumber(-breakthrough.damage));
}

// As the player sees the board: he may have turned it. The headquarters stands in its middle.
void BreakthroughUI::OnUpdate() {
    Camera* camera = Camera::Main();
    if (!camera) return;
    Vector2 way(camera->WorldToScreen(entry) - camera->WorldToScreen(Vector3(0)));
    arrow->GetTransform().SetLocalRotation(Euler(0, 0, glm::degrees(std::atan2(way.y, way.x)) + 90));
}

}  // namespace keepfront
