/*
 * Guides the player while he lays a building or a zone, with keys and with boxes that follow
 * places on the board. Each helper subscribes to the board's callbacks, to relayed messages or to
 * both in OnEnable and lets them go in OnDisable. The building helper shares currentBuilding
 * between the placing phase and the open panel, and isSelected tells which of them feeds the
 * height. The two helpers that explain a refusal set text and worldPosition before they call Show,
 * as the base class places the box from there in each late update.
 */
#include "ui/hud/placing/PlacementHelpers.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"
#include "framework/audio/AudioManager.h"
#include "game/board/TileBasement.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "ui/parts/kit/PlateFeedback.h"
#include "ui/toolkit/views/ViewId.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(BuildingPlacementHelper)
COMPONENT(BuildingRefusalHelper)
COMPONENT(ZonePlacementHelper)

void BuildingPlacementHelper::OnEnable() {
    Zones().onBuildingPlacementPhaseBegin.Add(this,
                                              [this](BuildingEntity& building) { OnBeginPhase(building); });
    Zones().onBuildingPlacementPhaseEnd.Add(this, [this](BuildingEntity&) { OnEndPhase(); });
    // Hovering counts only during a drag and before a panel is open; once isSelected is set, the
    // height is that of the selected building, and the tile under the pointer mustn't replace it.
    Zones().onTileBasementHoverInCallback.Add(this, [this](TileBasement& tile) {
        if (!isSelected && isBuildingBeingDragged) UpdateElevation(&tile);
    });
    Zones().onBuildingLeftClickCallback.Add(
        this, [this](BuildingEntity& building) { OnBuildingLeftClick(building); });
    ViewManager::Instance().onViewOpened.Add(this, [this](int32_t view) { OnViewOpened(view); });
    ViewManager::Instance().onViewClosed.Add(this, [this](int32_t view) { OnViewClosed(view); });
    MessageRelay::Register<GameplayMobileEvent, FtueEvent>(this);
    confirmCancelButtonsParent->SetActive(false);
    controlRoot->GetObject().SetActive(false);
}

void BuildingPlacementHelper::OnDisable() {
    // The board may be gone before this helper is disabled, so it is asked for as a pointer and
    // skipped when null.
    if (ZoneManager* board = ZoneManager::Instance()) {
        board->onBuildingPlacementPhaseBegin.RemoveAll(this);
        board->onBuildingPlacementPhaseEnd.RemoveAll(this);
        board->onTileBasementHoverInCallback.RemoveAll(this);
        board->onBuildingLeftClickCallback.RemoveAll(this);
    }
    ViewManager::Instance().onViewOpened.RemoveAll(this);
    ViewManager::Instance().onViewClosed.RemoveAll(this);
    MessageRelay::UnregisterFromAll(this);
}

// -- its keys --------------------------------------------------------------------------------

void BuildingPlacementHelper::OnBuildingPlacementConfirmed() {
    // The key may be pressed when no building is held; then nothing is sent, since the message
    // needs the building's position.
    if (currentBuilding)
        Signal<GameplayMobileEvent::OnBuildingConfirm>::Send(currentBuilding->GetTransform().Position());
}

void BuildingPlacementHelper::OnBuildingPlacementRotate() {
    // A drag already decides where the building goes, so turning waits until it is let go.
    if (!Services::GamePlayContextService().IsBuildingBeingDragged())
        MessageRelay::Dispatch(GameplayMobileEvent::OnZoneRotate);
}

void BuildingPlacementHelper::OnBuildingPlacementCancel() {
    // This helper listens to the same message, so HandleMessage puts the keys away, whoever asked
    // to cancel.
    MessageRelay::Dispatch(GameplayMobileEvent::CancelBuildingPlacement);
}

void BuildingPlacementHelper::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message == FtueEvent::OnBuildingConfirmationBlockState) {
        blockOptions = Signal<FtueEvent::OnBuildingConfirmationBlockState>::Read(data);
        // Without a building the flag is only remembered, and StartBuildingPlacement looks at it
        // later.
        if (currentBuilding) confirmCancelButtonsParent->SetActive(!blockOptions);
    } else if (message == GameplayMobileEvent::OnZoneCanBePlacedChange) {
        auto [canBePlaced, tile] = Signal<GameplayMobileEvent::OnZoneCanBePlacedChange>::Read(data);
        confirmButton->SetInteractable(canBePlaced);
        // A null tile leaves the height as it was, while the confirm key follows canBePlaced
        // either way.
        if (tile) UpdateElevation(tile);
    } else if (message == GameplayMobileEvent::OnZoneConfirm ||
               message == GameplayMobileEvent::CancelBuildingPlacement) {
        confirmCancelButtonsParent->SetActive(false);
    } else if (message == GameplayMobileEvent::OnBuildingPlacementCameraLock) {
        isBuildingBeingDragged = Signal<GameplayMobileEvent::OnBuildingPlacementCameraLock>::Read(data);
    } else if (message == GameplayMobileEvent::OnBuildingDragPlacementChange) {
        PlaySound(AudioID::UI_Hover1);
    } else if (message == GameplayMobileEvent::StartBuildingPlacement) {
        // A block counts here only while FtueManager is active, so a flag left from earlier
        // doesn't keep the keys away.
        confirmCancelButtonsParent->SetActive(!(blockOptions && FtueManager::IsActive()));
        // It comes to where cards lay: a press may still be for the next one. Who has drawn his card onto the
        // board has left them.
        constexpr double Reach = 0.5;
        // The message's value tells whether the card was drawn onto the board. If not, a start at
        // second 10 lets the confirm key rest until 10.5, in real time, so the game's speed
        // doesn't change it.
        if (!Signal<GameplayMobileEvent::StartBuildingPlacement>::Read(data))
            confirmButton->restsUntil = Time::RealNow() + Reach;
    }
}

// The rest runs out with time and no message tells of its end, so the key's look is brought up to
// date every frame.
void BuildingPlacementHelper::OnUpdate() { confirmButton->Get<PlateFeedback>()->ShowRest(); }

void BuildingPlacementHelper::SlideControl(bool in) {
    constexpr float Aside = 250;
    // A slide still running would pull at the same position and alpha as the new one.
    sliding.Kill();
    RectTransform& control = *controlRoot;
    CanvasGroup& group = *controlCanvasGroup;
    // Coming in, the keys start at x = -250, unseen, and move to 0. Going out, they start from
    // wherever they stand, so an interrupted entrance doesn't jump, and leave towards 250.
    if (in) {
        control.SetAnchoredPosition({-Aside, control.AnchoredPosition().y});
        group.SetAlpha(0);
        control.GetObject().SetActive(true);
    }
    auto move = [&control](float x) { control.SetAnchoredPosition({x, control.AnchoredPosition().y}); };
    auto fade = [&group](float value) { group.SetAlpha(value); };
    Easing easing = in ? Easing::OutQuad : Easing::InQuad;
    sliding = Tween::Sequence()
                  .Append(Tween::Value(&control, control.AnchoredPosition().x, in ? 0 : Aside,
                                       controlDuration, move)
                              .Ease(easing))
                  .Join(Tween::Value(&group, group.Alpha(), in ? 1 : 0, controlDuration, fade).Ease(easing))
                  .OnComplete([&control, in] { control.GetObject().SetActive(in); })
                  .Play();
}

// -- its box -----------------------------------------------------------------------------------

void BuildingPlacementHelper::OnBeginPhase(BuildingEntity& building) {
    PlaySound(towerSelectSound);
    currentBuilding = &building;
    SlideControl(true);
    Show();
}

void BuildingPlacementHelper::OnEndPhase() {
    currentBuilding = nullptr;
    confirmCancelButtonsParent->SetActive(false);
    SlideControl(false);
    Hide();
}

void BuildingPlacementHelper::OnBuildingLeftClick(BuildingEntity& building) {
    // This must be compared before currentBuilding is overwritten, or the next building would
    // never be told from the same one.
    const bool isNext = currentBuilding && currentBuilding != &building;
    currentBuilding = &building;
    if (!isSelected) return;  // its panel isn't open yet, or never opens: the run is over
    // Show comes before UpdateElevation: the box then counts as visible, so a known height leaves
    // the pop-up running, and an unknown one still hides it at once.
    if (isNext) Show();
    UpdateElevation(building.rootTileBasement);
}

void BuildingPlacementHelper::OnViewOpened(int32_t view) {
    if (view != ViewId::BuildingView) return;
    isSelected = true;
    // A click that came before the panel opened has only stored the building; its height is filled
    // in here.
    if (currentBuilding) UpdateElevation(currentBuilding->rootTileBasement);
}

void BuildingPlacementHelper::OnViewClosed(int32_t view) {
    if (view != ViewId::BuildingView) return;
    currentBuilding = nullptr;
    isSelected = false;
    Hide();
}

std::optional<Vector3> BuildingPlacementHelper::Anchor() const {
    if (!currentBuilding) return {};
    return currentBuilding->HintAnchor().Position();
}

// Above the lowest ground, where a building stands on.
void BuildingPlacementHelper::UpdateElevation(const TileBasement* tile) {
    // The lowest ground has height 1 and reads "0"; a tile of height 3 reads "2". With no
    // building, no tile or a height of 0 the box is hidden and its text emptied.
    bool isKnown = currentBuilding && tile && tile->TileHeight() > 0;
    SetVisible(isKnown);
    elevationLabel->SetText(isKnown ? std::to_string(tile->TileHeight() - 1) : "");
}

// -- what is in its way ---------------------------------------------------------------------------

void BuildingRefusalHelper::OnEnable() {
    // The building itself reports when its validity changes, so the reason is worked out anew then
    // and not every frame.
    Zones().onBuildingPlacementPhaseBegin.Add(this, [this](BuildingEntity& building) {
        inHand = &building;
        building.OnUpdateVisualsState.Add(this, [this](bool, bool isValid) { Tell(isValid); });
    });
    Zones().onBuildingPlacementPhaseEnd.Add(this, [this](BuildingEntity&) { Hide(); });
}

void BuildingRefusalHelper::OnDisable() {
    ZoneManager* board = ZoneManager::Instance();
    if (!board) return;
    board->onBuildingPlacementPhaseBegin.RemoveAll(this);
    board->onBuildingPlacementPhaseEnd.RemoveAll(this);
}

void BuildingRefusalHelper::Tell(bool isValid) {
    const TileBasement* tile = inHand ? inHand->rootTileBasement.Get() : nullptr;
    // Only a building that its root tile holds as a preview is judged; otherwise an old reason
    // would stay on the board.
    if (!tile || tile->entityPreview != inHand) return Hide();
    // A valid place can still earn a warning, in its own color; it doesn't forbid anything.
    if (isValid) return WouldStandInVain(*inHand) ? Say("UI.OutOfReach", warningColor, *tile) : Hide();
    std::vector<PlaceRefusal> refusals = FindRefusals(*inHand);
    // The list may hold None entries, and the first real refusal wins. If it is empty or holds
    // nothing but None, the box goes.
    auto first = std::ranges::find_if(refusals, [](PlaceRefusal one) { return one != PlaceRefusal::None; });
    if (first == refusals.end()) return Hide();
    Say(fmt::format("UI.Refusal_{}", NameOf(*first)), refusalColor, *tile);
}

void BuildingRefusalHelper::Say(const std::string& text, const Color& color, const TileBasement& tile) {
    reason->SetKey(text);
    reason->SetColor(color);
    worldPosition = tile.Transform().Position();
    // Show starts again from nothing and with its delay, so a box already up only changes its text
    // and place.
    if (!IsVisible()) Show();
}

// -- zones ---------------------------------------------------------------------------------------

void ZonePlacementHelper::OnEnable() {
    Zones().onZonePlacementInvalidNoExit.Add(this, [this](ZoneBasement* cell) {
        // The old flag is needed to know whose text is up: a null cell may only take away the
        // message about the exit, not the one about paths that don't meet.
        bool wasWithoutExit = std::exchange(isWithoutExit, cell != nullptr);
        if (cell) {
            Tell("UI.ZoneWithoutExit", *cell);
        } else if (wasWithoutExit) {
            Hide();
        }
    });
    Zones().onZoneBasementHoverOutCallback.Add(this, [this](ZoneBasement&) {
        if (isWithoutExit) Hide();
    });
    MessageRelay::Register<GameplayMobileEvent>(this);
}

void ZonePlacementHelper::OnDisable() {
    MessageRelay::UnregisterFromAll(this);
    ZoneManager* board = ZoneManager::Instance();
    if (!board) return;
    board->onZonePlacementInvalidNoExit.RemoveAll(this);
    board->onZoneBasementHoverOutCallback.RemoveAll(this);
}

// In a lesson the teacher explains it.
void ZonePlacementHelper::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    // The missing exit goes first; while it holds, this message neither replaces nor hides it.
    if (message != GameplayMobileEvent::OnZoneCanBePlacedChange || isWithoutExit) return;
    auto* placing = PlaceTheNewZoneContext::Instance();
    const ZoneBasement* cell = placing ? placing->LastZoneBasement() : nullptr;
    auto [canBePlaced, tile] = Signal<GameplayMobileEvent::OnZoneCanBePlacedChange>::Read(data);
    if (!cell || canBePlaced) return Hide();
    if (!FtueManager::IsActive()) Tell("UI.ZoneDoesNotMeet", *cell);
}

// The land in hand, as it hovers; its corners may be covered.
std::vector<Vector3> ZonePlacementHelper::Subject() const {
    // Half the zone's width and the height it hovers at. Around (10, 0, 5) the points span x from
    // 8.2 to 11.8 and z from 3.2 to 6.8, on the ground and 2.6 above.
    constexpr float Half = 1.8f, Hovering = 2.6f;
    std::vector<Vector3> corners;
    for (const Vector2 side : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, -1), Vector2(1, 1)}) {
        const Vector3 corner = worldPosition + Half * Vector3(side.x, 0, side.y);
        corners.insert(corners.end(), {corner, corner + Up * Hovering});
    }
    return corners;
}

void ZonePlacementHelper::Tell(const std::string& text, const ZoneBasement& cell) {
    reason->SetKey(text);
    // Tiles of a zone are counted from its middle, so tile 0, 0 is the center of the cell.
    GlobalizedTilePos middle = NormalizedTilePos{0, 0, cell.zonePos}.ConvertToGlobalizedTilePos();
    worldPosition = Vector3(middle.X, 0, middle.Y);
    if (!IsVisible()) Show();
}

}  // namespace keepfront
