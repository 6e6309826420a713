/*
 * Runs the first wave as one long routine: welcome, entry tile, card, first tower, sending the
 * wave, crates. Events and messages arrive outside that routine and set isWelcomed,
 * isBuildingPlaced and isWaveEnded, which it polls once a frame. OnRoundBegin must therefore have
 * run before ExecuteCode gets past its first wait. The ghost tower is made while placing and
 * removed either after the building stands or when the lesson stops.
 */
#include "game/lessons/FtueWave1Context.h"

#include "engine/scene/NeededTemplate.h"
#include "engine/scene/World.h"
#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/rules/RandomService.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/lessons/PointOfInterest.h"

namespace keepfront {

static constexpr const char *CostTagPoint = "Ftue_BP_CostTag", *SupplyPoint = "Ftue_Hud_Supply",
                            *ResourcesPoint = "Ftue_Hud_Resources", *ConfirmPoint = "FTUE_ConfirmBtn";

// Three crates, each with two towers of a simple kind.
constexpr int32_t FirstBundleState = 3900;

// Beside the path, and what is looked at meanwhile.
static const GlobalizedTilePos ghostPlace(-1, 5), viewPlace(1, 5);

static TileBasement* TileAt(const GlobalizedTilePos& pos) {
    return ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(pos);
}

FtueWave1Context::FtueWave1Context(std::function<void()> onComplete)
    : BaseFtueContext(std::move(onComplete)) {
    // Done on construction, so it holds before the routine takes its first step.
    FtueManager::SetHQCenterOnFtue(true);
}

void FtueWave1Context::GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) {
    excludeShapes = {ZoneShape::NoPath, ZoneShape::T, ZoneShape::X, ZoneShape::L};
}

Routine FtueWave1Context::ExecuteCode() {
    Report("FTUE_Wave01_Start");
    // The hand and the resources stay out of sight until BlueprintTutorial comes to speak of them.
    ShowHand(false);
    Hide(ResourcesPoint);
    Hide("Ftue_Btn_Doctrines");
    Block("Ftue_WaveIndicator");
    FreezeCamera(true);
    RandomService::SetSeedByType(RandomType::Bundle, FirstBundleState);
    while (!isWelcomed) co_await FrameEnd{};
    Apply("FtueReinforcementTutorial");
    Apply("FtueBlockAllBuilding");
    Block(SendWavePoint);

    const auto& paths = PathsManager::Instance()->Paths;
    // TileExplanation takes the last tile of the last path, and an empty list has no last element.
    // Either check ends the routine here, before any of the tutorials.
    if (paths.empty()) co_return LogError(*this, "We have a problem with Paths. Let's investigate it.");
    if (paths.back()->Tiles.empty()) co_return LogError(*this, "No tiles found!");
    co_await TileExplanation();
    co_await BlueprintTutorial();
    co_await ReinforcementTutorial();
}

void FtueWave1Context::FtueStop() {
    Report("FTUE_Wave01_End");
    // The base class can't reach this member, so a lesson stopped in the middle of placing has to
    // remove the ghost itself.
    if (ghostBuilding) Destroy(ghostBuilding);
    BaseFtueContext::FtueStop();
}

// -- what it hears -------------------------------------------------------------------------------------

Routine FtueWave1Context::HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) {
    // Only the beginning of the round is handled here; other tasks keep the shared handling.
    if (event == FtueEvent::RoundBeginTask) {
        co_await OnRoundBegin();
    } else {
        co_await BaseFtueContext::HandleFtueEventTask(event, data);
    }
}

void FtueWave1Context::HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) {
    BaseFtueContext::HandleFtueEvent(event, data);
    if (event == FtueEvent::OnBuildingPlace) isBuildingPlaced = true;
    if (event == FtueEvent::OnReinforcementConfirmed) Report("FTUE_Wave01_Step11_ReinforcementConfirm");
}

void FtueWave1Context::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    // Takes away the arrow on the send key. BlueprintTutorial sets that arrow and then waits for
    // the end of the wave, which would be too late to remove it.
    if (message == GameplayEvent::WaveBegin) StopPointing();
    if (message == GameplayEvent::WaveEnd) isWaveEnded = true;
}

// -- its course ----------------------------------------------------------------------------------------

Routine FtueWave1Context::OnRoundBegin() {
    co_await RealSeconds(1);
    PointAtHeadquarters();
    co_await ShowBubble("FtueWave1WelcomeBubble");
    StopPointing();
    Report("FTUE_Wave01_Step01_IntroductionDialogue01");
    isWelcomed = true;
    // Gives the waiting ExecuteCode a frame to see the flag before this task is reported as done.
    co_await FrameEnd{};
}

Routine FtueWave1Context::TileExplanation() {
    const TileBasement* entry = TileAt(PathsManager::Instance()->Paths.back()->Tiles.back().Pos);
    // The position is copied into the function, so the arrow doesn't depend on the tile later on.
    // Without a tile the bubble still comes, just without an arrow.
    if (entry) PointAt([place = entry->Transform().Position()] { return place; }, 0.3f);
    co_await ShowBubble("FtueWave1TileExplanationBubble");
    Report("FTUE_Wave01_Step02_IntroductionDialogue02");
    StopPointing();
}

Routine FtueWave1Context::BlueprintTutorial() {
    Show(ResourcesPoint);
    FtueManager::CurrencyVisualState(false, false);
    // The card is explained first and can't be taken yet; it is allowed again below, once the view
    // has been moved.
    Block(CardPoint);
    co_await RealSeconds(0.5f);
    Darken(true);
    Highlight(SupplyPoint, true);
    co_await ShowBubble("FtueWave1BlueprintTutorialBubble1");
    Report("FTUE_Wave01_Step03_BlueprintDialogue01");
    ShowHand(true);
    Highlight(CardPoint, true);
    Highlight(CostTagPoint, true);
    co_await ShowBubble("FtueWave1BlueprintTutorialBubble1_2");
    Highlight(SupplyPoint, false);
    Highlight(CostTagPoint, false);
    Highlight(CardPoint, false);

    if (TileBasement* view = TileAt(viewPlace)) CenterCamera(view->Transform().Position());
    Allow(CardPoint);
    // If the player picks the card and puts it back, PlaceTheBuilding returns with
    // isBuildingPlaced still false, and both steps run once more.
    while (!isBuildingPlaced) {  // a card that is put back can be taken again
        co_await PickTheCard();
        co_await PlaceTheBuilding();
    }
    if (ghostBuilding) Destroy(ghostBuilding);
    co_await RealSeconds(0.5f);
    co_await ShowBubble("FtueWave1SendWaveBubble");
    Report("FTUE_Wave01_Step07_WaveDialogue");
    Allow(SendWavePoint);
    PointAt(SendWavePoint);
    if (const HQEntity* hq = EntityManager::Instance()->GetHQEntity())
        CenterCamera(hq->GetTransform().Position(), true);
    while (!isWaveEnded) co_await FrameEnd{};
    // Reported when the wave has ended, not when the key is pressed, because the loop above waits
    // for isWaveEnded.
    Report("FTUE_Wave01_Step08_SendWave");
}

Routine FtueWave1Context::PickTheCard() {
    Darken(true);
    Highlight(CardPoint, true);
    PointAt(CardPoint);
    if (PointOfInterest* card = Point(CardPoint)) card->Get<UniversalTooltipTrigger>()->SetActive(false);
    co_await ShowBubble("FtueWave1BlueprintTutorialBubble1_3");
    Report("FTUE_Wave01_Step05_BlueprintIntroduction");
    while (!BlueprintHand::Instance()->SelectedBlueprint()) co_await FrameEnd{};
    Report("FTUE_Wave01_Step05_BlueprintSelection");
    Highlight(CardPoint, false);
    StopPointing();
    // A bubble that can't be dismissed lets the routine go on while it is still open, so it has to
    // be closed here.
    CloseBubble();
}

// The building can only be left where its ghost stands.
Routine FtueWave1Context::PlaceTheBuilding() {
    TileBasement* place = TileAt(ghostPlace);
    if (!place) co_return LogError(*this, "There is no tile for the first tower.");
    // Made once and kept: a second try after putting the card back uses the same ghost.
    if (!ghostBuilding)
        ghostBuilding = NeededTemplate::Get<"lessons/GhostTower">().Instantiate(&place->Transform());
    // Blocked before the bubble, so that nothing can be confirmed during that wait. From then on
    // the loop opens and closes it.
    FtueManager::BlockConfirmation(true);
    Darken(false);  // he needs all of the board
    ShowDraggingArea(true);
    co_await ShowBubble("FtueWave1BlueprintTutorialBubble2");
    Report("FTUE_Wave01_Step04_BlueprintDialogue02");

    // Empty at first, so it differs from true and from false alike. Even if the first look gives
    // false, the arrow and the ghost are set up; after that they are touched only on a change, say
    // from false to true.
    std::optional<bool> wasRight;
    // Ends in two ways: the building has been placed, or the card is no longer selected.
    while (!isBuildingPlaced && BlueprintHand::Instance()->SelectedBlueprint()) {
        bool isRight = place->entityPreview;
        if (wasRight != isRight) {
            // Confirming is possible only while the preview lies on the ghost's tile; the ghost
            // gives way to it meanwhile.
            FtueManager::BlockConfirmation(!isRight);
            ghostBuilding->SetActive(!isRight);
            if (isRight) {
                PointAt(ConfirmPoint);
            } else {
                PointAt([place] { return place->Transform().Position(); }, 1.2f);
            }
        }
        wasRight = isRight;
        // A building that is dragged to the edge of the screen takes the view along.
        bool isLost = !isRight && !IsInDraggingArea(place->Transform().Position());
        // The view isn't pulled back during a drag, as that would move the board under the
        // player's finger.
        if (isLost && !Services::GamePlayContextService().IsBuildingBeingDragged()) {
            CenterCamera(TileAt(viewPlace)->Transform().Position());
            co_await RealSeconds(0.3f);
        }
        co_await FrameEnd{};
    }
    if (isBuildingPlaced) Report("FTUE_Wave01_Step06_BlueprintConfirm");
    // Undone on both ways out, so a card that was put back leaves no lock, area or arrow behind.
    FtueManager::BlockConfirmation(false);
    ShowDraggingArea(false);
    StopPointing();
    CloseBubble();
}

Routine FtueWave1Context::ReinforcementTutorial() {
    while (!IsReinforcementShown()) co_await FrameEnd{};
    Hide("Ftue_Btn_Peak");
    co_await RealSeconds(0.5f);
    // This and the next two calls do nothing once a crate is taken, so a quick player isn't held
    // up by the rest of the talk.
    co_await ExplainTheCrates("FtueWave1ReinforcementTutorialBubble");
    Report("FTUE_Wave01_Step09_ReinforcementDialogue01");
    co_await ExplainTheCrates("FtueWave1MarksBubble");
    co_await ExplainTheCrates("FtueWave1ReinforcementTutorialBubble2");
    Report("FTUE_Wave01_Step10_ReinforcementDialogue02");
    co_await TakeACrate();
}

}  // namespace keepfront
