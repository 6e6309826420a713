#include "ui/hud/threat/FoeInfoHint.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"
#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/player/FactionData.h"
#include "game/data/settings/RunData.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/RunParts.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(HintUI)
COMPONENT(FoeInfoHint)

// -- the bubble ------------------------------------------------------------------------

void HintUI::OnWake() {
    closeButton->onClick.Add(this, [this] { HideMessage(); });
}

void HintUI::OnEnable() { MessageRelay::Register<GameplayEvent, GameplayMobileEvent>(this); }

void HintUI::OnDisable() {
    MessageRelay::Unregister<GameplayEvent, GameplayMobileEvent>(this);
    moving.Kill();
    GetObject().SetActive(false);  // also when the HUD has gone: it doesn't come back with it
}

// Whoever looks for a place for a building wants to see the board.
void HintUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::WaveBegin || message == GameplayEvent::OnRetry ||
        message == GameplayMobileEvent::StartBuildingPlacement)
        HideMessage();
}

void HintUI::Initialize(const std::string& characterID) {
    const CharacterData& foe = CharacterData::ResourceLoadEnemy(characterID);
    allyImage->SetSprite(
        ContentPictures::Soldier(*FactionData::ResourceLoad(Round().currentFactionType), allySpriteName));
    titleLabel->SetKey(titleLocString.key, {foe.characterNameLocString.key});
    descriptionLabel->SetKey("UI.FoeAndAdvice",
                             {foe.characterDescriptionLocString.key, foe.characterHintLocString.key});
    foeUI->Initialize(characterID, 1, nullptr, true, true);
    ShowMessage();
}

void HintUI::Show(float share) {
    rectTransform->GetTransform().SetLocalScale(Vector3(share));
    canvasGroup->SetAlpha(share);
}

void HintUI::ShowMessage() {
    time = 0;
    isClosing = false;
    GetObject().SetActive(true);
    Follow();
    moving.Kill();
    moving =
        Tween::Value(this, 0, 1, 0.1f, [this](float share) { Show(share); }).Ease(Easing::OutCubic).Play();
}

void HintUI::HideMessage() {
    if (std::exchange(isClosing, true)) return;
    moving.Kill();
    moving = Tween::Value(this, 1, 0, 0.05f, [this](float share) { Show(share); })
                 .Ease(Easing::InCubic)
                 .OnComplete([this] { GetObject().SetActive(false); })
                 .Play();
}

void HintUI::OnLateUpdate() {
    Follow();
    time += Time::RealDelta();
    if (time >= timeOut) HideMessage();
}

// Over the headquarters; where there is no room, below it. All of it stays in sight.
void HintUI::Follow() {
    if (BuildingEntity* hq = Round().hq) {
        roof = hq->HintAnchor().Position();
        ground = hq->GetTransform().Position();
    }
    const Vector2 above = UICamera::WorldToRectTransformLocal(*parentRectTransform, roof),
                  middle = UICamera::WorldToRectTransformLocal(*parentRectTransform, ground),
                  below = middle + (middle - above) * 0.5f, size = rectTransform->Size();
    const Rect room = parentRectTransform->GetRect();
    const Vector2 low(room.x + size.x / 2, room.y),
        high(low.x + room.width - size.x, low.y + room.height - size.y);
    const bool isBelow = above.y > high.y;
    const Vector2 wanted = isBelow ? below - Vector2(0, size.y) : above;
    const Vector2 place = glm::clamp(wanted, low, glm::max(low, high));
    rectTransform->SetAnchoredPosition(place);
    constexpr float Corner = 90;
    const float side = std::clamp(above.x - place.x, Corner - size.x / 2, size.x / 2 - Corner);
    point->SetAnchors({0.5f, isBelow ? 1.0f : 0.0f}, {0.5f, isBelow ? 1.0f : 0.0f});
    point->SetAnchoredPosition({side, 0});
    point->GetTransform().SetLocalRotation(Euler(0, 0, isBelow ? 45 : 225));
}

// -- whom it introduces --------------------------------------------------------------

void FoeInfoHint::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::OnThreatLevelEvaluated) OnThreatLevelEvaluated();
    if (message == GameplayEvent::WaveBegin || message == GameplayEvent::OnRetry) hint.Stop();
}

// No earlier threat may have brought it.
void FoeInfoHint::OnThreatLevelEvaluated() {
    if (Round().isEndlessMode || Round().roundIndex == 0) return;
    const int32_t round = Round().roundIndex + 1;
    const auto& levels = Services::EnemySwarmService().ThreatLevels();
    auto isKnown = [&](const EnemySwarmData* swarm) {
        return std::ranges::any_of(levels, [&](const auto& one) {
            return one->data.Availability() < round && one->IsSwarmPredetermined(*swarm);
        });
    };
    for (const auto& level : levels) {
        if (level->data.Availability() != round || level->data.IsFinalWave() ||
            round == Round().RunData().regularWaveCount)
            continue;
        auto foes = level->OneSwarmPerFoe();
        std::erase_if(foes, isKnown);
        if (foes.empty()) continue;
        const auto drawn = Random::Cosmetic().Integer(static_cast<int32_t>(foes.size()));
        hint.Stop();
        hint = Start(Introduce(foes[static_cast<size_t>(drawn)]->characterId));
    }
}

Routine FoeInfoHint::Introduce(std::string characterId) {
    co_await RealSeconds(7);
    // It would cover the zone that the player is placing.
    while (ViewManager::Instance().IsViewActive(ViewId::ZoneExpansionView)) co_await NextFrame();
    if (Round().hq) hintUI->Initialize(characterId);
}

}  // namespace keepfront
