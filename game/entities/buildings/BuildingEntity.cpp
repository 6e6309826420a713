/*
 * Takes a building from its definition to its tiles on the board and into the save. SetData fills
 * in figures, upgrades, weapon slots and transactions; PlaceIt then ties it to a root tile, covers
 * the rest of the footprint, tells its listeners and, if asked, writes the record. The footprint
 * follows from data, rootTileBasement and rotationAngle, so these must stand before tiles are
 * taken. The record lies under savedDataId, which must be set before a placement that saves. Marks
 * for the outlines, neighbours and damage figures are worked out here as well.
 */
#include "game/entities/buildings/BuildingEntity.h"

#include "engine/platform/Device.h"
#include "engine/render/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/PlaceRefusal.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/RecurringTransaction.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

// -- set-up --------------------------------------------------------------------------

void BuildingEntity::SetFigures(const BuildingData& definition) {
    // The definition is kept by address, not copied, so it must outlive the building;
    // AddDefaultGameEffect reads it frames later.
    data = &definition;
    buildingType = definition.name;
    labels = definition.labels;
    hp = static_cast<float>(definition.hp);
    maxHp = GameEffectValue(hp);
    armor = definition.armor;
}

void BuildingEntity::SetData(const BuildingData& definition, bool applyGameEffects) {
    // First, since CopyUpgrades reads data. Listeners of OnInitiliazed come near the end and find
    // slots, upgrades and transactions in place.
    SetFigures(definition);
    buildingSize = {definition.sizeWidth, definition.sizeHeight};
    CopyUpgrades();
    EntityWithWeaponSlots::SetData(definition.weaponSlots, definition.sizeWidth, definition.sizeHeight);
    if (applyGameEffects) GameEffectInitialize();
    recurringTransactions.clear();
    for (const RecurringTransactionData& one : definition.recurringTransactions)
        recurringTransactions.push_back(std::make_unique<RecurringTransaction>(one));
    OnInitiliazed();
    OnUpdateEvent();
}

void BuildingEntity::SetSaveDataID(int64_t id) {
    EntityManager* manager = EntityManager::IsInstanceNull() ? nullptr : EntityManager::Instance();
    // 0 stands for no id. Going from 7 to 9 withdraws 7 and adds 9; going to 0 only withdraws.
    // With no manager left, the field alone changes.
    if (manager && savedDataId != 0) manager->RemoveSavedEntityId(savedDataId);
    savedDataId = id;
    if (manager && savedDataId != 0) manager->AddSavedEntityId(savedDataId);
}

void BuildingEntity::CleanUp() {
    EntityWithUpgrades::CleanUp();
    SetSaveDataID(0);
}

void BuildingEntity::EntityAddedToWorld() {
    for (auto& transaction : recurringTransactions) transaction->RegisterMessage();
    // The flag is set at once, before the routine has waited its frames, so a building added again
    // does not get its default effects twice.
    if (!std::exchange(hasDefaultEffects, true)) Start(AddDefaultGameEffect());
}

void BuildingEntity::EntityRemovedFromWorld() {
    for (auto& transaction : recurringTransactions) transaction->UnregisterMessage();
}

// By then all that is placed together stands.
Routine BuildingEntity::AddDefaultGameEffect() {
    co_await NextFrame{};
    co_await NextFrame{};
    AddEffects(data->defaultUpgrade.effects, data->defaultUpgrade);
}

// -- its place -------------------------------------------------------------------------

Footprint BuildingEntity::GetFootprint() const {
    // data and rootTileBasement are read unchecked; GetRootStartTilePos, GetRootEndTilePos and
    // IsAround test for the root tile before they ask.
    return {*data, rootTileBasement->globalizedTilePos, rotationAngle};
}

GlobalizedTilePos BuildingEntity::GetRootStartTilePos() {
    return rootTileBasement ? GetFootprint().start : EntityWithUpgrades::GetRootStartTilePos();
}

GlobalizedTilePos BuildingEntity::GetRootEndTilePos() {
    return rootTileBasement ? GetFootprint().end : EntityWithUpgrades::GetRootEndTilePos();
}

void BuildingEntity::SetRotation(float yAngle) {
    // fmod keeps the sign: 450 becomes 90, but -90 stays -90. The angle lies between -360 and 360,
    // not from 0 up.
    rotationAngle = std::fmod(yAngle, 360.0f);
    GetTransform().SetLocalRotation(Yaw(rotationAngle));
}

// A larger building turns about its root tile, though one sees its middle.
void BuildingEntity::ApplyVisualOffset() {
    Transform& place = GetTransform();
    place.SetLocalRotation(Yaw(rotationAngle));
    if (!data || (data->sizeWidth <= 1 && data->sizeHeight <= 1)) {
        place.SetLocalPosition({0, place.LocalPosition().y, 0});
    } else if (!rootAnchor) {
        LogError(*this, "rootAnchor undefined on this building ({})", buildingType);
    } else {
        // For 2 by 3 tiles with rotationPoint (0, 0) this gives (-0.5, -1), and the anchor goes to
        // x -0.5 and z 1, as y on the board runs against z in the world. The height is left as it
        // was.
        Vector2 middle = data->rotationPoint - buildingSize * 0.5f + 0.5f;
        rootAnchor->transform.SetLocalPosition(
            {middle.x, rootAnchor->transform.LocalPosition().y, -middle.y});
    }
}

void BuildingEntity::UpdateVisualState() { OnUpdateVisualsState(IsBuildingPreview, ValidatePlacement()); }

void BuildingEntity::PreviewMoved() {
    PlacementRefreshed();
    if (ValidatePlacement()) EnableWeaponsRangeDisplay(true, true);
    UpdateVisualState();
}

bool BuildingEntity::ValidatePlacement() {
    if (!rootTileBasement) return false;
    return std::ranges::all_of(FindRefusals(*this),
                               [](PlaceRefusal one) { return one == PlaceRefusal::None; });
}

void BuildingEntity::PlaceIt(TileBasement& parentTileBasement, bool willSave, bool playAnimation) {
    parentTileBasement.SetEntity(*this, true);
    Occupy(parentTileBasement);
    // With no listener this runs at once. It holds a bare pointer, so the call has to come while
    // the building lives. isBlockedAfterPlacement leaves the building unclickable even then.
    auto complete = [this] { SetClickable(!data->isBlockedAfterPlacement); };
    if (OnShowBuildingPlacement) {
        OnShowBuildingPlacement(complete, playAnimation);
    } else {
        complete();
    }
    OnBuildingPlaced(*this);
    PlacementRefreshed();
    for (auto& slot : weaponSlots) {
        if (slot->weapon->enable) slot->weapon->CalculateBulletsNeeded();
    }
    for (TileBasement* tile : tileBasements) tile->ClearProps();
    if (!RunningGame::Get().isLoading()) Announce();
    if (willSave) WriteRecord();
}

void BuildingEntity::Occupy(TileBasement& parentTileBasement) {
    Footprint footprint = GetFootprint();
    // The root is entered here and passed over in the loop, so it is not listed twice. A position
    // off the grid is logged and skipped, and the others are still taken.
    tileBasements = {&parentTileBasement};
    for (const GlobalizedTilePos& pos : footprint.Tiles()) {
        TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(pos);
        if (!tile) {
            LogError(*this,
                     "The building {} seem to occupied tile outside of the grid. Start({},{}) End({},{}) "
                     "problem at ({},{})",
                     GetObject().name, footprint.start.X, footprint.start.Y, footprint.end.X + 1,
                     footprint.end.Y + 1, pos.X, pos.Y);
        } else if (tile != &parentTileBasement) {
            tile->SetEntity(*this, false);
            tileBasements.push_back(tile);
        }
    }
}

// A restored building was counted when it was built. Only what the player has built himself counts as built.
void BuildingEntity::Announce() {
    bool isNeutral = Kind() == BuildingType::Neutral;
    if (isNeutral) GameplayUnlockMessages::NeutralBuildingDiscovered(buildingType);
    if (Kind() == BuildingType::Regular && !parent) GameplayUnlockMessages::BuildingPlaced(buildingType);

    auto seen = isNeutral ? &ProgressSaveData::SeenNeutralBuildings : &ProgressSaveData::SeenBuildings;
    if (ProgressSaveComponent::See(seen, buildingType))
        MessageRelay::Dispatch(GameplayUnlockEvent::OnSeeBuilding);
}

void BuildingEntity::WriteRecord() {
    BuildingSavedData record{.EntityID = buildingType,
                             .NormalizedZonePos = rootTileBasement->globalizedTilePos.ConvertToVector2(),
                             .RotationAngle = rotationAngle,
                             .BuildingType = Kind(),
                             .LiveStats = liveStats,
                             .ChildLiveStats = childLiveStats};
    // Both lists get one entry per slot, in slot order, so an index means the same weapon in each.
    for (auto& slot : weaponSlots) {
        record.WeaponStats.push_back(slot->weapon->liveStats);
        record.WeaponChildStats.push_back(slot->weapon->childLiveStats);
    }
    // A record already under this id is replaced whole, with its purchases; BuyUpgrade adds to the
    // new one later.
    ProgressSaveComponent::Run().Buildings[savedDataId] = std::move(record);
}

// -- the player's pointer ----------------------------------------------------------------

void BuildingEntity::SetClickable(bool isClickable) {
    for (auto& one : buildingEntityColliders) one->SetActive(isClickable);
}

// The mouse takes what one sees, and a finger whatever is near.
void BuildingEntity::MakeCollidersBigger() {
    // The factor applies to the present size, so a second call would multiply again: a radius of
    // 0.5 becomes 1.5, then 4.5.
    constexpr float Factor = 3;
    if (Device::Platform() == RuntimePlatform::Linux) return;
    for (auto& one : buildingEntityColliders) {
        if (auto* shape = one->Get<MeshCollider>()) shape->meshes = nullptr;
        if (auto* box = one->Get<BoxCollider>()) box->size *= Factor;
        if (auto* sphere = one->Get<SphereCollider>()) sphere->radius *= Factor;
    }
}

// The marks by which outlines choose. Those of adjacency are 16, 32 and 64.
static constexpr uint32_t Plain = 1, Hovered = 4, Selected = 8;

void BuildingEntity::SetSelected(bool selected) {
    // The flag is set before the event so that listeners see the new state; Mark comes after it
    // and replaces a mark that a listener has set.
    isSelected = selected;
    OnBuildingSelected(selected);
    Mark(selected ? Selected : Plain);
}

void BuildingEntity::SetHovered(bool isHovered) {
    // A selected or adjacent building keeps its mark while the pointer comes and goes.
    if (isInteractable && !isSelected && !isHighlightedAsAdjacent) Mark(isHovered ? Hovered : Plain);
}

void BuildingEntity::SetAdjacent(bool isAdjacent, uint32_t mark) {
    // Left before the flag is touched: a request during selection is dropped, not kept for later.
    if (isSelected) return;
    isHighlightedAsAdjacent = isAdjacent;
    Mark(isAdjacent ? mark : Plain);
}

void BuildingEntity::Mark(uint32_t renderingLayers) {
    marks = renderingLayers;
    for (MeshRenderer* one : GetObject().GetAllInChildren<MeshRenderer>(true))
        one->renderingLayers = renderingLayers;
}

// -- its neighbours, and what it has done ----------------------------------------------------

std::vector<BuildingEntity*> BuildingEntity::GetAdjacentBuildings() {
    // Looks at the four tiles beside the root tile, not along the whole edge. A building found on
    // two of them is listed twice.
    std::vector<BuildingEntity*> found;
    if (!rootTileBasement) return found;
    for (PathDirection side :
         {PathDirection::south, PathDirection::north, PathDirection::west, PathDirection::east}) {
        TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(
            rootTileBasement->globalizedTilePos.Next(side));
        if (auto* building = tile ? dynamic_cast<BuildingEntity*>(tile->entity.Get()) : nullptr)
            found.push_back(building);
    }
    return found;
}

// Only gaps in the footprint make a difference.
bool BuildingEntity::IsAround(const GlobalizedTilePos& tile, const RangeFloat& distance) {
    if (!rootTileBasement) return false;
    if (data->tilePositions.empty()) return true;
    // Fractions are cut off: 2.9 counts as 2. With 2 to 4 a tile must lie within 4 of the
    // footprint but not within 1; up to a minimum of 1 the inner test falls away.
    int32_t nearest = static_cast<int32_t>(distance.Min()), farthest = static_cast<int32_t>(distance.Max());
    Footprint footprint = GetFootprint();
    return footprint.IsInRange(tile, farthest) && (nearest <= 1 || !footprint.IsInRange(tile, nearest - 1));
}

void BuildingEntity::LiveStatsAdd(LiveStatType type, float value, GameEntity& reportedByThisEntity) {
    // The base class goes first, so the figure sent is read after its work. The signal goes out
    // whatever the type, not for damage alone.
    EntityWithUpgrades::LiveStatsAdd(type, value, reportedByThisEntity);
    Signal<GameplayMobileEvent::OnBuildingDamageUpdated>::Send(GetLiveStats().DamageDone.valueThisGame);
}

// The building's own weapons are in its own figure already.
float BuildingEntity::GetDamageDoneThisWave() {
    float damage = GetLiveStats().DamageDone.valueThisWave;
    if (!data->countsDamageOfUnits) return damage;
    // Names of the enabled weapons and their bullets, handed over so that the children's sum
    // leaves them out.
    std::vector<std::string> own;
    for (const auto& slot : weaponSlots) {
        const Weapon& weapon = *slot->weapon;
        if (weapon.enable && weapon.weaponData)
            own.insert(own.end(), {weapon.weaponData->name, weapon.weaponData->bulletData});
    }
    return damage + GetAllChildLiveStatsThisWave(LiveStatType::DamageDone, own);
}

}  // namespace keepfront
