/*
 * Leads through placing a new zone, buying an upgrade for the headquarters and taking a crate.
 * ExecuteCode runs these parts in order, while HandleFtueEventTask and HandleMessage set the flags
 * it waits for. Both the routine and the round's opening task look at ZonePlaced, so a save with
 * the zone on the board skips the talk and the placing together.
 */
#include "game/lessons/FtueWave2Context.h"

#include "game/entities/buildings/HQEntity.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/rules/RandomService.h"

namespace keepfront {

// BuildingsPoint is the odd one here: it is given to Apply and Revert as a skill, while the others
// are ids of points of interest.
static constexpr const char *ClosePanelPoint = "Ftue_Building_Close", *UpgradePoint = "Ftue_Btn_Upgrade",
                            *ConfirmUpgradePoint = "Ftue_Btn_Upgrade_Confirm",
                            *BuildingsPoint = "FtueBlockAllBuilding";

// A bend that fits after a turn, and crates worth taking.
constexpr int32_t ZoneState = 5, SecondBundleState = 60;

static HQEntity* HQ() { return EntityManager::Instance()->GetHQEntity(); }
static bool IsPanelOpen() { return Views::IsOpen(ViewId::BuildingView); }

void FtueWave2Context::GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) {
    excludeShapes = {ZoneShape::NoPath, ZoneShape::T, ZoneShape::X, ZoneShape::StraigthLine};
}

Routine FtueWave2Context::ExecuteCode() {
    Report("FTUE_Wave02_Start");
    FtueManager::SetHQCenterOnFtue(true);
    FtueManager::CurrencyVisualState(false, false);
    // A zone that the save already holds is kept, so the seed matters only when none has been
    // dealt.
    if (Save().ZoneToPlace.ZoneId.empty()) RandomService::SetSeedByType(RandomType::Zone, ZoneState);
    RandomService::SetSeedByType(RandomType::Bundle, SecondBundleState);
    Apply(BuildingsPoint);
    Apply("FtueForceThreat");
    Apply("FtueReinforcementForWave2");
    Block("Ftue_WaveIndicator");
    Block(SendWavePoint);
    if (!Save().ZonePlaced) co_await ZoneTutorial();
    Apply("FtueUpgradeTutorial");
    co_await UpgradeTutorial();
    Revert("FtueForceThreat");
    co_await TakeADoctrine();
}

void FtueWave2Context::FtueStop() {
    Report("FTUE_Wave02_End");
    BaseFtueContext::FtueStop();
}

Routine FtueWave2Context::HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) {
    // Must agree with the test in ExecuteCode: ZoneTutorial waits for isExplained, which only the
    // lines below set.
    if (event != FtueEvent::RoundBeginTask || Save().ZonePlaced)
        co_return co_await BaseFtueContext::HandleFtueEventTask(event, data);
    co_await RealSeconds(0.5f);
    co_await ShowBubble("FtueWave2ZoneTutorial");
    Report("FTUE_Wave02_Step01_ZoneDialogue");
    isExplained = true;
    co_await FrameEnd{};
}

void FtueWave2Context::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    BaseFtueContext::HandleMessage(message, data);
    if (message != GameplayMobileEvent::OnBuildingUpdated) return;
    auto building = Signal<GameplayMobileEvent::OnBuildingUpdated>::Read(data);
    // Updates of other buildings pass by; only one of the headquarters counts as the purchase.
    if (!dynamic_cast<HQEntity*>(building)) return;
    // Ends the loops in UpgradeTutorial and BuyAnUpgrade, whichever of their waits is running.
    isUpgradeBought = true;
    Revert("FtueUpgradeTutorial");  // the gift is one
}

Routine FtueWave2Context::ZoneTutorial() {
    while (!isExplained) co_await FrameEnd{};
    Hide("Ftue_Btn_Reroll");
    FreezeCamera(true);
    Routine placing = PlaceTheZone({"FTUE_Wave02_Step02_ZoneSelection", "FTUE_Wave02_Step03_ZoneRotate",
                                    "FTUE_Wave02_Step04_ZoneConfirm"});
    co_await std::move(placing);
}

// The first crates that hold some.
Routine FtueWave2Context::TakeADoctrine() {
    while (!IsReinforcementShown()) co_await FrameEnd{};
    co_await RealSeconds(0.5f);
    co_await ExplainTheCrates("FtueWave4AdditionalReinforcementBubble");
    co_await TakeACrate();
}

// -- the upgrade -----------------------------------------------------------------------------------------

Routine FtueWave2Context::UpgradeTutorial() {
    FreezeCamera(true);
    ShowHand(false);  // with a card in hand he couldn't press the headquarters
    co_await RealSeconds(0.5f);
    if (HQ()) CenterCamera(HQ()->GetTransform().Position());
    co_await RealSeconds(0.5f);
    Apply("FtueOnlyHQInteractable");
    // If the panel closes with nothing bought, the player is led back to the headquarters and the
    // panel is explained again.
    while (!isUpgradeBought) {
        co_await SelectTheHeadquarters();
        co_await BuyAnUpgrade();
    }
    // Both steps are reported together, since the purchase is the only thing the lesson hears of.
    Report("FTUE_Wave02_Step07_UpgradeA1Selection");
    Report("FTUE_Wave02_Step08_UpgradeConfirm");
    // BuyAnUpgrade hid this key, and the next wait needs the panel to be closed.
    Show(ClosePanelPoint);
    Highlight(ClosePanelPoint, true);
    PointAt(ClosePanelPoint);
    while (IsPanelOpen()) co_await FrameEnd{};
    Highlight(ClosePanelPoint, false);
    ShowHand(true);

    Revert(BuildingsPoint);
    Apply(BuildingsPoint);
    FreezeCamera(false);
    FtueManager::SetHQCenterOnFtue(false);  // whoever looks around finds the way back
    co_await RealSeconds(0.3f);             // his cards are there again
    CenterCamera({}, true);
    co_await ShowBubble("FtueWave2ViewBubble");
    // Blocked since the start of the lesson; GetReady waits for the wave to begin, so the key has
    // to be free before it.
    Allow(SendWavePoint);
    co_await GetReady();
    // Building is allowed again only when GetReady returns, with the wave under way.
    Revert(BuildingsPoint);
}

Routine FtueWave2Context::SelectTheHeadquarters() {
    // With the panel open already there is nothing to point at, so one frame later the loop moves
    // on to the purchase.
    if (IsPanelOpen() || !HQ()) co_return co_await FrameEnd{};
    PointAtHeadquarters();
    co_await ShowBubble("FtueWave2UpgradeBubble1");
    Report("FTUE_Wave02_Step05_UpgradeDialogue01");
    while (!IsPanelOpen()) co_await FrameEnd{};
    StopPointing();
    CloseBubble();
}

// The panel stays until something is bought.
Routine FtueWave2Context::BuyAnUpgrade() {
    Hide(ClosePanelPoint);
    Block("Ftue_Btn_ActiveMods");
    co_await RealSeconds(0.5f);
    // The purchase may have come during the half second before, and then the advice is left out.
    if (!isUpgradeBought) co_await ShowBubble("FtueWave2UpgradeBubble2");
    Report("FTUE_Wave02_Step06_UpgradeDialogue02");
    Highlight(UpgradePoint, true);
    // The confirm key may not be there yet; the arrow is set now and appears when the key does.
    PointAt(ConfirmUpgradePoint);  // once one is chosen
    while (!isUpgradeBought && IsPanelOpen()) co_await FrameEnd{};
    Highlight(UpgradePoint, false);
    StopPointing();
    CloseBubble();
}

}  // namespace keepfront
