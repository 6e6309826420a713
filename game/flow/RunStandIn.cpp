/*
 * Runs the whole game loop in one coroutine, Play, which begins or continues a run, plays rounds
 * until the HQ is dead, then clears everything and starts over. The player's side lives in
 * OnUpdate and the two click callbacks. Both sides meet only in shared state: the routines raise
 * isPlacingZone and isPreparing and wait frame by frame until a click or a key clears them.
 * shownCell and shownTile remember where the zone or tower in hand is previewed. Whether there is
 * a run to continue, and how far its current round has come, is read from the save.
 */
#include "game/flow/RunStandIn.h"

#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "game/board/FogOfWar.h"
#include "game/board/MouseCollisionManager.h"
#include "game/board/PathsManager.h"
#include "game/board/SectionPatternPathsManager.h"
#include "game/board/TileBasementCollider.h"
#include "game/board/ZoneBasementCollider.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/board/ZonePreviewScreen.h"
#include "game/data/BlueprintData.h"
#include "game/data/FactionData.h"
#include "game/data/GlobalSettingsData.h"
#include "game/data/HeroData.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/RunningGame.h"
#include "game/data/ZoneRootData.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/NeutralTowerEntity.h"
#include "game/entities/PlayerEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/SavedBuildings.h"
#include "game/flow/SavedRun.h"
#include "game/flow/WaveScoreService.h"
#include "game/meta/ProgressDataService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/Services.h"

namespace keepfront {

COMPONENT(RunStandIn)

static GameRoundService& Round() { return Services::GameRoundService(); }
static ProgressDataService& Saves() { return Services::ProgressDataService(); }
static ProgressSaveData& Save() { return Saves().ProgressSaveData(); }
static EntityManager& Entities() { return *EntityManager::Instance(); }
static ZoneManager& Board() { return *ZoneManager::Instance(); }
static Transform& Hand() { return ZonePreviewScreen::Instance()->GetTransform(); }

// The first zones draw random numbers side by side in this order, so another order could build
// another board from the same seed.
constexpr PathDirection sides[] = {PathDirection::north, PathDirection::south, PathDirection::west,
                                   PathDirection::east};

void RunStandIn::OnStart() {
    // Clicks arrive from every cell, but only the one that carries the preview counts, because
    // PlaceZone checks and fills shownCell, not the clicked cell. The tiles below follow the same
    // rule for Build.
    Board().onZoneBasementLeftClickCallback.Add(this, [this](ZoneBasement& cell) {
        if (&cell == shownCell) Place();
    });
    Board().onTileBasementLeftClickCallback.Add(this, [this](TileBasement& tile) {
        if (&tile == shownTile) Place();
    });
    Start(Play());
}

// An empty HeroType in the save means that there is no run to go on with; BeginRun writes it. A
// run that comes back with a dead HQ plays no round and goes straight to EndRun.
Routine RunStandIn::Play() {
    co_await SectionPatternPathsManager::Instance()->TryCreatePatternsCaching();
    while (true) {
        if (Save().HeroType.empty()) {
            co_await BeginRun();
        } else {
            co_await ContinueRun();
        }
        while (!Round().IsHQDead()) co_await PlayRound();
        EndRun();
        co_await NextFrame{};
    }
}

// -- the run ---------------------------------------------------------------------------

Routine RunStandIn::BeginRun() {
    // Read before Clean and written back after it, so that the new run keeps the seed that the
    // save already holds.
    std::string gameId = Save().EncodedSeed;
    Saves().Clean();
    Save().EncodedSeed = gameId;
    Save().DifficultyLevel = difficultyLevel;
    Save().HeroType = heroType;
    // SetUp takes difficulty and hero from the save, so both must be written there first.
    SetUp(false);
    Board().Reset();
    // CreateHQ picks the pattern of the HQ zone by this type.
    Round().currentHQPathType = Round().RunData().zonePathType;
    CreateHQ();

    Board().EnableAllAvailableZoneBasement(true, nullptr);
    co_await PathsManager::Instance()->CreateAllPaths();
    for (PathDirection exit : sides) CreateFirstZone(exit);
    Round().EnableHeroAndFactionDoctrines();
    Services::WaveScoreService().OnStartNewGame();
    Round().RunData().ApplyRegularModeSkills();
    Board().ApplyMargin();
    MessageRelay::Dispatch(GameplayEvent::GameBegin, {false});
    // The paths made above knew only the HQ zone. Now that its neighbours lie, they are made
    // again.
    co_await FindPaths();
}

// Shared by new and continued runs. It reads its input from the save, never from the component's
// own fields, so a continued run keeps its own hero and difficulty.
void RunStandIn::SetUp(bool isContinued) {
    GlobalSettingsData& settings = GlobalSettingsData::Instance();
    settings.SetRunData(Save().DifficultyLevel);
    settings.SetRunDifficulty(Save().DifficultyLevel);
    Round().SetCurrentHeroType(HeroData::ResourceLoad(Save().HeroType));
    ZoneFactory::Instance().Init();
    for (auto& type : EnumItems<CurrencyType>()) {
        // Multipliers start at 1, which changes nothing, and plain currencies at 0. ContinueRun
        // overwrites these with the saved amounts afterwards.
        bool isFactor =
            type.value == CurrencyType::SupplyMultiplier || type.value == CurrencyType::ReconMultiplier;
        Services::CurrenciesService().Set(type.value, isFactor ? 1 : 0);
    }
    Round().StartNewGame(isContinued ? Save().RoundIndex : 0);
    PlayerEntity::GetInstance().Initialization();
}

void RunStandIn::CreateHQ() {
    const FactionData& faction = *FactionData::ResourceLoad(Round().currentFactionType);
    SectionPattern* pattern = faction.GetHQSectionPattern(Round().currentHQPathType);
    Zone* zone = ZoneFactory::Instance().InstantiateHeadQuarterZone(nullptr, pattern);
    // Both ends of the range count, so the zone is turned by 0, 90, 180 or 270 degrees.
    zone->SetRotation(90.0f * static_cast<float>(RandomService::Range(RandomType::Zone, 0, 3)));
    // The zone has to lie on the board before the HQ is made, since Erect looks up the tile at (0,
    // 0).
    Board().SetHQZone(*zone);

    EntityFactory::Instance().InstantiateHQ(faction.hqType, &Hand(), [this](BuildingEntity& hq) {
        Erect(hq, {0, 0}, false);
        Round().SetHQ(hq);
    });
}

// Puts a zone beside the HQ where a road leaves it on this side, and turns it until one of its own
// roads meets that one.
void RunStandIn::CreateFirstZone(PathDirection exit) {
    NormalizedZonePos pos = NormalizedZonePos().Next(exit);
    // A neighbour at (1, 0) asks for a road at tile (2, 0), the HQ zone's edge. Its own tile
    // facing the HQ is then (-2, 0), counted from its centre.
    if (!Board().IsPathHere(GlobalizedTilePos(2 * pos.X, 2 * pos.Y))) return;
    // A zone without roads would keep the loop below turning forever.
    OrderedSet<ZoneShape> excluded{ZoneShape::NoPath};
    Zone* zone = Board().InstantiateNewZone(excluded);
    // The random start decides which road ends up facing the HQ when the zone has several.
    zone->SetRotation(90.0f * static_cast<float>(RandomService::Range(RandomType::Zone, 0, 3)));
    while (!zone->IsPathHere(-2 * pos.X, -2 * pos.Y)) zone->RotateToRight();
    Board().GetZoneBasementByNormalizedPos(pos).RegisterZone(*zone, true, false);
    zone->LoadTilePathFromPattern();
}

// The streams go on as they were saved: the board draws from them while it is built again.
Routine RunStandIn::ContinueRun() {
    // Comes before anything else reads the save.
    SavedRun::Mend(Save());
    Saves().SecurityCheck();
    // Stays set across all the waits of the rebuild, until the paths are found.
    Saves().IsLoading = true;
    SetUp(true);
    Board().LoadData();
    RestoreZones();
    // Must follow SetUp, which resets every currency. Those listed before SupplyMultiplier are
    // whole numbers, so a saved 12.7 comes back as 13; from SupplyMultiplier on, fractions are
    // kept.
    for (auto& [type, amount] : Save().Currencies)
        Services::CurrenciesService().Set(
            type, type < CurrencyType::SupplyMultiplier ? std::nearbyint(amount) : amount);
    co_await SavedBuildings::Load();
    Round().EnableHeroAndFactionDoctrines();
    // Endless mode is derived, not loaded. With 20 regular waves, index 19 is still a regular
    // round and 20 is endless.
    Round().isEndlessMode = Round().roundIndex >= Round().RunData().regularWaveCount;
    Round().RunData().ApplyRegularModeSkills();
    // The endless skills come on top of the regular ones, as they do when a running game passes
    // into endless mode in PlayRound.
    if (Round().isEndlessMode) Round().RunData().ApplyEndlessModeSkills();
    Board().ApplyMargin();
    MessageRelay::Dispatch(GameplayEvent::GameBegin, {true});
    co_await FindPaths();
    Saves().IsLoading = false;
    SavedBuildings::RestoreFigures();
    // Takes back the draws that the rebuild has made. Done earlier, the next random numbers would
    // differ from those that the saved run had before it.
    RandomService::RestoreSavedSeeds(Save().RandomSeeds);
    Round().ReloadHqTension();
}

// The order of the saved zones carries meaning: the first is the HQ zone, and its id is read as an
// HQId, while the others are read as ZoneId.
void RunStandIn::RestoreZones() {
    const ZoneFactory& factory = ZoneFactory::Instance();
    for (const ZoneSavedData& saved : Save().Zones) {
        // Compares addresses, so the loop variable has to stay a reference. A copy would never
        // match the front.
        bool isFirst = &saved == &Save().Zones.front();
        Zone* zone = isFirst ? factory.InstantiateHeadQuarterZone(
                                   nullptr, ZoneRootData::Load().GetHqSectionPattern(HQId(saved.ZoneId)))
                             : factory.InstantiateZone(ZoneId(saved.ZoneId));
        zone->SetRotation(saved.RotationAngle);
        Board().GetZoneBasementByNormalizedPos(saved.Cell()).RegisterZone(*zone, false, false);
        zone->LoadTilePathFromPattern();
    }
}

// Tears the run down so that Play can begin the next one in the same world.
void RunStandIn::EndRun() {
    // Goes first, because it takes the preview off its tile while the board still has that tile.
    Take(nullptr);
    Round().Reset();
    Round().isEndlessMode = false;
    Services::EnemySwarmService().CleanUp();
    Services::GameEffectsService().Clear();
    Entities().Clear();
    Board().Clear();
    if (auto* fog = World::Find<FogOfWar>()) fog->ResetFogOfWar();
    PlayerEntity::RemoveInstance();
    Saves().Clean();
    // Writes the emptied save out, so that a restart does not continue the run that has just
    // ended.
    Saves().Save();
}

// -- its rounds --------------------------------------------------------------------------

Routine RunStandIn::PlayRound() {
    // False turns the run endless, and it goes on with the same round.
    if (!Round().StartNewRound()) {
        Round().isEndlessMode = true;
        Round().RunData().ApplyEndlessModeSkills();
    }
    Services::CurrenciesService().StartNewWave();
    Services::WaveScoreService().OnWaveRoundStart();
    Services::EnemySwarmService().EvaluateThreatLevels(Round().roundIndex);
    Board().DisableAllZoneBasement();
    // This flag and ZonePlaced are set and saved as soon as the round's zone step is done. A run
    // loaded after that neither announces the round again nor hands out a second zone.
    if (!Save().IsRoundBeginSent) MessageRelay::Dispatch(GameplayEvent::RoundBegin);
    Board().RoundBegin();
    MessageRelay::Dispatch(GameplayEvent::ThreatUpdate);

    MessageRelay::Dispatch(GameplayEvent::ZonePlacement);
    if (!Save().ZonePlaced && (Round().IsZonePlaceRound() || Round().IsNestZonePlaceRound()))
        co_await PlaceNewZone();

    MessageRelay::Dispatch(GameplayEvent::PreparationPhaseBegin);
    Board().EnableAllAvailableTileBasement(0);
    // SendWave clears only isPreparing, which lets the wave begin. isBuilding stays set until
    // FightWave returns.
    isPreparing = isBuilding = true;
    while (isPreparing) co_await NextFrame{};
    co_await FightWave();
    isBuilding = false;
    // A lost round is not saved. Play sees the dead HQ and goes on to EndRun.
    if (!Round().IsHQDead()) co_await CloseRound();
}

// Puts the round's zone in the player's hand, waits until PlaceZone has registered it, then
// updates what depends on the new ground. When there is no zone to place, the step still counts as
// done and is saved.
Routine RunStandIn::PlaceNewZone() {
    bool isNest = Round().IsNestZonePlaceRound();
    hand = isNest ? Board().InstantiateNewPlaceNestZoneContextData(false)
                  : Board().InstantiateNewPlaceZoneContextData(false);
    if (hand.ZoneToPlace) {
        Board().onZonePlacementPhaseBegin();
        Board().EnableAllAvailableZoneBasement(hand.ZoneToPlace->GetNbPath() > 0, hand.ZoneToPlace);
        // The saved angle is applied before the first preview is shown.
        hand.ZoneToPlace->SetRotation(Save().ZoneToPlace.RotationAngle);
        ShowSomewhere();
        // From here OnUpdate moves the preview with the mouse, and a click on shownCell leads to
        // PlaceZone, which ends the wait.
        isPlacingZone = true;
        while (isPlacingZone) co_await NextFrame{};

        // After the wait, shownCell is the cell where the zone now lies. The steps below need it,
        // so it is cleared only after them.
        hand.ZoneToPlace->LoadTilePathFromPattern();
        Board().ApplyMargin();
        if (Board().IsNeutralBuildingToPlace()) DiscoverBuilding();
        // The new zone may have closed the ring around an empty cell, and only its four neighbours
        // can be affected.
        for (PathDirection side : sides) FillTheVoid(shownCell->zonePos.Next(side));
        Board().DisableAllZoneBasement();
        Board().onZonePlacementPhaseEnd();
        // ShowSomewhere picks a cell only while this is empty, so a leftover would keep the next
        // zone from being shown.
        shownCell = nullptr;
        co_await FindPaths();
        MessageRelay::Dispatch(GameplayEvent::OnZonePlace);
    }
    // The entry is used up even if no zone came into hand; otherwise the same nest would wait at
    // the front of the queue.
    if (isNest) Round().nextNestZoneTypes.erase(Round().nextNestZoneTypes.begin());
    Save().ZonePlaced = Save().IsRoundBeginSent = true;
    Save().ZoneToPlace.ZoneId.clear();
    Saves().Save();
    Saves().SaveCompanion();
}

// There is no picture of the zone in hand yet, so that the player sees it where it could lie.
void RunStandIn::ShowSomewhere() {
    // Show sets shownCell, so the first cell with an enabled collider wins and the rest are passed
    // over.
    Board().GetEnableZoneBasement([this](ZoneBasement& cell) {
        if (!shownCell && cell.collider->collider->IsEnabled()) Show(cell);
    });
}

// Somebody left it here, beside a free place for a tower.
void RunStandIn::DiscoverBuilding() {
    // A position without a tile counts as not high, so the edge of the board needs no check of its
    // own.
    auto isHigh = [](const GlobalizedTilePos& pos) {
        const TileBasement* tile = Board().GetTileBasementByGlobalizedTilePos(pos);
        return tile && tile->IsFree() && tile->TileHeight() > 0;
    };
    std::vector<GlobalizedTilePos> places;
    shownCell->GetAllTileBasement([&](TileBasement& tile) {
        const GlobalizedTilePos& pos = tile.globalizedTilePos;
        // The neighbour is found by its global position, so it may belong to the zone next door.
        if (isHigh(pos) && std::ranges::any_of(sides, [&](auto side) { return isHigh(pos.Next(side)); }))
            places.push_back(pos);
    });
    // Leaves before anything is drawn, so the zone stream stays where it was. It also keeps draw
    // from being asked for one out of none.
    if (places.empty()) return;
    // The range includes its upper end, hence the minus one: draw(4) gives 0 to 3.
    auto draw = [](size_t count) {
        return RandomService::Range(RandomType::Zone, 0, static_cast<int32_t>(count) - 1);
    };
    GlobalizedTilePos place = places[draw(places.size())];
    std::string kind(NeutralsType::Keys[draw(NeutralsType::Keys.size())]);

    // The callback refers to locals of this method, so it has to run before the call returns.
    EntityFactory::Instance().InstantiateNeutralTower(kind, &Hand(), [&](BuildingEntity& building) {
        // The number of turns is drawn once, as the loop starts, and not again for each turn.
        for (int turns = draw(4); turns > 0; turns--) building.RotateToRight(true);
        Erect(building, place, true);
        // Looks at the neighbours, so the building must already stand in its place.
        dynamic_cast<NeutralTowerEntity&>(building).CheckIfAnyAdjacentBuilding();
        MessageRelay::Dispatch(GameplayEvent::OnDiscoveringNeutral, {&building});
    });
}

// The common last step for the HQ, neutral towers and bought towers: the building gets its save
// id, then its tile, and is then handed to the entity manager. The place must have a tile, since
// the pointer is used unchecked.
void RunStandIn::Erect(BuildingEntity& building, const GlobalizedTilePos& place, bool playAnimation) {
    building.SetSaveDataID(Entities().GetNewSavedEntityId());
    building.PlaceIt(*Board().GetTileBasementByGlobalizedTilePos(place), true, playAnimation);
    Entities().AddEntity(building);
}

// A hole that no road reaches gets a flat zone.
void RunStandIn::FillTheVoid(const NormalizedZonePos& pos) {
    // Each neighbour is asked about the edge that faces the hole, so the northern one about its
    // south. A missing neighbour means that the cell is still open and may yet get a zone from the
    // player.
    const Zone* north = Board().GetZoneByNormalizedPos(pos.Next(PathDirection::north));
    const Zone* south = Board().GetZoneByNormalizedPos(pos.Next(PathDirection::south));
    const Zone* east = Board().GetZoneByNormalizedPos(pos.Next(PathDirection::east));
    const Zone* west = Board().GetZoneByNormalizedPos(pos.Next(PathDirection::west));
    if (Board().GetZoneByNormalizedPos(pos) || !north || !south || !east || !west) return;
    if (north->IsPathToSouth() || south->IsPathToNorth() || east->IsPathToWest() || west->IsPathToEast())
        return;
    // Every shape listed here is ruled out because the filler must not bring a road into a cell
    // that no road reaches.
    OrderedSet<ZoneShape> excluded{ZoneShape::L, ZoneShape::T, ZoneShape::X, ZoneShape::StraigthLine};
    Zone* filler = Board().InstantiateNewZone(excluded);
    ZoneBasement& cell = Board().GetZoneBasementByNormalizedPos(pos);
    // The check below judges the zone previewed on the cell, so the preview has to be there first.
    cell.AddZonePreview(*filler);
    bool isDangerous;
    if (cell.isPreviewPlacementValid(isDangerous)) {
        cell.RegisterZone(*filler, true, true);
        filler->LoadTilePathFromPattern();
    } else {
        // The cell lets go of the preview before the zone itself is destroyed.
        cell.RemoveZonePreview();
        Destroy(&filler->GetObject());
    }
}

// Makes all paths anew and drops the invalid ones. If the rest does not pass the check, the
// companion data is cleaned and the paths are made once more; that second result is used without
// another check.
Routine RunStandIn::FindPaths() {
    PathsManager& paths = *PathsManager::Instance();
    co_await paths.CreateAllPaths();
    co_await paths.RemoveInvalidPaths();
    if (!paths.ValidatePaths()) {
        Saves().CleanCompanion();
        co_await paths.CreateAllPaths();
        co_await paths.RemoveInvalidPaths();
    }
    paths.SortPaths();
    paths.UpdateDistinctPathCountFromHQ();
}

Routine RunStandIn::FightWave() {
    // Rounds with an index below this number end without a fight: 3 skips rounds 0, 1 and 2, and 0
    // skips none.
    if (Round().roundIndex < GlobalSettingsData::Instance().generalSettings.nbOfWaveToSkip) {
        Round().CheatEndOfWave();
    } else {
        co_await Round().StartNewWave();
        co_await Seconds(1);
        Entities().StopTheEntityUpdater();
        Round().EndWave();
    }
    // Both branches end here, so a skipped wave is cleaned up like one that was fought.
    Entities().StopAllSpawnRoutines();
    Entities().PurgeRoundEntities();
    // Opens the next round's announcement and zone step again. CloseRound writes this to the save.
    Save().IsRoundBeginSent = Save().ZonePlaced = false;
}

Routine RunStandIn::CloseRound() {
    Entities().BlockCurrentBuildingsCancelOption();
    MessageRelay::Dispatch(GameplayEvent::RoundEnd);
    // The save keeps weapons as they are. By then, what was built last has brought its effects, and what came
    // for the wave alone has taken its own along.
    for (int frames = 0; frames < 2; frames++) co_await NextFrame{};
    Saves().Save(Round().roundIndex);
    Saves().SaveCompanion();
    // The total is built from the wave's score, so the score has to be calculated before it is
    // saved.
    Services::WaveScoreService().RequestScoreCalculation();
    Services::WaveScoreService().SaveTotalScore();
}

// -- the player's hands ------------------------------------------------------------------

void RunStandIn::OnUpdate() {
    const ClickableCollider* pointed = Get<MouseCollisionManager>()->CurrentHover();
    // Placing a zone comes first; while it lasts, the keys for towers and waves do nothing.
    if (isPlacingZone) {
        const auto* cell = pointed ? pointed->GetObject().GetInParents<ZoneBasementCollider>() : nullptr;
        if (cell) Show(*cell->zoneBasement);
    } else if (isBuilding) {
        // Called even when no tile is pointed at, because most keys work without one.
        Command(pointed ? PointedTile(*pointed) : nullptr);
    }
    if (Input::Pressed(Key::R) || Input::MousePressed(1)) Turn();
}

// A building may hide the tile on which it stands.
TileBasement* RunStandIn::PointedTile(const ClickableCollider& pointed) {
    if (const auto* ground = pointed.GetObject().GetInParents<TileBasementCollider>())
        return ground->tileBasement;
    const auto* building = pointed.GetObject().GetInParents<BuildingEntity>();
    return building ? building->rootTileBasement.Get() : nullptr;
}

void RunStandIn::Command(TileBasement* pointed) {
    std::vector<const BlueprintData*> blueprints = Blueprints();
    for (size_t i = 0; i < blueprints.size(); i++) {
        // Counts on from Digit1, so the third blueprint lies on key 3. This needs the digits to
        // follow each other in Key.
        if (Input::Pressed(static_cast<Key>(static_cast<size_t>(Key::Digit1) + i))) Take(blueprints[i]);
    }
    if (Input::Pressed(Key::Escape)) Take(nullptr);
    if (Input::Pressed(Key::Space)) SendWave();
    if (Input::Pressed(Key::Tab)) Entities().ApplySpeedMultiplier();
    if (!pointed) return;
    Show(*pointed);
    // The tile may be empty or hold something that is no building. Both give null here, and the
    // two keys below are ignored.
    auto* building = dynamic_cast<BuildingEntity*>(pointed->entity.Get());
    if (building && Input::Pressed(Key::U)) Upgrade(*building);
    if (building && Input::Pressed(Key::X)) Sell(*building);
}

// Moves the one preview from cell to cell. It is called each frame, so the same cell returns at
// once, and the old cell gives the zone up before the new one takes it.
void RunStandIn::Show(ZoneBasement& cell) {
    if (&cell == shownCell) return;
    if (shownCell) {
        shownCell->collider->OnHoverOut();
        shownCell->RemoveZonePreview();
    }
    cell.AddZonePreview(*hand.ZoneToPlace);
    cell.collider->OnHoverIn();
    shownCell = &cell;
}

// Lists each blueprint once, in the order of its first appearance, which fixes the number keys: A,
// A, B gives A on 1 and B on 2.
std::vector<const BlueprintData*> RunStandIn::Blueprints() const {
    std::vector<const BlueprintData*> all;
    for (const auto& one : FactionData::ResourceLoad(Round().currentFactionType)->startingBlueprints) {
        if (std::ranges::count(all, &*one) == 0) all.push_back(&*one);
    }
    return all;
}

// Whatever was in hand goes first, so there is never more than one preview. The old one leaves its
// tile before its object is destroyed.
void RunStandIn::Take(const BlueprintData* wanted) {
    if (preview) {
        if (shownTile) shownTile->RemoveEntityPreview();
        Destroy(&preview->GetObject());
    }
    preview = nullptr;
    shownTile = nullptr;
    blueprint = wanted;
    if (!wanted) return;
    // The preview is set only in the callback. Until then Show and Place find none and do nothing,
    // although the blueprint is already chosen.
    EntityFactory::Instance().InstantiateRegularTower(wanted->towersType, &Hand(), false, nullptr,
                                                      [this](BuildingEntity& made) {
                                                          made.IsBuildingPreview = true;
                                                          made.SetClickable(false);
                                                          preview = &made;
                                                      });
}

void RunStandIn::Show(TileBasement& tile) {
    if (!preview || &tile == shownTile) return;
    if (shownTile) shownTile->RemoveEntityPreview();
    tile.AddEntityPreview(*preview);
    shownTile = &tile;
}

void RunStandIn::Turn() {
    if (isPlacingZone) return hand.ZoneToPlace->RotateToRight();
    if (preview) preview->RotateToRight(true);
}

// One click handler serves both kinds of thing in hand. A tower preview may outlast the building
// time; clicks then have no effect until the next preparation.
void RunStandIn::Place() {
    if (isPlacingZone) return PlaceZone();
    if (preview && isBuilding) Build();
}

// On an invalid cell nothing happens and the zone stays in hand. Otherwise clearing isPlacingZone
// lets PlaceNewZone go on, which still needs shownCell, so it is not cleared here.
void RunStandIn::PlaceZone() {
    bool isDangerous;
    if (!shownCell || !shownCell->isPreviewPlacementValid(isDangerous)) return;
    shownCell->RegisterZone(*hand.ZoneToPlace, true, true);
    Destroy(&hand.ZonePreview->GetObject());
    if (isDangerous) Saves().CleanCompanion();
    isPlacingZone = false;
}

void RunStandIn::Build() {
    CurrenciesService& currencies = Services::CurrenciesService();
    CurrencyType type = blueprint->costCurrencyType;
    auto cost = static_cast<float>(blueprint->cost);
    // Having exactly the price is enough: 50 pays for a cost of 50.
    if (!shownTile || !preview->ValidatePlacement() || currencies.Get(CurrencySpace::Live, type) < cost)
        return;
    currencies.Add(CurrencySpace::Live, type, -cost);
    // The preview does not become the tower. A new one is made and takes over the preview's angle
    // and tile.
    EntityFactory::Instance().InstantiateRegularTower(
        blueprint->towersType, &Hand(), true, nullptr, [&](BuildingEntity& tower) {
            tower.SetRotation(preview->rotationAngle);
            Erect(tower, shownTile->globalizedTilePos, true);
            // The selling price starts from what was just paid, in the same currency.
            tower.SetSellPrice(GameEffectValue(cost), type);
            MessageRelay::Dispatch(GameplayEvent::OnBuildingPlace, {&tower});
        });
    // Only now may the preview go, since the tower has taken its angle and tile from it. The next
    // tower has to be chosen again.
    Take(nullptr);
}

// Buys at most one upgrade for each call: the first unlocked option, from the lowest level up,
// item 0 before item 1. The states are refreshed first because the search relies on them.
void RunStandIn::Upgrade(BuildingEntity& building) {
    building.UpdateUpgradeData();
    for (int32_t level = 0; level < static_cast<int32_t>(building.upgrades.size()); level++) {
        for (int32_t item : {0, 1}) {
            const BuildingUpgradeItemData* option = building.Option(level, item);
            if (option && option->upgradeState == UpgradeItemState::Unlocked)
                return building.BuyUpgrade(level, item);
        }
    }
}

void RunStandIn::Sell(BuildingEntity& building) {
    if (building.IsSellable()) building.Sell();
}

}  // namespace keepfront
