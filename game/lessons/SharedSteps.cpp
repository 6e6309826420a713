/*
 * Holds the steps that several lessons have in common: placing a zone, getting ready for a wave
 * and taking a crate from the reward. Each is a coroutine that looks at the state of the game once
 * per frame and moves its arrow or highlight to whatever the player needs next. A step therefore
 * also copes with a player who is ahead of it or goes back.
 */
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/lessons/BaseFtueContext.h"
#include "game/rewards/BlueprintsService.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"

namespace keepfront {

// -- a zone ----------------------------------------------------------------------------------------------

static ZoneBasement* CellWithTheZone() { return PlaceTheNewZoneContext::Instance()->LastZoneBasement(); }

// False also while there is no placing context at all. CellWithTheZone has no such check, so ask
// this first.
bool BaseFtueContext::IsZoneInHand() {
    const auto* placing = PlaceTheNewZoneContext::Instance();
    return placing && placing->IsWaiting();
}

Routine BaseFtueContext::ShowTheZone() {
    if (!IsZoneInHand() || CellWithTheZone()) co_return;
    co_await RealSeconds(0.3f);  // the view widens first
    ZoneBasement* open = nullptr;
    // Keeps the first cell offered; the later ones leave it as it is.
    ZoneManager::Instance()->GetEnableZoneBasement([&](ZoneBasement& cell) { open = open ? open : &cell; });
    if (open) {
        // The position is copied, so the pointing doesn't depend on the cell afterwards.
        Vector3 place = open->collider->GetTransform().Position();
        PointAt([place] { return place; }, 0.3f);
    }
    while (IsZoneInHand() && !CellWithTheZone()) co_await FrameEnd{};
    StopPointing();
}

// The three names are reported when the zone first lies on a cell, when it first fits there and
// when it is placed. An empty name is passed over.
Routine BaseFtueContext::PlaceTheZone(std::array<std::string, 3> steps) {
    while (!IsZoneInHand()) co_await FrameEnd{};
    size_t step = 0;  // of those not reported yet
    // Reports all steps below next that are still open, each once and in order. If the zone leaves
    // the hand right after done(1), done(3) still reports steps 1 and 2; a second done(1) does
    // nothing.
    auto done = [&](size_t next) {
        for (; step < next; step++) {
            if (!steps[step].empty()) Report(steps[step]);
        }
    };
    std::string pointed;
    while (IsZoneInHand()) {
        if (!CellWithTheZone()) {
            co_await ShowTheZone();
            done(1);
            // ShowTheZone has stopped the pointing, so the name is forgotten and the button gets
            // its arrow again.
            pointed.clear();
            continue;
        }
        bool isDangerous, fits = CellWithTheZone()->isPreviewPlacementValid(isDangerous);
        if (fits) done(2);
        std::string next = fits ? "Ftue_Btn_Confirm" : "Ftue_Btn_Rotate";
        // Points anew only when the button changes, not in every frame.
        if (next != pointed) PointAt(pointed = next);
        co_await FrameEnd{};
    }
    done(3);
    StopPointing();
    while (!Save().ZonePlaced) co_await FrameEnd{};  // until then the view is led to all of the land
}

// -- the wave ----------------------------------------

// Whatever must stand on the road is left to those who know how.
static bool IsPlayable(const PointOfInterest* point) {
    if (!point->IsWorking()) return false;
    // The point is matched to its blueprint by the name of its object; without a match it isn't
    // playable.
    for (auto& [blueprint, card] : Services::BlueprintsService().Blueprints()) {
        if (blueprint->name == point->GetObject().name)
            return BlueprintHand::Instance()->IsSelectable(*card) &&
                   !blueprint->GetBuildingData().collideWithFoes;
    }
    return false;
}

// Leads the player until the wave runs: to the first playable card, or to the send key once no
// card can be played. While a card is selected, the hand is hidden or the view is closed, there is
// no arrow.
Routine BaseFtueContext::GetReady() {
    Ref<PointOfInterest> pointed;
    while (!Services::GameRoundService().isWaveInProgress) {
        PointOfInterest* next = nullptr;
        const BlueprintHand& hand = *BlueprintHand::Instance();
        if (Views::IsOpen(ViewId::SendWaveView) && hand.IsShown() && !hand.SelectedBlueprint()) {
            auto cards = Services::PointOfInterestService().Find(CardPoint);
            auto card = std::ranges::find_if(cards, IsPlayable);
            auto keys =
                Services::PointOfInterestService().Find(SendWavePoint);  // none while something covers it
            next = card != cards.end() ? *card : keys.empty() ? nullptr : keys.front();
        }
        // The arrow moves only when the target changes. With no target, the old one goes out and
        // none replaces it.
        if (next != pointed) {
            StopPointing();
            if (next) next->ActivateArrow();
            pointed = next;
        }
        co_await FrameEnd{};
    }
    StopPointing();
}

// -- the reward ----------------------------------------

Routine BaseFtueContext::ExplainTheCrates(std::string bubbleName) {
    // Nothing to explain once the crate is taken. Otherwise the highlight stays on after the
    // bubble, and TakeACrate puts it out.
    if (isReinforcementTaken) co_return;
    Darken(true);
    Highlight(CratePoint, true);
    co_await ShowBubble(std::move(bubbleName));
    Darken(false);
}

Routine BaseFtueContext::TakeACrate() {
    while (!isReinforcementShown) co_await FrameEnd{};
    // Lit here too, since a lesson may come here without ExplainTheCrates.
    Highlight(CratePoint, true);
    while (!isReinforcementTaken) co_await FrameEnd{};
    Highlight(CratePoint, false);
}

}  // namespace keepfront
