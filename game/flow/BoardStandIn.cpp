/*
 * Runs a game of placing zones round after round. Play starts a new run or rebuilds the saved one,
 * then loops over rounds and waits in PlaceZone for the player. Meanwhile OnUpdate and the click
 * callback move, turn and place the zone in hand. The two sides meet in isPlayersTurn: PlaceZone
 * sets it once the hand is ready, and Place clears it after the zone is registered. Each change to
 * the board ends in FindPaths.
 */
#include "game/flow/BoardStandIn.h"

#include "engine/input/Input.h"
#include "engine/models/ModelObject.h"
#include "engine/scene/World.h"
#include "game/Services.h"
#include "game/board/PathsManager.h"
#include "game/board/SectionPatternPathsManager.h"
#include "game/board/ZoneBasementCollider.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/data/RunningGame.h"
#include "game/data/ZoneRootData.h"
#include "game/flow/MouseCollisionManager.h"
#include "game/meta/ProgressDataService.h"

namespace keepfront {

COMPONENT(BoardStandIn)

static ProgressDataService& Saves() { return Services::ProgressDataService(); }
static ZoneManager& Board() { return *ZoneManager::Instance(); }

void BoardStandIn::OnStart() {
    RunningGame::Get().roundIndex = [this] { return roundIndex; };
    Board().onZoneBasementLeftClickCallback.Add(this, [this](ZoneBasement& cell) {
        // Only a click on the cell that shows the preview places the zone.
        if (&cell == shownOn) Place();
    });
    Start(Play());
}

Routine BoardStandIn::Play() {
    co_await SectionPatternPathsManager::Instance()->TryCreatePatternsCaching();
    ProgressSaveData& run = Saves().ProgressSaveData();
    if (run.Zones.empty()) {
        co_await BeginRun();
    } else {
        co_await ContinueRun();
    }
    ShowHeadquarters();
    while (true) {
        Board().RoundBegin();
        // PlaceZone saves with ZonePlaced set. A run continued from that save finishes its round
        // here instead of handing out a second zone.
        if (!run.ZonePlaced) co_await PlaceZone();
        run.ZonePlaced = false;
        // Counts up first, so the save holds the number of the round to come, with ZonePlaced
        // already cleared for it.
        Saves().Save(++roundIndex);
        Saves().SaveCompanion();
        co_await NextFrame{};
    }
}

Routine BoardStandIn::BeginRun() {
    ProgressSaveData& run = Saves().ProgressSaveData();
    run.HeroType = "F1H01";
    // A seed that is already there is used, so the run draws from the streams of that seed.
    // Otherwise a new one is made and stored for ContinueRun.
    if (run.EncodedSeed.empty()) {
        run.EncodedSeed = RandomService::GenerateSeeds();
    } else {
        RandomService::SetEncodedSeed(run.EncodedSeed);
    }
    SectionPattern* pattern = ZoneRootData::Load().GetHqSectionPattern(HQId("HQ01_NESW"));
    Zone* first = ZoneFactory::Instance().InstantiateHeadQuarterZone(nullptr, pattern);
    first->SetRotation(90.0f * static_cast<float>(RandomService::Range(RandomType::Zone, 0, 3)));
    Board().SetHQZone(*first);
    Board().EnableAllAvailableZoneBasement(true, nullptr);
    co_await PathsManager::Instance()->CreateAllPaths();
    for (PathDirection exit :
         {PathDirection::north, PathDirection::south, PathDirection::west, PathDirection::east}) {
        CreateFirstZone(exit);
    }
    Board().ApplyMargin();
    co_await FindPaths();
}

void BoardStandIn::CreateFirstZone(PathDirection exit) {
    // The turning loop below ends only when a path meets the headquarters, so a shape without one
    // must not be drawn.
    OrderedSet<ZoneShape> excluded{ZoneShape::NoPath};
    Zone* zone = Board().InstantiateNewZone(excluded);
    NormalizedZonePos pos = NormalizedZonePos().Next(exit);
    // After a random quarter turn the loop turns on until the side towards the headquarters has a
    // path. For the cell at X 1, Y 0 it tests the zone's tile at -2, 0.
    zone->SetRotation(90.0f * static_cast<float>(RandomService::Range(RandomType::Zone, 0, 3)));
    while (!zone->IsPathHere(-2 * pos.X, -2 * pos.Y)) zone->RotateToRight();
    Board().GetZoneBasementByNormalizedPos(pos).RegisterZone(*zone, true, false);
    zone->LoadTilePathFromPattern();
}

// The streams go on as they were saved: the board draws from them while it is built again.
Routine BoardStandIn::ContinueRun() {
    Saves().SecurityCheck();
    ProgressSaveData& run = Saves().ProgressSaveData();
    roundIndex = run.RoundIndex;
    Board().LoadData();
    const ZoneFactory& factory = ZoneFactory::Instance();
    for (const ZoneSavedData& saved : run.Zones) {
        // The first saved zone is the headquarters. The test compares addresses, so the loop
        // variable has to stay a reference.
        bool isFirst = &saved == &run.Zones.front();
        Zone* zone = isFirst ? factory.InstantiateHeadQuarterZone(
                                   nullptr, ZoneRootData::Load().GetHqSectionPattern(HQId(saved.ZoneId)))
                             : factory.InstantiateZone(ZoneId(saved.ZoneId));
        zone->SetRotation(saved.RotationAngle);
        Board().GetZoneBasementByNormalizedPos(saved.Cell()).RegisterZone(*zone, false, false);
        zone->LoadTilePathFromPattern();
    }
    Board().ApplyMargin();
    co_await FindPaths();
    RandomService::SetEncodedSeed(run.EncodedSeed);
    RandomService::RestoreSavedSeeds(run.RandomSeeds);
}

// Only its model: the building itself is not there yet.
void BoardStandIn::ShowHeadquarters() {
    Biome& biome = ZoneFactory::Instance().CurrentBiome();
    SceneObject& building = PlaceModel(
        "HQ01", {.palette = "line", .stands = true, .material = biome.Descriptor<Material>("PropsMaterial")});
    building.transform.SetPosition({0, GroundPlan::Surface(0), 0});
}

Routine BoardStandIn::PlaceZone() {
    hand = Board().InstantiateNewPlaceZoneContextData(false);
    Board().onZonePlacementPhaseBegin();
    // The first argument is true when the zone in hand has at least one path.
    Board().EnableAllAvailableZoneBasement(hand.ZoneToPlace->GetNbPath() > 0, hand.ZoneToPlace);
    hand.ZoneToPlace->SetRotation(Saves().ProgressSaveData().ZoneToPlace.RotationAngle);
    // Set only now that the hand is filled, because OnUpdate and Place use it as soon as this is
    // true.
    isPlayersTurn = true;
    while (isPlayersTurn) co_await NextFrame{};

    hand.ZoneToPlace->LoadTilePathFromPattern();
    Board().ApplyMargin();
    Board().IsNeutralBuildingToPlace();
    // Place clears the turn only with a cell in shownOn, so it is set here. It must not be reset
    // before its position is read.
    NormalizedZonePos pos = shownOn->zonePos;
    for (PathDirection side :
         {PathDirection::north, PathDirection::south, PathDirection::west, PathDirection::east}) {
        // Only the neighbours of the new zone can have become enclosed by it.
        FillTheVoid(pos.Next(side));
    }
    Board().DisableAllZoneBasement();
    Board().onZonePlacementPhaseEnd();
    shownOn = nullptr;
    co_await FindPaths();

    ProgressSaveData& run = Saves().ProgressSaveData();
    // Marks the round's placement as done in the save, before Play moves on to the next round.
    run.ZonePlaced = true;
    run.ZoneToPlace.ZoneId.clear();
    Saves().Save();
    Saves().SaveCompanion();
}

// A hole that no road reaches gets a flat zone.
void BoardStandIn::FillTheVoid(const NormalizedZonePos& pos) {
    const Zone* north = Board().GetZoneByNormalizedPos(pos.Next(PathDirection::north));
    const Zone* south = Board().GetZoneByNormalizedPos(pos.Next(PathDirection::south));
    const Zone* east = Board().GetZoneByNormalizedPos(pos.Next(PathDirection::east));
    const Zone* west = Board().GetZoneByNormalizedPos(pos.Next(PathDirection::west));
    // Goes on only for an empty cell with a zone on all four sides.
    if (Board().GetZoneByNormalizedPos(pos) || !north || !south || !east || !west) return;
    // A single path leading in keeps the cell open for a zone with a road.
    if (north->IsPathToSouth() || south->IsPathToNorth() || east->IsPathToWest() || west->IsPathToEast())
        return;
    OrderedSet<ZoneShape> excluded{ZoneShape::L, ZoneShape::T, ZoneShape::X, ZoneShape::StraigthLine};
    Zone* filler = Board().InstantiateNewZone(excluded);
    ZoneBasement& cell = Board().GetZoneBasementByNormalizedPos(pos);
    // The preview has to be in the cell before its placement can be checked. If the check fails,
    // both preview and zone are removed and the cell stays empty.
    cell.AddZonePreview(*filler);
    bool isDangerous;
    if (cell.isPreviewPlacementValid(isDangerous)) {
        cell.RegisterZone(*filler, true, true);
        filler->LoadTilePathFromPattern();
    } else {
        cell.RemoveZonePreview();
        Destroy(&filler->GetObject());
    }
}

Routine BoardStandIn::FindPaths() {
    PathsManager& paths = *PathsManager::Instance();
    co_await paths.CreateAllPaths();
    co_await paths.RemoveInvalidPaths();
    // If the paths do not hold, the companion data is cleaned and they are built once more. The
    // second result is not validated again.
    if (!paths.ValidatePaths()) {
        Saves().CleanCompanion();
        co_await paths.CreateAllPaths();
        co_await paths.RemoveInvalidPaths();
    }
    paths.SortPaths();
    paths.UpdateDistinctPathCountFromHQ();
}

void BoardStandIn::OnUpdate() {
    if (!isPlayersTurn) return;
    const ClickableCollider* pointed = Get<MouseCollisionManager>()->CurrentHover();
    const auto* cell = pointed ? pointed->GetObject().GetInParents<ZoneBasementCollider>() : nullptr;
    // With the pointer off the board nothing changes, so the preview stays on the last cell and
    // can still be turned.
    if (cell) Show(*cell->zoneBasement);
    if (Input::Pressed(Key::R) || Input::MousePressed(1)) Turn();
}

void BoardStandIn::Show(ZoneBasement& cell) {
    // OnUpdate calls this each frame while the pointer is over a cell, so an unchanged cell must
    // cost nothing.
    if (&cell == shownOn) return;
    if (shownOn) {
        shownOn->collider->OnHoverOut();
        // The same zone object serves as preview everywhere, so it leaves the old cell before it
        // is added to the new one.
        shownOn->RemoveZonePreview();
    }
    cell.AddZonePreview(*hand.ZoneToPlace);
    cell.collider->OnHoverIn();
    shownOn = &cell;
}

void BoardStandIn::Turn() {
    if (isPlayersTurn) hand.ZoneToPlace->RotateToRight();
}

void BoardStandIn::Place() {
    bool isDangerous;
    // Validity is asked at the click, since the zone may have been turned after it was shown. The
    // call also fills isDangerous, which is read only after it has succeeded.
    if (!isPlayersTurn || !shownOn || !shownOn->isPreviewPlacementValid(isDangerous)) return;
    shownOn->RegisterZone(*hand.ZoneToPlace, true, true);
    Destroy(&hand.ZonePreview->GetObject());
    if (isDangerous) Saves().CleanCompanion();
    // Comes last, so PlaceZone resumes with the zone registered and shownOn still pointing at its
    // cell.
    isPlayersTurn = false;
}

}  // namespace keepfront
