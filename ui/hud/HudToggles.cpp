/*
 * Connects the buttons and toggles of the HUD to the state they switch, which is kept elsewhere. A
 * tap or a key works the control, its handler passes the change on to the run display, a service
 * or the entity manager, and events from there set the control in turn, so that a change made in
 * another place shows here as well. A key press counts only where KeyReach allows it. The reroll
 * button also follows the live amount of its currency, and a helper shuts out taps for a while
 * after each click.
 */
#include "ui/hud/HudToggles.h"

#include "engine/core/Colors.h"
#include "game/Services.h"
#include "game/data/Database.h"
#include "game/data/settings/CurrencySettingsData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/PlayerEntity.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/flow/run/RunDisplay.h"
#include "game/rules/CurrenciesService.h"
#include "presentation/camera/BackKey.h"
#include "ui/toolkit/Formatted.h"
#include "ui/toolkit/controls/KeyReach.h"

namespace keepfront {

COMPONENT(ToggleButton)
COMPONENT(ShowUpgradeToggle)
COMPONENT(AutoStartWaveToggle)
COMPONENT(SpeedUpToggle)
COMPONENT(ZoneRerollButton)
COMPONENT(OpenPauseMenuButton)
COMPONENT(ButtonAntiSpam)

void ToggleButton::OnWake() {
    // Asks through the virtual method when the tooltip wants its data, so a subclass can answer
    // from its current state. A subclass with its own OnWake has to call this one, or the trigger
    // gets no source.
    if (tooltipTrigger) tooltipTrigger->getTooltipData = [this] { return GetTooltipData(); };
}

TooltipData ToggleButton::GetTooltipData() const {
    return {.title = defaultTitleLocString.Text(), .description = defaultDescriptionLocString.Text()};
}

void ToggleButton::EnableTooltip(bool enable) {
    if (tooltipTrigger) tooltipTrigger->SetActive(enable);
}

// Those of doctrines and challenges.
static void ClosePanels() { MessageRelay::Dispatch(GameplayMobileEvent::InteractedWithSomething); }

void ShowUpgradeToggle::OnStart() {
    RunDisplay::Instance().onShowUpgrades.Add(this, [this](bool isOn) { toggle->SetIsOn(isOn); });
    CameraControl::Instance().onToggleUpgrade.Add(this, [this](bool isHeld) {
        // Letting go switches off even if the toggle has gone out of reach meanwhile; otherwise
        // the marks would stay on after the key is up.
        if (!isHeld || KeyReach::Has(*toggle)) toggle->SetIsOn(isHeld);
    });
    toggle->onValueChanged.Add(this, [this](bool isOn) {
        EnableTooltip(!isOn);
        RunDisplay::Instance().onShowUpgrades(isOn);
        ClosePanels();
    });
}

void AutoStartWaveToggle::OnStart() {
    RunDisplay::Instance().onAutoStartWave.Add(this, [this](bool isOn) { toggle->SetIsOn(isOn); });
    CameraControl::Instance().onToggleAutoStart.Add(this, [this] {
        if (KeyReach::Has(*toggle)) toggle->SetIsOn(!toggle->IsOn());
    });
    toggle->onValueChanged.Add(this, [](bool isOn) {
        Services::GameRoundService().ApplyAutomaticNextWave(isOn);
        ClosePanels();
    });
}

// -- speed --------------------------------------------------------------------------------

void SpeedUpToggle::OnStart() {
    EntityManager& speed = *EntityManager::Instance();
    speed.OnSpeedMultiplierChange.Add(this, [this](int32_t index) { UpdateVisual(index); });
    button->onClick.Add(this, [] { EntityManager::Instance()->ApplySpeedMultiplier(); });
    CameraControl::Instance().onToggleSpeedUp.Add(this, [this](bool isHeld) {
        // Only the press counts, not the release, or one stroke would step the speed twice.
        if (isHeld && KeyReach::Has(*button)) button->OnSubmit();
    });
    UpdateVisual(speed.SpeedMultiplierIndex());
}

void SpeedUpToggle::UpdateVisual(int32_t multiplierIndex) {
    // Needs an icon for each speed index; at() throws for one that is missing.
    buttonIcon->SetSprite(multiplierIcons.at(static_cast<size_t>(multiplierIndex)));
    bool isFast = multiplierIndex > 0;
    feedback->SetRest(isFast ? "on" : "key", *NamedColor(isFast ? "ink" : "bone"));
    EnableTooltip(EntityManager::Instance()->IsLastSpeedMultiplierIndex());
}

TooltipData SpeedUpToggle::GetTooltipData() const {
    TooltipData data = ToggleButton::GetTooltipData();
    const EntityManager& speed = *EntityManager::Instance();
    // The first speed has a text of its own; the others put their multiplier, such as 2, into the
    // default description.
    data.description = speed.SpeedMultiplierIndex() == 0
                           ? normalLocString.Text()
                           : Formatted(data.description, {fmt::format("{}", speed.CurrentSpeedMultiplier())});
    return data;
}

// -- another zone ---------------------------------------------------------------------------

void ZoneRerollButton::OnWake() {
    // The price comes first, since the currency, the label and the state of the button depend on
    // it. The entity manager and the player must exist by now.
    cost = EntityManager::Instance()->GetPlayerEntity()->ZoneRerollCost();
    currencyReference = &Services::CurrenciesService().GetCurrency(cost.type);
    currencyReference->OnUpdate.Add(this, [this](CurrencySpace space) {
        // Changes in other spaces don't matter, as UpdateButtonState reads only the live value.
        if (space == CurrencySpace::Live) UpdateButtonState();
    });
    button->onClick.Add(this, [this] { OnButtonClick(); });
    MessageRelay::Register<GameplayEvent>(this);
    const CurrencyTypeData& data = Database::Settings<CurrencySettingsData>().Get(cost.type);
    label->SetKey("UI.RerollFor", {fmt::format("{}", cost.quantity), data.sprite});
    UpdateButtonState();
}

void ZoneRerollButton::OnDestroy() {
    MessageRelay::UnregisterFromAll(this);
    // The currency lives outside this button, so the listener has to go, or it would call into a
    // destroyed object. The pointer is still null if OnWake never ran.
    if (currencyReference) currencyReference->OnUpdate.RemoveAll(this);
}

void ZoneRerollButton::UpdateButtonState() {
    // Exactly enough will do: with a price of 3, a value of 3 lets the button be pressed.
    button->SetInteractable((*currencyReference)[CurrencySpace::Live].currentValue >= cost.quantity);
}

void ZoneRerollButton::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message != GameplayEvent::OnKeyboardCommand) return;
    auto command = Signal<GameplayEvent::OnKeyboardCommand>::Read(data);
    if (command != REROLL_COMMAND) return;
    auto* placing = PlaceTheNewZoneContext::Instance();
    if (placing && !Services::GameRoundService().IsNestZonePlaceRound() && KeyReach::Has(*button))
        button->OnSubmit();
}

void ZoneRerollButton::OnButtonClick() {
    if (auto* placing = PlaceTheNewZoneContext::Instance()) placing->RerollZone();
}

// -- pause ------------------------------------------------------------------------------------

void OpenPauseMenuButton::OnButtonPressed() {
    if (canBePausedBehaviour && !Services::GamePlayContextService().CanBePaused()) return;
    // Placing is called off before the menu opens, but not in a lesson.
    if (!FtueManager::IsActive()) MessageRelay::Dispatch(GameplayMobileEvent::CancelBuildingPlacement);
    BackKey::OpenPauseMenu();
}

void ButtonAntiSpam::OnWake() {
    Get<Button>()->onClick.Add(this, [this] { Rest(); });
}

// Who goes while it rests comes back awake.
void ButtonAntiSpam::OnEnable() {
    if (image) image->raycastTarget = true;
}

// A key that is pressed meanwhile begins it anew.
void ButtonAntiSpam::Rest() {
    // The old wait has to stop, or it would end the new one early: with a cooldown of 3 and clicks
    // at 0 and 2 seconds, the image wakes at 5, not at 3.
    guard.Stop();
    guard = Start(Guard());
}

Routine ButtonAntiSpam::Guard() {
    image->raycastTarget = false;
    co_await RealSeconds(cooldown);
    image->raycastTarget = true;
}

}  // namespace keepfront
