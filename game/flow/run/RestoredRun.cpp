/*
 * Rebuilds a saved run in two passes. Load lays the zones, then sets currencies, puts up the
 * buildings and gives back the doctrines, handing frames back to the game in between.
 * RestoreFigures belongs after Load, because it sets numbers on buildings that must already stand.
 * Both read the same save through Save() and check few of its values themselves.
 */
#include "game/flow/run/RestoredRun.h"

#include "game/board/ZoneFactory.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/RunData.h"
#include "game/data/zones/ZoneRootData.h"
#include "game/flow/RunParts.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/run/SavedBuildings.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"

namespace keepfront {

static void LoadSavedZones() {
    const ZoneFactory& factory = ZoneFactory::Instance();
    for (const ZoneSavedData& saved : Save().Zones) {
        // Told by address, so the loop has to go by reference: a copy would never be the front.
        // The list must begin with the zone of the headquarters.
        bool isFirst = &saved == &Save().Zones.front();
        Zone* zone = isFirst ? factory.InstantiateHeadQuarterZone(
                                   nullptr, ZoneRootData::Load().GetHqSectionPattern(HQId(saved.ZoneId)))
                             : factory.InstantiateZone(ZoneId(saved.ZoneId));
        zone->SetRotation(saved.RotationAngle);
        ZoneManager::Instance()
            ->GetZoneBasementByNormalizedPos(saved.Cell())
            .RegisterZone(*zone, false, false);
        zone->LoadTilePathFromPattern();
    }
}

static void LoadCurrencies() {
    for (auto& [type, amount] : Save().Currencies) Services::CurrenciesService().Set(type, amount);
}

static void LoadSavedSkills() {
    SkillService& skills = Services::SkillService();
    for (const std::string& name : Save().Skills) {
        auto skill = std::make_shared<Skill>(SkillData::ResourceLoad(name));
        skills.AddOwnedDoctrine(skill, true);
        // An expired doctrine is still owned, but its effects stay off.
        if (!std::ranges::count(Save().ExpiredSkills, name)) skill->ApplyEffects();
    }
    skills.OwnedExpertSkillDatas.clear();
    for (const std::string& name : Save().OwnedExpertSkills)
        skills.OwnedExpertSkillDatas.push_back(&SkillData::ResourceLoad(name));
    skills.ApplyOwnedExpertSkills();
    skills.CurrentHelpLevel = Save().CurrentHelpLevel;
}

Routine RestoredRun::Load() {
    RandomService::RestoreSavedSeeds(Save().RandomSeeds);
    Services::BlueprintsService().LoadSavedBluePrints(Save().Blueprints);
    // The zones come before the buildings, which look up the tile they stand on.
    LoadSavedZones();
    co_await NextFrame{};
    LoadCurrencies();
    co_await SavedBuildings::Load();
    LoadSavedSkills();
    Round().EnableHeroAndFactionDoctrines();
    // With 30 regular waves, index 30 is already endless; while a victory is still due, it takes
    // 31.
    Round().isEndlessMode =
        Round().roundIndex >= Round().RunData().regularWaveCount + (Save().IsVictoryDue ? 1 : 0);
    if (Round().isEndlessMode) Round().RunData().ApplyEndlessModeSkills();
}

void RestoredRun::RestoreFigures() {
    SavedBuildings::RestoreFigures();
    Services::WaveScoreService().OnRunContinued();
    Services::GameEffectsService().RestoreCountedEvents(Save().CountedEvents);
    RandomService::RestoreSavedSeeds(Save().RandomSeeds);  // laying the board again has drawn from them
    Round().ReloadHqTension();
    if (Round().hq->hp <= 0) Round().hq->Dead(nullptr, false);  // the save is of that moment
}

}  // namespace keepfront
