#include "game/board/ZoneBasementCollider.h"
#include "game/board/ZoneManager.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/lessons/BaseFtueContext.h"

namespace keepfront {

// -- a zone ----------------------------------------------------------------------------------------------

static ZoneBasement* CellWithTheZone() { return PlaceTheNewZoneContext::Instance()->LastZoneBasement(); }

bool BaseFtueContext::IsZoneInHand() {
    const auto* placing = PlaceTheNewZoneContext::Instance();
    return placing && placing->IsWaiting();
}

Routine BaseFtueContext::ShowTheZone() {
    if (!IsZoneInHand() || CellWithTheZone()) co_return;
    co_await RealSeconds(0.3f);  // the view widens first
    ZoneBasement* open = nullptr;
    ZoneManager::Instance()->GetEnableZoneBasement([&](ZoneBasement& cell) { open = open ? open : &cell; });
    if (open) {
        Vector3 place = open->collider->GetTransform().Position();
        CenterCamera(place);
        PointAt([place] { return place; }, 40);
    }
    while (IsZoneInHand() && !CellWithTheZone()) co_await FrameEnd{};
    StopPointing();
}

Routine BaseFtueContext::PlaceTheZone(std::array<std::string, 3> steps) {
    while (!IsZoneInHand()) co_await FrameEnd{};
    size_t step = 0;  // of those not reported yet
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
            pointed.clear();
            continue;
        }
        bool isDangerous, fits = CellWithTheZone()->isPreviewPlacementValid(isDangerous);
        if (fits) done(2);
        std::string next = fits ? "Ftue_Btn_Confirm" : "Ftue_Btn_Rotate";
        if (next != pointed) PointAt(pointed = next);
        co_await FrameEnd{};
    }
    done(3);
    StopPointing();
}

// -- the reward ----------------------------------------------------------------------------------------------

Routine BaseFtueContext::TakeACrate() {
    while (!isReinforcementShown) co_await FrameEnd{};
    Highlight("Ftue_Crate", true);
    while (!isReinforcementTaken) co_await FrameEnd{};
    Highlight("Ftue_Crate", false);
}

}  // namespace keepfront
