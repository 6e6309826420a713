/*
 * Takes a chosen card through to a paid building on the board, or back into the hand. Choosing a
 * card makes the building and then its preview, and StartPlacing gives both to
 * GamePlayContextService with a callback that charges the price once the building stands.
 * Cancelling, freezing the input and finishing all end in Release, which forgets the card and
 * tells the others. As towers arrive by callback and cancel messages come back to their sender,
 * two counters tell late or own events from real ones.
 */
#include "game/flow/placing/BlueprintHand.h"

#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/GamePlayContextService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

COMPONENT(BlueprintHand)

void BlueprintHand::OnInitialize() {
    MessageRelay::Register<GameplayMobileEvent>(this);
    // A used card is no longer selected when the service removes it, because
    // OnBuildingPlacementComplete calls Release before UseBlueprint. So this puts back a card only
    // if it vanishes while still in hand.
    Services::BlueprintsService().OnBlueprintRemoved.Add(this, [this](BlueprintCard& card) {
        if (&card == selectedBlueprint) UnselectTheBlueprint();
    });
}

void BlueprintHand::SetActive(bool isActive) {
    inputFrozen = !isActive;
    if (isActive) {
        MouseCursorManager::Instance()->SetCursor(CursorType::Default);
    } else {
        UnselectTheBlueprint();
    }
    // Needed even after UnselectTheBlueprint, which announces nothing when no card was selected.
    OnUpdate();
}

bool BlueprintHand::IsShown() const {
    return !isOnZoneBlueprintShown && !isReportOpen && Services::BlueprintsService().IsVisible();
}

void BlueprintHand::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message == GameplayMobileEvent::OnZoneBlueprintShown) {
        isOnZoneBlueprintShown = Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Read(data);
        OnUpdate();
    } else if (message == GameplayMobileEvent::OnInteractingWithThreatReport) {
        isReportOpen = Signal<GameplayMobileEvent::OnInteractingWithThreatReport>::Read(data);
        OnUpdate();
    } else if (message == GameplayMobileEvent::CancelBuildingPlacement) {
        // Release counts its own message before sending it, so that message only lowers the
        // counter, say from 1 to 0. A cancellation that finds 0 came from somebody else and puts
        // the card back.
        if (ownCancellations > 0) {
            ownCancellations--;
        } else {
            UnselectTheBlueprint();
        }
    }
}

// -- a card on its way to the board ----------------------------------------------------------------

void BlueprintHand::SelectBlueprint(BlueprintCard& card, bool dragging) {
    // The former card goes back even if the new one turns out not to be selectable.
    UnselectTheBlueprint();
    if (!IsSelectable(card)) return;
    PlaySound(AudioID::UI_SelectCard);
    selectedBlueprint = &card;
    OnUpdate();

    // What arrives after the card was put back goes at once.
    auto isLate = [this, selection = ++selections] { return selection != selections; };
    // The callbacks hold their own copy of this string, since capturing a reference by value
    // copies what it refers to. Each request keeps its selection number too: if it took 5 and
    // Release has made it 6, its towers are late.
    const std::string& type = card.data.towersType;
    Transform* out = &ZonePreviewScreen::Instance()->GetTransform();
    EntityFactory& factory = EntityFactory::Instance();
    factory.InstantiateRegularTower(type, out, true, nullptr, [=, this, &factory](BuildingEntity& made) {
        // The preview hasn't been asked for yet, so there is only one object to destroy.
        if (isLate()) return Destroy(&made.GetObject());
        Ref<BuildingEntity> building = &made;
        factory.InstantiateRegularTower(type, out, false, nullptr, [=, this](BuildingEntity& preview) {
            if (!isLate()) return StartPlacing(*building, preview, dragging);
            Destroy(&building->GetObject());
            Destroy(&preview.GetObject());
        });
    });
}

void BlueprintHand::StartPlacing(BuildingEntity& building, BuildingEntity& preview, bool dragging) {
    instantiatedBuilding = &building;
    preview.GetObject().name = "Preview" + building.GetObject().name;
    Services::GamePlayContextService().StartPlaceBuildingContext(
        {.BuildingPreview = &preview, .BuildingToPlace = &building, .Dragging = dragging},
        [this] { OnBuildingPlacementComplete(); });
}

void BlueprintHand::UnselectTheBlueprint() {
    // Without this check, a cancellation with nothing in hand would send out another one.
    if (selectedBlueprint) Release();
}

// Whoever shows that something is being placed hears that it is over.
void BlueprintHand::Release() {
    // Cleared before anything is stopped or sent, so that a call coming back into
    // UnselectTheBlueprint finds no card and doesn't release twice.
    selectedBlueprint = nullptr;
    instantiatedBuilding = nullptr;
    selections++;
    Services::GamePlayContextService().StopPlaceBuildingContext(true);
    ownCancellations++;
    MessageRelay::Dispatch(GameplayMobileEvent::CancelBuildingPlacement);
    OnUpdate();
}

// Letting go of the card ends the context that calls this: all that is still needed is kept here.
void BlueprintHand::OnBuildingPlacementComplete() {
    Ref<BlueprintCard> card = selectedBlueprint;
    Ref<BuildingEntity> building = instantiatedBuilding;
    // Without both a card and a building nothing is charged.
    if (!card || !building) return;
    PlaySound(AudioID::PlaceTower);
    CurrencyType type = card->data.costCurrencyType;
    auto cost = static_cast<float>(card->Cost());
    building->SetSellPrice(GameEffectValue(cost), type);
    building->AssociatedBlueprintType = card->data.name;
    Services::CurrenciesService().Add(CurrencySpace::Live, type, -cost);
    Services::CurrenciesService().VisuallyAdd(type, -cost, 0, 1);
    // The hand is empty before the card is used up and the placement announced, so listeners can
    // choose the next card at once.
    Release();
    Services::BlueprintsService().UseBlueprint(*card);
    Signal<GameplayMobileEvent::OnBuildingPlacementCompleted>::Send(building.Get());
}

}  // namespace keepfront
