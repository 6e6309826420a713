/*
 * Deals the zone of each round and keeps what goes with the run: the board, the odds of neutral
 * buildings and the threat warning. A deal takes the zone noted in the save or draws a new one
 * into `previousZone`. Redeal then replaces it until its shape fits, SaveZoneToPlace records it,
 * and WithCopy makes a second zone for the preview screen. Game effects alter the odds increment
 * and the warning time, on top of the values from Reset.
 */
#include "game/board/ZoneManager.h"

#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/board/ZoneFactory.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/signals/UnlockableServiceEvents.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectHandler.h"
#include "game/rules/RandomService.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

COMPONENT(ZoneManager)

static ProgressSaveData& Run() { return ProgressSaveComponent::Run(); }
static Transform& Hand() { return ZonePreviewScreen::Instance()->GetTransform(); }

void ZoneManager::OnInitialize() {
    // The matrix calls this each time it grows. The anchor is read at every call, so new cells go
    // below the current one, while older cells return at once from Initialize.
    zoneMatrix.onBasementNeedInit = [this] {
        Transform* parent = anchor ? &anchor->transform : nullptr;
        zoneMatrix.GetAllZoneBasement([parent](ZoneBasement& cell) { cell.Initialize(parent); });
    };
    // Effects work from the value they find, so the values from the settings have to be in place
    // before the handler registers.
    Reset();
    effectHandler = std::make_unique<GameEffectHandler>(*this);
    effectHandler->RegisterModifier(true);
}

// Defined here because the header only declares GameEffectHandler, and the unique_ptr needs the
// whole type to destroy it.
ZoneManager::ZoneManager() = default;
ZoneManager::~ZoneManager() = default;

void ZoneManager::Reset() {
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    roundsBeforeThreatWarning = settings.nbOfWaveWarningBeforeNewThreatArrive;
    currentNeutralOdds = settings.neutralStartingOdds;
    neutralIncrementOdds = settings.neutralIncrementOdds;
    placeableZoneShapesCache.clear();
}

// Replaces only the running odds. The increment and the warning time come from Reset and the game
// effects.
void ZoneManager::LoadData() { currentNeutralOdds = Run().CurrentNeutralOdds; }

void ZoneManager::Clear() {
    // The zone dealt last may already stand on the board. It is destroyed here in either case,
    // before the cells are dropped.
    for (Ref<Zone>* dealt : {&previousZone, &zonePreview}) {
        if (*dealt) Destroy(&(*dealt)->GetObject());
        *dealt = nullptr;
    }
    zoneMatrix.Clear();
    placeableZoneShapesCache.clear();
    PathsManager::Instance()->Clear();
}

void ZoneManager::SetHQZone(Zone& zone) {
    // The matrix makes the middle cell if the board is still empty. The zone is saved with the run
    // but placed without the animation.
    GetZoneBasementByNormalizedPos({0, 0}).RegisterZone(zone, true, false);
    zone.LoadTilePathFromPattern();
}

Zone* ZoneManager::InstantiateNewZone(OrderedSet<ZoneShape>& excludeShapes) {
    return ZoneFactory::Instance().InstantiateRandomZone(Hand(), excludeShapes, nullptr);
}

// In a run that goes on, its save tells where it was placed.
Zone* ZoneManager::LastDealtZone() {
    // In the same session the zone itself is at hand. Otherwise its saved cell is looked up, and a
    // default position means that none was noted.
    if (previousZone) return previousZone;
    NormalizedZonePos pos = Run().ZoneToPlace.Cell();
    return pos == NormalizedZonePos() ? nullptr : GetZoneByNormalizedPos(pos);
}

PlaceZoneContextData ZoneManager::InstantiateNewPlaceZoneContextData(bool excludePreviousZone) {
    const ZoneFactory& factory = ZoneFactory::Instance();
    OrderedSet<ZoneShape> excluded;
    // Holds `excluded` by reference, so shapes that Redeal adds are taken into account in the next
    // draw.
    auto deal = [&] {
        return factory.InstantiateRandomZone(Hand(), excluded, excludePreviousZone ? previousZone : nullptr);
    };
    const ZoneSavedData& saved = Run().ZoneToPlace;
    if (saved.ZoneId.empty()) {
        // The last shape is excluded for variety, and the tutorial's hook runs after that, so it
        // has the final word on the set.
        if (const Zone* last = LastDealtZone()) excluded.Add(last->Shape());
        changeExcludedShapes(excluded);
        previousZone = deal();
        previousZone->SetRotation(90.0f * static_cast<float>(RandomService::Range(RandomType::Zone, 0, 3)));
    } else {
        // A zone from the save comes back with its id and angle, without using up any random
        // draws.
        previousZone = factory.InstantiateZone(ZoneId(saved.ZoneId));
        previousZone->SetRotation(saved.RotationAngle);
    }
    auto fits = [this](ZoneShape shape) { return GetAllPlaceableShape().Contains(shape); };
    // A zone from the save is checked too, and may be exchanged if its shape no longer fits the
    // board.
    Redeal(fits, excluded, deal);
    SaveZoneToPlace();
    return WithCopy();
}

PlaceZoneContextData ZoneManager::InstantiateNewPlaceNestZoneContextData(bool excludePreviousZone) {
    const ZoneFactory& factory = ZoneFactory::Instance();
    OrderedSet<ZoneShape> excluded;
    auto deal = [&] {
        return factory.InstantiateRandomNestZone(Hand(), excluded,
                                                 excludePreviousZone ? previousZone : nullptr);
    };
    const std::string& saved = Run().ZoneToPlace.ZoneId;
    previousZone = saved.empty() ? deal() : factory.InstantiateZone(ZoneId(saved));
    // No nest zone can be dealt: the caller gets an empty context, and the save stays as it was.
    if (!previousZone) return {};

    // Among the shapes that fit, only the one that comes last in the enum's order is accepted for
    // a nest. If nothing but NoPath is found, the zone is kept as dealt and returned without a
    // preview copy.
    ZoneShape largest = ZoneShape::NoPath;
    for (ZoneShape shape : GetAllPlaceableShape()) largest = std::max(largest, shape);
    if (largest != ZoneShape::NoPath) {
        Redeal([=](ZoneShape shape) { return shape == largest; }, excluded, deal);
    }
    SaveZoneToPlace();
    return largest == ZoneShape::NoPath ? PlaceZoneContextData{.ZoneToPlace = previousZone} : WithCopy();
}

// Each pass excludes one more shape, which is why the loop ends. If a rejected shape is already in
// the set, or the deal gives nothing, it logs an error and leaves the last zone in `previousZone`,
// though it does not fit.
void ZoneManager::Redeal(const std::function<bool(ZoneShape)>& fits, OrderedSet<ZoneShape>& excludeShapes,
                         const std::function<Zone*()>& deal) {
    while (!fits(previousZone->Shape())) {
        bool isNewShape = excludeShapes.Add(previousZone->Shape());
        Zone* next = isNewShape ? deal() : nullptr;
        if (!next) return LogError(*this, "Impossible to place any zone with the actual rules");
        // The new zone takes over the angle without another draw, so this has to come before the
        // old one is destroyed.
        next->SetRotation(previousZone->Angle());
        Destroy(&previousZone->GetObject());
        previousZone = next;
    }
}

void ZoneManager::SaveZoneToPlace() {
    ZoneSavedData zone{.ZoneId = previousZone->id.ToString(), .RotationAngle = previousZone->Angle()};
    // A zone that came from the save unchanged needs no second save.
    if (Run().ZoneToPlace == zone) return;
    // The new record has no cell yet; ZoneBasement::SaveZone fills it in once the zone is placed.
    Run().ZoneToPlace = zone;
    Run().CurrentNeutralOdds = currentNeutralOdds;
    Run().IsRoundBeginSent = true;
    RunOrders::Save();
    MessageRelay::Dispatch(UnlockableServiceEvents::SaveData);
}

// The copy is made from the id and angle alone. The preview screen gets the copy, and
// `ZoneToPlace` remains a separate object.
PlaceZoneContextData ZoneManager::WithCopy() {
    zonePreview = ZoneFactory::Instance().InstantiateZone(previousZone->id);
    zonePreview->SetRotation(previousZone->Angle());
    ZonePreviewScreen::Instance()->SetZonePreview(*zonePreview);
    return {.ZoneToPlace = previousZone, .ZonePreview = zonePreview};
}

// A miss adds the increment: odds of 10 with an increment of 5 become 15. A find sets them to a
// flat base plus a share of the increment: base 1, share 50 and increment 5 give 1 + 50 * 5 / 100
// = 3.5. At odds of 0 nothing is found, since the roll has to be below them.
bool ZoneManager::IsNeutralBuildingToPlace() {
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    float roll = RandomService::Range(RandomType::Zone, 0.0f, 100.0f);
    Log::Info("[Discovery] Discovery = {0}", neutralIncrementOdds);
    Log::Info("[Discovery] current total = {0}", currentNeutralOdds);
    bool isFound = roll < currentNeutralOdds;
    if (isFound) {
        currentNeutralOdds =
            settings.neutralResetOddsTestPurpose + settings.neutralResetOddsPct * neutralIncrementOdds / 100;
    } else {
        currentNeutralOdds += neutralIncrementOdds;
    }
    Log::Info("[Discovery] {0}, new current total = {1}",
              isFound ? "NEW NEUTRAL BUILDING" : "NO NEUTRAL BUILDING", currentNeutralOdds);
    Run().CurrentNeutralOdds = currentNeutralOdds;
    return isFound;
}

GameEffectTypes ZoneManager::GetSupportedGameEffectTypes() const {
    return {GameEffectType::NeutralIncrementOdds, GameEffectType::RoundsBeforeNewThreatWarning};
}

bool ZoneManager::IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) {
    GameEffectTarget target = effect.data->gameEffectTarget;
    bool isMeant = target == GameEffectTarget::Self || target == GameEffectTarget::Player;
    return isMeant && GameEntity::IsGameEffectGameplayEventFiltered(effect, involvedEntity);
}

void ZoneManager::OnGameEffectApply(GameEffect& effect, GameEntity*) {
    if (effect.data->gameEffectType == GameEffectType::RoundsBeforeNewThreatWarning) {
        roundsBeforeThreatWarning = effect.GetIntValue(roundsBeforeThreatWarning);
        MessageRelay::Dispatch(GameplayEvent::OnThreatLevelEvaluated);
    } else {
        // This branch stands for NeutralIncrementOdds, the only other supported type. A third type
        // in GetSupportedGameEffectTypes would need a branch of its own here and in
        // OnGameEffectRevert.
        neutralIncrementOdds = effect.GetFloatValue(neutralIncrementOdds);
        Signal<GameplayEvent::OnDiscoveryChange>::Send(neutralIncrementOdds);
        Log::Info("[Discovery] New Discovery value = {0}", neutralIncrementOdds);
    }
}

void ZoneManager::OnGameEffectRevert(GameEffect& effect, int32_t) {
    if (effect.data->gameEffectType == GameEffectType::RoundsBeforeNewThreatWarning) {
        roundsBeforeThreatWarning = effect.RevertIntValue(roundsBeforeThreatWarning);
    } else {
        neutralIncrementOdds = effect.RevertFloatValue(neutralIncrementOdds);
        Log::Info("[Discovery] New Discovery value = {0}", neutralIncrementOdds);
    }
}

// The first scale that matches decides: elevation and intensity count once, buildings are counted
// by the running game, and the rest is left to the interface.
int32_t ZoneManager::GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) {
    if (effect.IsScaledBy(ScaleType::ByElevation) || effect.IsScaledBy(ScaleType::ByIntensity)) return 1;
    if (effect.IsScaledBy(ScaleType::ByBuildingEntity)) return RunningGame::Get().countedBuildings(effect);
    return IGameEffectHandlable::GetGameEffectScaleValue(effect, run);
}

}  // namespace keepfront
