/*
 * Keeps one BlueprintCardUI for each blueprint the player holds, and lays them out by the state of
 * the hand, the wave and the currencies. OnStart takes in the blueprints that are there already,
 * then follows additions and removals. Changes of the hand or of a currency only set isStale, and
 * OnLateUpdate turns that into one Refresh; a change of the wave refreshes at once. The cards
 * report back through two callbacks, which keep track of a sticky tooltip that Back or a message
 * can end.
 */
#include "ui/hud/BlueprintHandUI.h"

#include "engine/scene/Template.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/OverBoard.h"

namespace keepfront {

COMPONENT(BlueprintHandUI)

void BlueprintHandUI::OnStart() {
    BlueprintsService& blueprints = Services::BlueprintsService();
    for (auto& [data, card] : blueprints.Blueprints()) Add(*card);
    blueprints.OnBlueprintAdded.Add(this, [this](BlueprintCard& card) {
        Add(card);
        // A size of 1 after adding means that the hand was empty a moment ago, so the camera hears
        // of it only at that change and not with the second or third card.
        if (cards.size() == 1) CameraControl::Instance().onKeysChange(false);
    });
    blueprints.OnBlueprintRemoved.Add(this, [this](BlueprintCard& card) {
        Remove(card);
        if (cards.empty()) CameraControl::Instance().onKeysChange(true);
    });
    BlueprintHand::Instance()->OnUpdate.Add(this, [this] { isStale = true; });
    for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech}) {
        Services::CurrenciesService().GetCurrency(type).OnUpdate.Add(
            this, [this](CurrencySpace) { isStale = true; });
    }
    // The hand may start in the middle of a wave, whose WaveBegin it has not heard.
    isFighting = Services::GameRoundService().isWaveInProgress;
    MessageRelay::Register<GameViewEvent, GameplayMobileEvent, GameplayEvent>(this);
    Refresh();
}

void BlueprintHandUI::OnDestroy() {
    MessageRelay::UnregisterFromAll(this);
    for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech}) {
        Services::CurrenciesService().GetCurrency(type).OnUpdate.RemoveAll(this);
    }
}

void BlueprintHandUI::Add(BlueprintCard& card) {
    const std::string& cardTemplate = GlobalSettingsData::Instance().blueprintSettings.cardTemplate;
    auto* made = Template::Load(cardTemplate)->Instantiate(&layout->GetTransform())->Get<BlueprintCardUI>();
    made->GetObject().name = card.data.name;
    made->SetData(card, *toggleGroup);
    // Set right after SetData, before a pointer can reach the card: the card calls both functions
    // without looking whether they are there.
    made->OnBlueprintUnavailableSelected = [this] { isTelling = true; };
    made->OnPointedAt = [this] { HideSticky(); };
    cards.emplace_back(made);
    layout->OnBlueprintAddedToHand(made->BlueprintAnimation());
}

void BlueprintHandUI::Remove(BlueprintCard& card) {
    BlueprintCardUI* gone = Find(card);
    if (!gone) return;
    // The layout is told while the card's animation still exists. The card then leaves the list
    // before its object is destroyed, so that a Refresh doesn't come upon it.
    layout->OnBlueprintRemovedFromHand(gone->BlueprintAnimation());
    std::erase_if(cards, [&](const auto& one) { return one == gone; });
    Destroy(&gone->GetObject());
}

BlueprintCardUI* BlueprintHandUI::Find(const BlueprintCard& card) const {
    // Compared by address, so two cards with equal data stay apart. An empty reference is passed
    // over.
    auto found = std::ranges::find_if(cards, [&](const auto& one) { return one && one->Card() == &card; });
    return found == cards.end() ? nullptr : found->Get();
}

// However many currencies change in a frame, the hand is looked through once.
void BlueprintHandUI::OnLateUpdate() {
    // The flag is cleared before the work, so a change raised during Refresh marks the hand again
    // for the next frame.
    if (std::exchange(isStale, false)) Refresh();
}

void BlueprintHandUI::Refresh() {
    bool isShown = BlueprintHand::Instance()->IsShown();
    // The flag becomes an alpha of 0 or 1. A hand that can't be seen must not take input or stand
    // in the way of what lies behind it, hence the two lines after this.
    container->SetAlpha(isShown);
    container->SetInteractable(isShown);
    container->SetBlocksRaycasts(isShown);
    for (BlueprintCardUI* card : cards) card->Refresh();
    const bool isPlacing = BlueprintHand::Instance()->SelectedBlueprint();
    layout->GiveWay(isFighting || isPlacing, isPlacing);
    layout->room->GetObject().SetActive(isShown && !cards.empty());
    layout->room->Get<OverBoard>()->hasGaps = !BlueprintHand::Instance()->InputFrozen();
    // Comes last, after the layout has learned whether to give way and whether its room is active.
    layout->SetCardsTargetTransform();
}

// What a card has told stays until the player turns to something else, or the card is out of his hand.
void BlueprintHandUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    // WaveBegin gives true; WaveEnd and GameBegin both give false, so a new game doesn't inherit
    // the fight of the last one.
    const bool isBegun = message == GameplayEvent::WaveBegin;
    if (isBegun || message == GameplayEvent::WaveEnd || message == GameplayEvent::GameBegin) {
        isFighting = isBegun;
        Refresh();
    }
    bool isOver =
        message == GameplayMobileEvent::CancelBuildingPlacement || message == GameplayEvent::WaveEnd;
    // The plain tooltip goes only when a placement is cancelled or the wave ends. The other
    // messages below end just the sticky one.
    if (isOver) TooltipView::OnHideTooltip()();
    if (isOver || message == GameViewEvent::InteractedWithAnyButton ||
        message == GameplayMobileEvent::InteractedWithSomething ||
        message == GameplayMobileEvent::StartBuildingPlacement)
        HideSticky();
}

bool BlueprintHandUI::Back() {
    // Read before HideSticky clears it. The answer tells the caller whether there was something to
    // end, so that a step back with nothing told can be used elsewhere.
    const bool wasTelling = isTelling;
    HideSticky();
    return wasTelling;
}

void BlueprintHandUI::HideSticky() {
    TooltipView::OnHideTooltipSticky()();
    isTelling = false;
}

}  // namespace keepfront
