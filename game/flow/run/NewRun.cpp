/*
 * Builds what a new run starts with: currencies, the headquarters, a first zone at each of its
 * open gates, doctrines and challenges. SetUpRun calls InitializeCurrencies first, then Create,
 * and OfferHelp once the foes' ways are known. Create goes from the centre outwards, since the
 * first zones depend on the headquarters' roads, and it writes the choices into the save as it
 * goes.
 */
#include "game/flow/run/NewRun.h"

#include "game/board/ZoneFactory.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/RunReports.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityFactory.h"
#include "game/flow/RunParts.h"
#include "game/flow/WaveScoreService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/RandomService.h"

namespace keepfront {

// Multipliers start at 1, as a 0 would wipe out whatever they are applied to; the rest start at 0.
// Energy is left as it is. Continued runs pass through here too, before their save is restored.
void NewRun::InitializeCurrencies() {
    for (auto& type : EnumItems<CurrencyType>()) {
        bool isFactor =
            type.value == CurrencyType::SupplyMultiplier || type.value == CurrencyType::ReconMultiplier;
        if (type.value != CurrencyType::Energy)
            Services::CurrenciesService().Set(type.value, isFactor ? 1 : 0);
    }
}

// Counts quarter turns; the callers multiply by 90 degrees, so 2 becomes 180.
static int32_t DrawTurns() { return RandomService::Range(RandomType::Zone, 0, 3); }

static Routine CreateHQ() {
    const FactionData& faction = *FactionData::ResourceLoad(Round().currentFactionType);
    // Depends on the path type, which Create therefore sets before it calls this.
    SectionPattern* pattern = faction.GetHQSectionPattern(Round().currentHQPathType);
    Zone* zone = ZoneFactory::Instance().InstantiateHeadQuarterZone(nullptr, pattern);
    zone->SetRotation(90.0f * static_cast<float>(DrawTurns()));
    Zones().SetHQZone(*zone);

    // Filled by the callback, perhaps frames later. It lives in the coroutine's frame, and the
    // wait below keeps it there until the building has arrived.
    Ref<BuildingEntity> hq;
    EntityFactory::Instance().InstantiateHQ(faction.hqType, &ZonePreviewScreen::Instance()->GetTransform(),
                                            [&hq](BuildingEntity& made) { hq = &made; });
    while (!hq) co_await NextFrame{};
    // The building gets its ID before it is placed, added and reported.
    hq->SetSaveDataID(EntityManager::Instance()->GetNewSavedEntityId());
    hq->PlaceIt(*Zones().GetTileBasementByGlobalizedTilePos({0, 0}), true, false);
    EntityManager::Instance()->AddEntity(*hq);
    Round().SetHQ(*hq);
    RunReports::Instance().onBuildingPlaced(*hq);
    co_await NextFrame{};
}

// At a gate through which a road of the headquarters leaves.
static void CreateAndPlaceZone(const GlobalizedTilePos& exitPoint, const GlobalizedTilePos& connectionPoint) {
    // A side of the headquarters without a road gets no first zone.
    if (!Zones().IsPathHere(exitPoint)) return;
    // NoPath has to stay out. The loop below turns the zone until a road meets the gate, and a
    // zone without roads would never end it.
    OrderedSet<ZoneShape> excluded{ZoneShape::NoPath};
    if (RunningGame::Get().completedGames() == 0) {  // a new player's roads part at once
        for (ZoneShape shape : {ZoneShape::L, ZoneShape::X, ZoneShape::StraigthLine}) excluded.Add(shape);
    }
    Zones().changeExcludedShapes(excluded);
    Zone* zone = Zones().InstantiateNewZone(excluded);
    NormalizedTilePos connection = connectionPoint.ConvertToNormalizedTilePos();
    // Starts from a random turn, so a zone that fits in more than one direction doesn't always lie
    // the same way.
    zone->SetRotation(90.0f * static_cast<float>(DrawTurns()));
    while (!zone->IsPathHere(connection.X, connection.Y)) zone->RotateToRight();
    Zones().GetZoneBasementByNormalizedPos(*connection.ZonePos).RegisterZone(*zone, true, false);
    // The path is loaded after the last turn, when the zone is in its place.
    zone->LoadTilePathFromPattern();
}

static Routine CreateFirstZonePerExitPoint() {
    // Basements and paths have to be ready first, for each gate is then asked whether a road leads
    // through it.
    Zones().EnableAllAvailableZoneBasement(true, nullptr);
    co_await PathsManager::Instance()->CreateAllPaths();
    // The first point is the last tile of the headquarters' zone, the second its neighbour
    // outside: the zone reaches from -2 to 2 around {0, 0}, so 3 already belongs to the next one.
    // The other three sides follow the same pattern.
    CreateAndPlaceZone({0, -2}, {0, -3});
    CreateAndPlaceZone({0, 2}, {0, 3});
    CreateAndPlaceZone({-2, 0}, {-3, 0});
    CreateAndPlaceZone({2, 0}, {3, 0});
}

static void EnableChallenges() {
    SkillService& skills = Services::SkillService();
    // After a retry the save still holds the challenges carried over. Without this they would
    // stand in the list twice.
    Save().OwnedExpertSkills.clear();
    for (const SkillData* skill : skills.OwnedExpertSkillDatas)
        Save().OwnedExpertSkills.push_back(skill->name);
    Save().CurrentHelpLevel = skills.CurrentHelpLevel;
    skills.ApplyOwnedExpertSkills();
}

// Gives one help skill for each level: level 2 brings two, level 0 none. Continued runs don't come
// here, or they would get their help again.
void NewRun::OfferHelp() {
    SkillService& skills = Services::SkillService();
    for (int32_t i = 0; i < skills.CurrentHelpLevel; i++) skills.AddHelpSkillReward();
}

Routine NewRun::Create() {
    Services::UnlockablesService().ResetByExpeditionConditionsProgress();
    // Clears what might be left of a pending zone, so that the first round places one of its own.
    Save().ZoneToPlace.ZoneId.clear();
    Save().ZonePlaced = false;
    Save().CurrentNeutralOdds = GlobalSettingsData::Instance().generalSettings.neutralStartingOdds;
    Services::BlueprintsService().InitializeStartingBlueprints();
    Round().currentHQPathType = Round().RunData().zonePathType;
    co_await CreateHQ();
    co_await CreateFirstZonePerExitPoint();
    // Doctrines and challenges come once the board stands, and before the score begins.
    Round().EnableHeroAndFactionDoctrines();
    EnableChallenges();
    Services::WaveScoreService().OnStartNewGame();
    RunReports::Instance().onRunSetUp(GlobalSettingsData::Instance().IsFTUE());
}

}  // namespace keepfront
