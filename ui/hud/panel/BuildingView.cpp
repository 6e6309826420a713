/*
 * Runs the panel of the selected building, from opening to sale. SetViewData and DestroyView both
 * go through UpdateSelectedBuilding, which moves the listeners from the old building to the new
 * one, or to none, and with a building has UpdateData fill the sections. After that, building
 * events, messages and a timer refresh single parts. Signals tell the rest of the game that the
 * panel is up, and OnDisable takes them back. Many methods read selectedBuilding without a check,
 * so they must run only while one is selected.
 */
#include "ui/hud/panel/BuildingView.h"

#include "engine/core/Time.h"
#include "framework/audio/AudioManager.h"
#include "framework/util/FormatNumber.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/Database.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/entities/buildings/BarricadeEntity.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "game/entities/weapons/StraightLineWeapon.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/flow/run/RunDisplay.h"
#include "game/meta/SettingsDataService.h"
#include "presentation/rendering/BlurController.h"
#include "ui/parts/kit/Lifebar.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

COMPONENT(BuildingView)

// -- it opens and closes -------------------------------------------------------------------

void BuildingView::OnWake() {
    closeButton->onClick.Add(this, [this] { CloseView(); });
    sellButton->onClick.Add(this, [this] { SellButtonClick(); });
    cancelButton->onClick.Add(this, [this] { CancelButtonClick(); });
    peekUIToggle->onValueChanged.Add(this, [this](bool isOn) { Peek(isOn); });
    activeModButton->onClick.Add(this, [this] {
        // Ask before letting go of the upgrade: that may report a changed selection, which tells
        // the description and hides the mods, so an open section would look closed here.
        bool isOpen = activeModSection->GetObject().IsSelfActive();
        upgradePathSection->LetGo();
        Tell(isOpen ? Told::Description : Told::Mods);
    });
    upgradePathSection->OnSelectionChanged.Add(
        this, [this](bool isSelected) { Tell(isSelected ? Told::Upgrade : Told::Description); });
    upgradePathSection->OnPurchased.Add(this, [this] {
        Tell(Told::Description);
        UpdateData();
    });
    Texts::OnLanguageChange().Add(this, [this] { UpdateData(); });
}

// The hand and the button that sends the wave make room.
void BuildingView::OnEnable() {
    BasicView::OnEnable();
    MessageRelay::Register<GameplayEvent, GameplayUnlockEvent>(this);
    if (auto* board = ZoneManager::Instance()) {
        board->onClickEmptiness.Add(this, [this] {
            // A click on empty ground closes the panel except while a lesson runs.
            if (!FtueManager::IsActive()) CloseView();
        });
    }
    Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(true);
    Signal<GameplayMobileEvent::OnInteractingWithUpgrades>::Send(true);
}

void BuildingView::OnDisable() {
    MessageRelay::UnregisterFromAll(this);
    if (auto* board = ZoneManager::Instance()) board->onClickEmptiness.RemoveAll(this);
    Signal<GameplayMobileEvent::OnInteractingWithUpgrades>::Send(false);
    // Placing a zone keeps the blueprint signal on; withdrawing it here would do so in the middle
    // of the placement.
    if (!PlaceTheNewZoneContext::Instance()) Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(false);
    BasicView::OnDisable();
}

void BuildingView::SetViewData(const ViewData<BuildingViewData>& viewData) {
    UpdateSelectedBuilding(viewData.TypedData.BuildingEntity);
}

void BuildingView::Initialize(ViewActionComplete onInitializationComplete) {
    PlaySound(openViewSound);
    BasicView::Initialize(std::move(onInitializationComplete));
    FtueManager::DispatchFtueEvent(FtueEvent::OnBuildingUpgradePanelDisplayed);
}

void BuildingView::DestroyView() {
    // Selecting nothing unhooks the building's listeners and lifts the blur; otherwise its events
    // would go on calling a view that has been closed.
    UpdateSelectedBuilding(nullptr);
    if (auto* board = ZoneManager::Instance()) board->onCloseBuildingView();
}

// Who looks past it comes back to it. Where a lesson hides the closing key, this one is no way out either.
bool BuildingView::Back() {
    const bool isPeeking = peekUIToggle->IsOn(),
               isFree = closeButton->IsWorking() && closeButton->IsInteractable();
    if (isPeeking) peekUIToggle->SetIsOn(false);
    if (isFree) CloseView();
    return isPeeking || isFree;
}

void BuildingView::CloseView() {
    // Several paths lead here, among them OnUpdate on each frame without a building, so a view
    // that is no longer active must not be closed again.
    if (ViewManager::Instance().IsViewActive(ViewID())) Close();
}

void BuildingView::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    // Gained currency may bring an upgrade within reach, and the footer depends on whether a round
    // is on.
    if (message == GameplayUnlockEvent::OnCurrencyGained) upgradePathSection->UpdateUpgradeLevels();
    if (message == GameplayEvent::WaveBegin && selectedBuilding) UpdateFooterSection();
}

// The building may have been sold by a key, or overrun.
void BuildingView::OnUpdate() {
    if (!selectedBuilding) return CloseView();
    ShowWayOn();
    timer += Time::Delta();
    // The timer gathers frame times and restarts at zero, so the stats are redone about every
    // updateTic seconds and not on each frame.
    if (timer < updateTic) return;
    timer = 0;
    UpdateStats();
}

// After a wave the run waits for the player to close the panel: then the lamp burns on its closing key,
// unless there is something to buy.
void BuildingView::ShowWayOn() {
    bool isWaveOver = RunDisplay::Instance().IN_ROUND && !Services::GameRoundService().isWaveInProgress;
    bool isNext = isWaveOver && !Views::IsRewardOpen() && !upgradePathSection->IsForSale();
    // Only a change goes further. Otherwise peeking would be switched off on every frame of the
    // wait, and the player could never look at the board.
    if (std::exchange(isAwaited, isNext) == isNext) return;
    closeButton->Get<PlateFeedback>()->SetNext(isNext);
    if (isNext) peekUIToggle->SetIsOn(false);
}

void BuildingView::UpdateSelectedBuilding(BuildingEntity* building) {
    upgradePathSection->Show(building);
    weaponsSection->Show(building);
    // The old building must let go of this view before the reference moves on, or its events would
    // still refresh the panel of another.
    if (selectedBuilding) {
        selectedBuilding->OnFullyUpgradedEvent.RemoveAll(this);
        selectedBuilding->OnUpdateEvent.RemoveAll(this);
    }
    selectedBuilding = building;
    // Comes after the assignment, as SetBlur reads selectedBuilding to choose the profile and the
    // spot kept sharp.
    SetBlur(building && building->Kind() != BuildingType::Neutral);
    if (!building) return;
    peekUIToggle->SetIsOn(false);  // whoever taps another building wants to read of it
    building->OnFullyUpgradedEvent.Add(this, [this] { UpdateActiveMods(); });
    building->OnUpdateEvent.Add(this, [this] {
        ShowHPValues();
        basePowerSection->Initialize(*selectedBuilding);  // a headquarters hardens as it falls
    });
    Tell(Told::Description);
    UpdateData();
    ShowBesidePanel(*building);
}

// The building with those beside it, what hovers over it, and the land on which it acts, round it or along a
// road.
static std::vector<Vector3> PlacesOf(const BuildingEntity& building) {
    constexpr float Beside = 1.5f, Sign = 2.5f;  // tiles
    constexpr int Parts = 12;
    const Vector3& middle = building.GetTransform().Position();
    std::vector<Vector3> places = {middle + Up * Sign};
    // Twelve points stand 30 degrees apart, so a weapon with a greatest range of 4 adds a ring of
    // radius 4 round the building.
    auto addCircle = [&](float radius) {
        for (int i = 0; i < Parts; i++)
            places.push_back(middle + Yaw(360.0f * i / Parts) * Vector3(radius, 0, 0));
    };
    addCircle(Beside);
    for (const WeaponSlot* slot : building.weaponSlots) {
        const Weapon* weapon = slot->weapon;
        // Weapons that target exit points are left out; a line weapon adds the road tiles it
        // targets instead of a ring.
        if (!weapon || weapon->TargetsExitPoints()) continue;
        if (auto* line = dynamic_cast<const StraightLineWeapon*>(weapon)) {
            for (const GlobalizedTilePos& tile : line->TargetsOnPath())
                places.push_back(tile.ConvertToWorldPosition().Position);
        } else {
            addCircle(weapon->GetRange().Max());
        }
    }
    return places;
}

void BuildingView::ShowBesidePanel(const BuildingEntity& building) {
    const Vector2 corner = UICamera::ToScreen(panel->GetRectTransform().WorldCorners()[0]);
    Signal<GameplayMobileEvent::OnBuildingSelected>::Send(PlacesOf(building), corner.x);
}

void BuildingView::SetBlur(bool isOn) {
    bool isHeadquarters = selectedBuilding && selectedBuilding->Kind() == BuildingType::HQ;
    if (selectedBuilding) BlurController::KeepSharp(selectedBuilding->GetTransform().Position());
    // The blur is lifted only if this view put it on, so choosing a neutral building leaves a blur
    // from elsewhere alone.
    if (isOn) {
        BlurController::Trigger(0.1f, isHeadquarters ? headquartersBlurProfile : blurProfile, false);
    } else if (blurScreen) {
        BlurController::Trigger(0.1f, BlurProfile::DefaultProfile(), true);
    }
    blurScreen = isOn;
}

// The player looks at the whole board, and the key brings the panel back.
void BuildingView::Peek(bool isOn) {
    if (isOn) {
        Signal<GameplayMobileEvent::OnBuildingSelected>::Send({}, 0);
    } else if (selectedBuilding) {
        ShowBesidePanel(*selectedBuilding);
    }
    // The content is hidden but the view stays open, so the selection and its listeners hold until
    // the peek ends.
    content->SetActive(!isOn);
    SetBlur(!isOn && selectedBuilding && selectedBuilding->Kind() != BuildingType::Neutral);
    Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(!isOn);
}

// -- what it tells --------------------------------------------------------------------------

void BuildingView::Tell(Told what) {
    // The three follow the same argument, so no two of them show at a time.
    buildingDescriptionGO->SetActive(what == Told::Description);
    upgradePathSection->upgradeTooltip->SetDescriptionVisible(what == Told::Upgrade);
    activeModSection->GetObject().SetActive(what == Told::Mods);
}

void BuildingView::UpdateData() {
    // A change of language may come when no building is selected.
    if (!selectedBuilding) return;
    // The order counts: the crew frame, the stats and the panel's height ask which sections are
    // shown, so allies and weapons must be filled before them.
    UpdateActiveMods();
    alliesSection->UpdateAllySection(*selectedBuilding);
    weaponsSection->UpdateWeaponSection();
    crew->SetActive(alliesSection->GetObject().IsSelfActive() || weaponsSection->GetObject().IsSelfActive());
    basePowerSection->Initialize(*selectedBuilding);
    upgradePathSection->UpdateUpgradeLevels();
    UpdateHeaderSection();
    UpdateFooterSection();
    FitPanel();
}

void BuildingView::UpdateActiveMods() {
    // Fill rebuilds the rows and also counts sources that get none, so the button shows even then.
    activeModButton->GetObject().SetActive(activeModSection->Fill(*selectedBuilding) > 0);
    FtueManager::DispatchFtueEvent(FtueEvent::OnActiveModsUpdateFinished);
}

void BuildingView::UpdateHeaderSection() {
    const BuildingData& data = *selectedBuilding->data;
    buildingNameLabel->SetKey(data.buildingNameLocString.key);
    buildingDescription->SetText(TodaysTexts::Introduction(*selectedBuilding));
    buildingDescription->GetObject().SetActive(!buildingDescription->Text().empty());
    auto* neutral = dynamic_cast<NeutralTowerEntity*>(selectedBuilding.Get());
    neutralBuildingIcon->GetObject().SetActive(neutral);
    neutralBuildingDescriptionActive->GetObject().SetActive(neutral);
    if (neutral) {
        neutralBuildingIcon->SetSprite(ContentPictures::Of(data));
        neutralBuildingDescriptionActive->SetKey(
            (neutral->isActive ? activeDescriptionLocString : inactiveDescriptionLocString).key);
    }
    UpdateStats();
}

void BuildingView::UpdateStats() {
    bool isBarricade = dynamic_cast<BarricadeEntity*>(selectedBuilding.Get());
    hitPointsGO->SetActive(isBarricade);
    // Asks the sections as they were last filled. A building with neither weapons nor allies shows
    // no stats unless it is a barricade or a headquarters.
    statsGO->SetActive(isBarricade || selectedBuilding->Kind() == BuildingType::HQ ||
                       !weaponsSection->IsEmpty() || alliesSection->GetObject().IsSelfActive());
    statsValueLabel->SetText(FormatNumber::FormatFloatByK(selectedBuilding->GetDamageDoneThisWave(), 100000));
    ShowHPValues();
}

void BuildingView::ShowHPValues() {
    localizedTextHP->SetText(Lifebar::Text(selectedBuilding->hp, selectedBuilding->MaxHp()));
}

// It ends where it is told to, or lower when it has more to say.
void BuildingView::FitPanel() {
    constexpr float Screen = 1440, Margin = 32;
    constexpr float OFFSET_BOTTOM_IFNEUTRALBUILDING_NOWEAPONS = 800;
    constexpr float OFFSET_BOTTOM_TITLE_WITH_WEAPON_SECTION = 930, OFFSET_BOTTOM_ONLY_TITLE = 1100;
    bool isNeutral = selectedBuilding->Kind() == BuildingType::Neutral;
    // Neutral is asked first, and each further case applies only if those above failed. The value
    // is the gap left below the panel: with upgrades it is at least 1440 - 32 - 32 = 1376 high, a
    // neutral one 608, one with weapons 478, one with a title only 308.
    float bottom = isNeutral                                    ? OFFSET_BOTTOM_IFNEUTRALBUILDING_NOWEAPONS
                   : !selectedBuilding->upgrades.empty()        ? Margin
                   : weaponsSection->GetObject().IsSelfActive() ? OFFSET_BOTTOM_TITLE_WITH_WEAPON_SECTION
                                                                : OFFSET_BOTTOM_ONLY_TITLE;
    panel->minHeight = Screen - Margin - bottom;
    LayoutRebuilder::MarkLayoutForRebuild(panel->GetRectTransform());
}

// -- selling ----------------------------------------------------------------------------------

const CustomSellLabel& BuildingView::SellTexts() const {
    // A building type without texts of its own gets the default ones.
    const CustomSellLabel* custom = customSellTexts.Find(selectedBuilding->buildingType);
    return custom ? *custom : defaultSellTexts;
}

// Taken back in the round in which it was built, it costs nothing.
void BuildingView::UpdateFooterSection() {
    // Cancelling goes before selling: where both are possible, only the cancel button shows. Once
    // an upgrade is bought or a round is on, the sell button may take its place.
    bool canCancel = selectedBuilding->IsCancellable() && selectedBuilding->currentUpgradeLevel == 0 &&
                     !RunDisplay::Instance().IN_ROUND;
    cancelButton->GetObject().SetActive(canCancel);
    sellButton->GetObject().SetActive(selectedBuilding->IsSellable() && !canCancel && !Views::IsRewardOpen());
    const std::string& sprite =
        Database::Settings<CurrencySettingsData>().Get(selectedBuilding->SellCurrencyType()).sprite;
    // The price is rounded to a whole number and passed with the currency's sprite as the second
    // argument.
    auto show = [&](Label& label, const LocalizedString& text, float price) {
        label.SetKey(text.key, {fmt::format("{:.0f}", price), sprite});
    };
    show(*cancelButtonLabel, SellTexts().localizedCancelText,
         static_cast<float>(selectedBuilding->SellPrice()));
    show(*sellValueLabel, SellTexts().localizedSellText, selectedBuilding->GetSellPrice());
}

void BuildingView::SellButtonClick() {
    // Closing can clear selectedBuilding, so the building is held here for the sale that follows.
    Ref<BuildingEntity> building = selectedBuilding;
    if (!building || !building->IsSellable()) return;
    // What comes back to the hand is no loss.
    bool asks = Services::SettingsDataService().SettingsSaveData().ShowSellConfirmation &&
                !customSellTexts.Contains(building->buildingType);
    CloseView();
    if (asks) {
        // The confirmation is given the building, as this view may no longer know it; nothing is
        // sold on this path yet.
        Views::Open(ViewId::SellConfirmView, SellConfirmViewData{building});
    } else {
        building->Sell();
    }
}

void BuildingView::CancelButtonClick() {
    // Held over the close as in SellButtonClick, since the member may be empty afterwards.
    Ref<BuildingEntity> building = selectedBuilding;
    CloseView();
    if (building) building->CancelButtonClick();
}

}  // namespace keepfront
