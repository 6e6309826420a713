/*
 * Fixes the run, its difficulty, the hero and the random seeds, each when its event arrives. The
 * routine itself only waits until the excluded shapes are asked for.
 */
#include "game/lessons/FtueStartContext.h"

#include "game/Services.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/RandomService.h"

namespace keepfront {

// Deals a straight path that leaves the headquarters to the south, with high ground beside it.
constexpr int32_t BoardOfLessons = 5;

Routine FtueStartContext::ExecuteCode() {
    while (!excludesShapeHappen) co_await FrameEnd{};
}

void FtueStartContext::GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) {
    // The question doubles as the signal that lets ExecuteCode end.
    excludesShapeHappen = true;
    excludeShapes = {ZoneShape::NoPath, ZoneShape::T, ZoneShape::X, ZoneShape::L};
}

void FtueStartContext::HandleFtueEvent(FtueEvent event, const std::vector<Boxed>&) {
    if (event != FtueEvent::UpdateRandomSeed) return;
    RandomService::SetEncodedSeed("AW17V4");
    // Comes after the encoded seed, so that the zones start from this state whatever that seed
    // sets.
    RandomService::SetSeedByType(RandomType::Zone, BoardOfLessons);
}

Routine FtueStartContext::HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) {
    // Other events go to the plain handler, so UpdateRandomSeed works by either way in.
    if (event != FtueEvent::InitGameTask) co_return HandleFtueEvent(event, data);
    GlobalSettingsData::Instance().SetRunData(0);
    GlobalSettingsData::Instance().SetRunDifficulty(0);
    Services::GameRoundService().SetCurrentHeroType(HeroData::ResourceLoad("FtueH01"));
}

}  // namespace keepfront
