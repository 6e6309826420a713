/*
 * Teaches the player to swap the zone in hand for another, then goes on to the shared steps of
 * starting the wave and taking a crate. The routine polls two flags: HandleFtueEvent sets
 * rerollPressed when the reroll event comes, and GetZoneExcludeShapes reads rerollStarted to
 * choose what may be dealt. A save that already holds the new zone, or has it placed, enters the
 * lesson further on.
 */
#include "game/lessons/FtueRerollTutorialContext.h"

#include "game/entities/PlayerEntity.h"
#include "game/flow/RunParts.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/RandomService.h"

namespace keepfront {

static constexpr const char *RerollPoint = "Ftue_Btn_Reroll", *ConfirmZonePoint = "Ftue_Btn_Confirm",
                            *RotatePoint = "Ftue_Btn_Rotate", *ReconnaissancePoint = "Ftue_Reconnaissance";

constexpr int32_t RerollBundleState = 5992, RerolledZoneState = 1001;

// The one that the reroll deals. Ids that begin so are those of straight zones.
static bool IsRerolled() { return Save().ZoneToPlace.ZoneId.find("ZoneL") != std::string::npos; }

// First a crossing, then a straight path.
void FtueRerollTutorialContext::GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) {
    // The flag is read at each call: while it is false StraigthLine is excluded and X can come,
    // afterwards X is excluded and StraigthLine can come.
    excludeShapes = {ZoneShape::NoPath, ZoneShape::T, ZoneShape::L,
                     rerollStarted ? ZoneShape::X : ZoneShape::StraigthLine};
}

Routine FtueRerollTutorialContext::ExecuteCode() {
    Report("FTUE_Wave04_Start");
    if (!IsRerolled()) FtueManager::CurrencyVisualState(false, false);
    RandomService::SetSeedByType(RandomType::Bundle, RerollBundleState);
    if (!Save().ZonePlaced) co_await RerollTutorial();
    co_await GetReady();
    co_await TakeACrate();
}

void FtueRerollTutorialContext::FtueStop() {
    Report("FTUE_Wave04_End");
    BaseFtueContext::FtueStop();
}

void FtueRerollTutorialContext::HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) {
    BaseFtueContext::HandleFtueEvent(event, data);
    if (event != FtueEvent::OnZoneReroll) return;
    RandomService::SetSeedByType(RandomType::Zone, RerolledZoneState);
    Report("FTUE_Wave04_Step02_RerollZone");
    rerollPressed = true;
}

// What he lacks to pay for the other zone.
static void GiveWhatIsMissing() {
    const CurrencyData price = PlayerEntity::GetInstance().ZoneRerollCost();
    // Raises the balance to the price and never lowers it: with a price of 50, a balance of 30
    // becomes 50 and one of 80 stays 80.
    CurrenciesService& currencies = Services::CurrenciesService();
    currencies.Set(price.type, std::max(currencies.Get(CurrencySpace::Live, price.type), price.quantity));
}

Routine FtueRerollTutorialContext::RerollTutorial() {
    Hide(RerollPoint);
    while (!IsZoneInHand()) co_await FrameEnd{};
    FreezeCamera(true);
    // If the new zone is in hand already, both flags start true, so the dialogue is skipped and
    // the shapes are those of the second deal.
    rerollPressed = rerollStarted = IsRerolled();
    if (!rerollPressed) {
        GiveWhatIsMissing();
        Hide(ConfirmZonePoint);
        Hide(RotatePoint);
        FtueManager::BlockConfirmation(true);
        co_await ShowTheZone();
        co_await RealSeconds(0.5f);
        co_await ShowBubble("FtueWave3RerollBubble1", [this] {
            FtueManager::CurrencyVisualState(true, false);
            Highlight(ReconnaissancePoint, true);
        });
        Report("FTUE_Wave04_Step01_RerollDialogue");
        Show(RerollPoint);
        // No wait lies between showing the key and this line, so a press finds the second set of
        // shapes in force.
        rerollStarted = true;
        PointAt(RerollPoint);
        while (!rerollPressed) co_await FrameEnd{};
        Highlight(ReconnaissancePoint, false);
        StopPointing();
        CloseBubble();
        Hide(RerollPoint);
        Show(ConfirmZonePoint);
        Show(RotatePoint);
        FtueManager::BlockConfirmation(false);
    }
    Routine placing = PlaceTheZone({});
    co_await std::move(placing);
    FreezeCamera(false);
    // Stands outside the branch because the key was hidden on both ways through.
    Show(RerollPoint);
}

}  // namespace keepfront
