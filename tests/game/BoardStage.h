/*
 * Gives board tests a stage on which the saves, all services and the cached zone paths are already
 * loaded. A test then places zones, calls FindPaths once they lie as wanted, and creates the shot
 * pools if anything is to fire. Loading and path finding are routines spread over frames, so each
 * goes through Wait, which runs frames until the routine is done.
 */
#pragma once

#include "engine/core/Files.h"
#include "framework/pool/PoolManager.h"
#include "game/Services.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/SectionPatternPathsManager.h"
#include "game/boot/SaveComponents.h"
#include "game/data/zones/ZoneRootData.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/meta/ProgressDataService.h"
#include "tests/Stage.h"

namespace keepfront {

// A program with its saves and services.
class BoardStage : public Stage {
public:
    BoardStage() { Load(); }

    // The default is read at the moment of the call, before Restart runs, so a plain Reopen() goes
    // on with the content folder in use until then.
    void Reopen(std::filesystem::path content = Folders::Content()) {
        Restart();
        Folders::SetContent(std::move(content));
        Load();
    }

    // Places a zone without asking, turned until its roads lead to these sides: "NS".
    Zone& Place(const std::string& id, int32_t x, int32_t y, const std::string& roads) {
        // Ids that begin with HQ are headquarters, which the factory builds from a section
        // pattern. Any other id is looked up as a normal zone.
        const ZoneFactory& factory = ZoneFactory::Instance();
        bool isFirst = id.starts_with("HQ");
        Zone* zone = isFirst ? factory.InstantiateHeadQuarterZone(
                                   nullptr, ZoneRootData::Load().GetHqSectionPattern(HQId(id)))
                             : factory.InstantiateZone(ZoneId(id));
        // All four sides have to agree, so a zone with a road too many fits no better than one
        // with a road too few.
        auto leadsRight = [&] {
            return zone->IsPathToNorth() == Has(roads, 'N') && zone->IsPathToSouth() == Has(roads, 'S') &&
                   zone->IsPathToEast() == Has(roads, 'E') && zone->IsPathToWest() == Has(roads, 'W');
        };
        // Four turns lead back to the start, so after them every position has been tried. If none
        // fits, the test is marked as failed but goes on with the zone as it lies.
        for (int turn = 0; turn < 4 && !leadsRight(); turn++) zone->RotateToRight();
        EXPECT_TRUE(leadsRight()) << id << " has no roads to " << roads;
        ZoneManager::Instance()->GetZoneBasementByNormalizedPos({x, y}).RegisterZone(*zone, true, false);
        zone->LoadTilePathFromPattern();
        return *zone;
    }

    // Each step works on the result of the one before: paths are created, the invalid ones
    // removed, and only the rest is sorted. Call it after the last Place.
    void FindPaths() {
        ZoneManager::Instance()->ApplyMargin();
        PathsManager& paths = *PathsManager::Instance();
        Wait(paths.CreateAllPaths());
        Wait(paths.RemoveInvalidPaths());
        paths.SortPaths();
    }

    // So that every weapon can fire.
    static void CreatePoolsOfShots() {
        // One pool for each id of both enums. Neither the constructor nor Reopen makes them, so a
        // test in which weapons fire has to call this itself.
        for (auto& pool : EnumItems<BulletPoolDataId>())
            PoolManager::CreatePool<BulletEntity>(0, "shots/Slug", pool.value, nullptr);
        for (auto& pool : EnumItems<AreaOfEffectPoolDataId>())
            PoolManager::CreatePool<AreaOfEffect>(0, "shots/Area", pool.value, nullptr);
    }

    // There is no time limit: a routine that never ends keeps the test here forever.
    void Wait(Routine routine) {
        RoutineHandle running = Routines::Start(std::move(routine));
        while (running.IsRunning()) Frames(1);
    }

private:
    static bool Has(const std::string& roads, char side) { return roads.find(side) != std::string::npos; }

    void Load() {
        // Saves come before the services. Each service is finished before the next is created, so
        // the sequence of InOrder is kept, and the path cache is filled last.
        SaveSystem::Initialize(CreateSaveComponents());
        for (auto create : Services::InOrder()) Wait(create());
        Wait(SectionPatternPathsManager::Instance()->TryCreatePatternsCaching());
    }
};

}  // namespace keepfront
