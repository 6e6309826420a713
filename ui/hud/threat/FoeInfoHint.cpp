#include "ui/hud/threat/FoeInfoHint.h"

#include "engine/core/PlayersTime.h"
#include "engine/core/Random.h"
#include "engine/render/Camera.h"
#include "engine/ui/Layout.h"
#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/player/FactionData.h"
#include "game/data/settings/RunData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/OverBoard.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(HintUI)
COMPONENT(FoeInfoHint)

static GamePlayContextService& Flow() { return Services::GamePlayContextService(); }

bool ViewWatch::IsMoving() {
    const Camera& camera = *Camera::Main();
    const Vector4 now(camera.GetTransform().Position(), camera.fieldOfView);
    return glm::distance(std::exchange(before, now), now) > 0.005f;
}

// -- the bubble ------------------------------------------------------------------------

void HintUI::OnWake() {
    closeButton->onClick.Add(this, [this] { HideMessage(); });
}

void HintUI::OnEnable() {
    MessageRelay::Register<GameplayEvent, GameplayMobileEvent, GameViewEvent>(this);
    Texts::OnLanguageChange().Add(this, [this] { Tell(); });
}

void HintUI::OnDisable() {
    Texts::OnLanguageChange().RemoveAll(this);
    MessageRelay::UnregisterFromAll(this);
    moving.Kill();
    GetObject().SetActive(false);  // also when the HUD has gone: it doesn't come back with it
}

// Whoever looks for a place for a building wants to see the board, and a panel or the report would cover it.
void HintUI::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    using enum GameplayMobileEvent;
    bool isCovered =
        (message == OnInteractingWithUpgrades && Signal<OnInteractingWithUpgrades>::Read(data)) ||
        (message == OnInteractingWithThreatReport && Signal<OnInteractingWithThreatReport>::Read(data));
    if (message == GameplayEvent::WaveBegin || message == GameplayEvent::OnRetry ||
        message == StartBuildingPlacement || message == GameViewEvent::HideSpecialViews || isCovered)
        HideMessage();
}

void HintUI::Initialize(const std::string& characterID) {
    foe = &CharacterData::ResourceLoadEnemy(characterID);
    allyImage->SetSprite(
        ContentPictures::Soldier(*FactionData::ResourceLoad(Round().currentFactionType), allySpriteName));
    foeUI->Initialize(characterID, 1, nullptr, true, true);
    Tell();
    ShowMessage();
}

void HintUI::Tell() {
    titleLabel->SetKey(titleLocString.key, {foe->characterNameLocString.key});
    descriptionLabel->SetKey("UI.FoeAndAdvice", {TodaysTexts::Of(*foe), foe->characterHintLocString.key});
}

void HintUI::Show(float share) {
    rectTransform->GetTransform().SetLocalScale(Vector3(share));
    canvasGroup->SetAlpha(share);
}

void HintUI::ShowMessage() {
    time = 0;
    isClosing = false;
    GetObject().SetActive(true);
    Point();
    FindPlace();
    calm = Calm;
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

bool HintUI::Back() {
    if (!GetObject().IsActive() || isClosing) return false;
    HideMessage();
    return true;
}

// Keys and view follow it a little later.
void HintUI::FitTheWindow() {
    const bool isMoving = view.IsMoving();
    const bool isListOpen = OverBoard::IsAnyUnfolded();
    if (std::exchange(isBesideList, isListOpen) != isListOpen || Camera::Main()->PixelSize() != window)
        calm = 0;
    if (calm >= Calm) return;
    calm = isMoving ? 0 : calm + Time::RealDelta();
    FindPlace();
}

void HintUI::OnLateUpdate() {
    FitTheWindow();
    Point();
    if (!Flow().IsHeld()) time += Time::RealDelta();
    if (time >= timeOut) HideMessage();
}

static Vector2 On(const RectTransform& room, const Vector3& place) {
    return UICamera::WorldToRectTransformLocal(room, place);
}

// What the player looks at: the tiles of his land, most of all where he has just laid some, the ways and from
// where the foes come, the headquarters and all other buildings, and the keys before anything else.
std::vector<HintUI::Sight> HintUI::Seen() const {
    std::vector<Sight> seen;
    auto add = [&](const Vector3& place, float worth) {
        Vector2 point = On(*parentRectTransform, place);
        seen.push_back({{point.x, point.y, 1, 1}, worth});
    };
    constexpr int Half = 2, Side = 5;  // tiles of a zone
    for (const ZoneSavedData& zone : Save().Zones) {
        const float worth = &zone == &Save().Zones.back() ? 10 : 1;
        for (int x = -Half; x <= Half; x++) {
            for (int y = -Half; y <= Half; y++)
                add({zone.Cell().X * Side + x, 0.2f, zone.Cell().Y * Side + y}, worth);
        }
    }
    for (const auto& path : PathsManager::Instance()->Paths) {
        for (const TilePathDot& dot : path->Tiles) add(dot.Pos.ConvertToWorldPosition().Position, 1);
    }
    for (const PathExit& exit : PathsManager::Instance()->GetExits(true))
        add({exit.ExitPoint.X, 0, exit.ExitPoint.Y}, 6);
    for (float height : {1.0f, 2.0f, 3.0f, 4.0f})  // up to its lamp
        add({headquarters.x, height, headquarters.z}, 10);
    for (const BuildingEntity* building : EntityManager::Instance()->Buildings())
        add(building->GetTransform().Position() + Up * 0.5f, 10);
    for (const Rect& key : OverBoard::Places()) {
        auto corner = [&](const Vector2& share) {
            const Vector2 pixel = Vector2(key.x, key.y) + share * Vector2(key.width, key.height);
            return UICamera::ScreenToRectTransformLocal(*parentRectTransform, pixel);
        };
        const Vector2 low = corner({0, 0}), size = corner({1, 1}) - low;
        seen.push_back({{low.x, low.y, size.x, size.y}, 1000});
    }
    return seen;
}

// Beside the land, over the sea: there it covers the least, and lies as near to the headquarters as it can.
void HintUI::FindPlace() {
    window = Camera::Main()->PixelSize();
    LayoutRebuilder::ForceRebuildLayoutImmediate(*rectTransform);
    const std::vector<Sight> seen = Seen();
    const Vector2 size = rectTransform->Size(), lamp = On(*parentRectTransform, headquarters);
    const Rect room = parentRectTransform->GetRect();
    constexpr int Steps = 24;  // to each side
    float best = 1e9f;
    for (int i = 0; i < (Steps + 1) * (Steps + 1); i++) {
        const Vector2 share = Vector2(i % (Steps + 1), i / (Steps + 1)) / static_cast<float>(Steps),
                      corner = Vector2(room.x, room.y) + share * (Vector2(room.width, room.height) - size);
        constexpr float Tile = 500;  // is worth so long a way
        float cost = glm::distance(corner + size / 2.0f, lamp);
        for (const auto& [one, worth] : seen) {
            const bool isCovered = one.x < corner.x + size.x && one.x + one.width > corner.x &&
                                   one.y < corner.y + size.y && one.y + one.height > corner.y;
            if (isCovered) cost += worth * Tile;
        }
        if (cost >= best) continue;
        best = cost;
        rectTransform->SetAnchoredPosition(corner + size * rectTransform->Pivot());
    }
}

// The corner on its edge shows to the headquarters, wherever the player moves the view.
void HintUI::Point() {
    if (BuildingEntity* hq = Round().hq) headquarters = hq->HintAnchor().Position();
    const Vector2 half = rectTransform->Size() / 2.0f,
                  middle = rectTransform->AnchoredPosition() + half * (1.0f - 2.0f * rectTransform->Pivot()),
                  way = On(*parentRectTransform, headquarters) - middle;
    constexpr float Corner = 70;
    const Vector2 out = glm::abs(way) / half;  // beyond which edge it lies
    const bool isAside = out.x > out.y;
    const Vector2 edge =
        isAside ? Vector2(std::copysign(half.x, way.x), std::clamp(way.y, Corner - half.y, half.y - Corner))
                : Vector2(std::clamp(way.x, Corner - half.x, half.x - Corner), std::copysign(half.y, way.y));
    point->SetAnchoredPosition(edge);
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
        if (level->data.Availability() != round || level->data.IsFinalWave() || !level->HasWarning() ||
            round == Round().RunData().regularWaveCount)
            continue;
        auto foes = level->OneSwarmPerFoe();
        std::erase_if(foes, isKnown);
        if (foes.empty()) continue;
        const auto drawn = Random::Cosmetic().Integer(static_cast<int32_t>(foes.size()));
        hint.Stop();
        hint = Start(Introduce(foes[static_cast<size_t>(drawn)]->characterId));
        GamePlayContextService::Hold(hint);
    }
}

// It would cover what the player is placing, or lie under what he reads.
bool FoeInfoHint::IsPlayerBusy() const {
    using enum LayerId;
    static constexpr LayerId Above[] = {LocalView, OverlayHUD, OnBoardMessages, ThreatReport, Ftues, SubMenu};
    return Flow().IsPlaceBuildingActive() || list->IsActive() ||
           std::ranges::any_of(
               Above, [](LayerId layer) { return ViewManager::Instance().GetViewIdOnLayer(layer) != -1; });
}

// While the view moves, nobody knows where the land will lie; and who has just laid some, or found a ruin on
// it, looks there first. Who is never idle for long has a moment here and there; when it begins, a panel may
// just have closed, and the view sets out.
Routine FoeInfoHint::Introduce(std::string characterId) {
    constexpr float Calm = 2, Moment = 0.3f, Earliest = 7;
    co_await RealSeconds(Earliest - Calm);
    ViewWatch view;
    for (float calm = 0; calm < Calm;) {
        co_await NextFrame();
        const bool isCalm = !view.IsMoving() && !IsPlayerBusy();
        calm = isCalm ? calm + PlayersDelta() : std::min(calm, Calm - Moment);
    }
    if (Round().hq) hintUI->Initialize(characterId);
}

}  // namespace keepfront
