/*
 * Runs the choice and the purchase of upgrades for one building at a time. Show only changes the
 * building; UpdateUpgradeLevels must follow to draw it. A press on an option moves the choice and
 * its preview, and the lamp or a quick second press leads to the purchase. The choice is kept as
 * the pressed widget alone, and its data is looked up in the building by the widget's indexes
 * whenever it is needed.
 */
#include "ui/hud/panel/UpgradeTree.h"

#include "engine/core/PlayersTime.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/InVain.h"
#include "game/flow/FtueManager.h"
#include "game/flow/Views.h"
#include "game/meta/unlockables/UnlockablesService.h"

namespace keepfront {

COMPONENT(UpgradeTree)

void UpgradeTree::OnWake() {
    for (int32_t level = 0; level < static_cast<int32_t>(upgradeLevels.size()); level++) {
        for (int32_t index : {0, 1}) {
            UpgradeItemUI& item = *(index == 0 ? upgradeLevels[level].itemA : upgradeLevels[level].itemB);
            // All later lookups in the building go by these indexes, 0 for A and 1 for B.
            item.SetIndexes(level, index);
            item.OnClickButton.Add(this, [this](UpgradeItemUI& one) { OnClickUpgradeButton(one); });
        }
    }
    upgradeTooltip->OnClickConfirm.Add(this, [this] { OnClickConfirmButton(); });
}

// On a slow machine a double click is no slower.
void UpgradeTree::OnUpdate() { sinceChoice += PlayersDelta(); }

// Whoever taps the building again begins anew, too.
void UpgradeTree::Show(BuildingEntity* newBuilding) {
    // This must come before the building changes: ending the preview looks up the chosen option in
    // the old building.
    Unselect();
    building = newBuilding;
}

BuildingUpgradeItemData* UpgradeTree::Selected() const {
    return building && upgradeItemUI
               ? building->Option(upgradeItemUI->LevelIndex(), upgradeItemUI->ItemIndex())
               : nullptr;
}

// -- what there is -----------------------------------------------------------------------

bool UpgradeTree::HasTree() const {
    // The number of levels has to match the rows exactly. With three rows, a building of two
    // levels shows no tree at all.
    return building && building->areUpgradesVisible && building->upgrades.size() == upgradeLevels.size();
}

void UpgradeTree::UpdateUpgradeLevels() {
    GetObject().SetActive(HasTree());
    if (HasTree()) {
        // Comes first, because tracks, options and tooltip below all read the building's upgrade
        // data.
        building->UpdateUpgradeData();
        upgradePath->UpdateUpgradePath(building->upgrades);
        bool canBuy = !Views::IsRewardOpen();
        for (const BuildingViewUpgradeLevel& level : upgradeLevels) {
            for (UpgradeItemUI* item : {level.itemA.Get(), level.itemB.Get()}) {
                item->button->SetInteractable(canBuy);
                item->UpdateData(building->Option(item->LevelIndex(), item->ItemIndex()));
            }
        }
        if (const BuildingUpgradeItemData* item = Selected()) upgradeTooltip->SetData(*item, *building);
    }
    // Runs without a tree as well; with nothing chosen, both notices then go out.
    ExplainLock();
}

void UpgradeTree::ExplainLock() const {
    const BuildingUpgradeItemData* item = Selected();
    bool isAdvancedLocked = HasTree() && !RunningGame::Get().hasAdvancedUpgrades(building->data->name);
    // The chosen option speaks for itself. With none chosen, the notice tells of the building's
    // advanced upgrades as a whole.
    bool isLocked = item ? item->upgradeState == UpgradeItemState::Locked : isAdvancedLocked;
    bool isInVain = item && item->IsDisabled() && AreInVain(item->effects, building);
    lockedGO->SetActive(isLocked || isInVain);
    const bool isEitherOr =
        item && building->upgrades[upgradeItemUI->LevelIndex()].pathType == UpgradePathType::OR;
    // Who can't pay would take it for the reason.
    oneOfRowGO->SetActive(isEitherOr && !isLocked && !isInVain && !item->IsPurchased() &&
                          (item->IsDisabled() || item->IsEnoughCurrency()));
    if (isInVain) return lockedText->SetKey(inVainText.key);
    if (!isLocked) return;
    if (item && building->IsDead) return lockedText->SetKey(brokenText.key);
    // The advanced upgrades are open, so the lock comes from the option's own level.
    if (!isAdvancedLocked) return lockedText->SetKey(levelLockedText.key);
    const auto& conditions = building->data->advanceUpgradeUnlockConditions;
    // All conditions are met but the lock still holds, so the text names the wave that brings the
    // news. An empty list passes this test too, which is why front() below has an element to
    // return.
    if (std::ranges::all_of(conditions, [this](auto& one) { return Done(one) >= one.targetValue; }))
        return lockedText->SetKey(advancedOpensText.key, {std::to_string(NextNews())});
    const UnlockableConditionData& next = conditions.front();
    lockedText->SetKey((RunningGame::Get().isEndless() ? advancedEndlessText : advancedLockedText).key,
                       {next.conditionDescriptionLocString.key, fmt::format("{:.0f}", Done(next)),
                        fmt::format("{:.0f}", next.targetValue)});
}

float UpgradeTree::Done(const UnlockableConditionData& condition) const {
    float done = 0;
    // Progress is looked up under the building's name with the suffix for advanced upgrades, not
    // under the plain name.
    const std::string key = building->data->name + std::string(BuildingData::ADVANCE_UPGRADE_SUFFIX);
    Services::UnlockablesService().GetConditionCurrentSavedValue(key, condition, done);
    return done;
}

// After every so many waves, and at the end, the player hears what he has unlocked.
int32_t UpgradeTree::NextNews() {
    const GlobalSettingsData& settings = GlobalSettingsData::Instance();
    // At least 1, as the next line divides by it.
    const int32_t cycle = std::max(settings.generalSettings.nbOfWaveToCheckUnlocks, 1);
    // The next multiple after the current round, never the round itself: with a cycle of 5, round
    // 7 gives 10, and so does round 5.
    const int32_t next = (RunningGame::Get().roundIndex() / cycle + 1) * cycle;
    const bool hasEnd = settings.runData && !RunningGame::Get().isEndless();
    // A run with an end has its last news at the last wave: of 12 waves, round 11 gives 12 instead
    // of 15.
    return hasEnd ? std::min(next, settings.runData->regularWaveCount) : next;
}

// -- choosing ----------------------------------------------------------------------------

void UpgradeTree::OnClickUpgradeButton(UpgradeItemUI& item) {
    if (!building) return;
    constexpr float DoubleClick = 0.4f;
    const BuildingUpgradeItemData& data = *building->Option(item.LevelIndex(), item.ItemIndex());
    bool isSame = upgradeItemUI == &item;
    // Stands before LetGo, since the purchase needs the option still chosen. Within 0.4 seconds a
    // second press tries to buy, later it only lets go. A purchased option has nothing to buy, so
    // there it lets go at once.
    if (isSame && sinceChoice < DoubleClick && !data.IsPurchased()) return OnClickConfirmButton();
    if (upgradeItemUI && data.upgradeState == UpgradeItemState::Unlocked)
        FtueManager::DispatchFtueEvent(FtueEvent::OnBuildingUpgradeClosed);
    // Also when moving straight to another option, so that the old preview has ended before the
    // new one begins.
    LetGo();
    if (!isSame) {
        upgradeItemUI = &item;
        sinceChoice = 0;
        item.SetSelected(true);
        upgradeTooltip->SetData(data, *building);
        FtueManager::DispatchFtueEvent(FtueEvent::OnBuildingUpgradeSelected,
                                       Signal<FtueEvent::OnBuildingUpgradeSelected>::Pack(
                                           data.upgradeState == UpgradeItemState::Unlocked));
        // Needs upgradeItemUI to be set already, for it asks Selected() what to show.
        Inspect(true);
    }
    ExplainLock();
    OnSelectionChanged(!isSame);
}

// Unselect only ends the choice; this also gives the board back to the building itself.
void UpgradeTree::LetGo() {
    Unselect();
    if (!building) return;
    building->EnableWeaponsRangeDisplay(true, false);
    building->OnBuildingSelected(true);
}

void UpgradeTree::Unselect() {
    if (!upgradeItemUI) return;
    // Must run while upgradeItemUI is still set. Cleared earlier, Selected() would be null and the
    // preview would stay on.
    Inspect(false);
    upgradeItemUI->SetSelected(false);
    upgradeItemUI = nullptr;
    ExplainLock();
}

// Shows on the board, and among the weapons, what the chosen option would change.
void UpgradeTree::Inspect(bool isBegun) {
    const BuildingUpgradeItemData* item = Selected();
    // The exchange notes the new state and compares it with the old one, so a repeated begin or
    // end does nothing and the two stay paired.
    if (!item || std::exchange(isInspected, isBegun) == isBegun) return;
    building->OnBuildingUpgradeInspected(isBegun, *item, upgradeItemUI->LevelIndex(),
                                         upgradeItemUI->ItemIndex());
    if (!isBegun) return weapons->EndPreview();
    // An option that is bought or disabled gets no weapon preview; the EndPreview that follows
    // later then finds nothing to undo.
    if (item->HasWeaponUpgrade() && !item->IsPurchased() && !item->IsDisabled()) weapons->BeginPreview(*item);
}

// -- buying ------------------------------------------------------------------------------

// Much may have happened since the lamp was lit.
void UpgradeTree::OnClickConfirmButton() {
    if (!HasTree()) return;
    building->UpdateUpgradeData();
    const BuildingUpgradeItemData* item = Selected();
    if (!item || item->upgradeState != UpgradeItemState::Unlocked || Views::IsRewardOpen()) {
        PlaySound("UI_Refused");
        // The redraw brings the keys in line with the states just read.
        return UpdateUpgradeLevels();
    }
    FtueManager::DispatchFtueEvent(FtueEvent::OnBuildingUpgradeConfirmed);
    bool bringsWeapon = item->HasWeaponUpgrade();
    // Read out now, because Unselect clears the choice. It also ends the preview before the
    // purchase changes the building.
    int32_t level = upgradeItemUI->LevelIndex(), index = upgradeItemUI->ItemIndex();
    Unselect();
    building->BuyUpgrade(level, index);
    building->OnBuildingSelected(true);  // the board shows again what the building itself reaches
    OnPurchased();
    // Picks from the groups that the last UpdateWeaponSection left, so it follows OnPurchased,
    // where listeners can refresh them.
    if (bringsWeapon) weapons->ToggleLast();
}

}  // namespace keepfront
