#pragma once

#include "framework/messaging/MessageRelay.h"
#include "framework/util/MonoSingleton.h"
#include "game/rewards/BlueprintCard.h"

namespace keepfront {

class BuildingEntity;

// What the player does with his cards: he chooses one, looks for a place on the board, and pays when the
// building stands. BlueprintsService keeps the cards. Whoever shows them asks here how each one looks, and
// tells what the pointer does.
class BlueprintHand final : public MonoSingleton<BlueprintHand>, public IMessageObserver {
public:
    BlueprintCard* SelectedBlueprint() const { return selectedBlueprint; }
    // Instead of the one chosen before. `dragging`: the building hangs on the pointer already.
    void SelectBlueprint(BlueprintCard& card, bool dragging);
    // Puts the card back, and the building with it.
    void UnselectTheBlueprint();

    // From the crates until the next round is prepared, and while he chooses from another pack, the cards
    // rest.
    void SetActive(bool isActive);
    bool InputFrozen() const { return inputFrozen; }
    bool IsSelectable(const BlueprintCard& card) const { return !inputFrozen && card.IsAffordable(); }
    // While they rest, the round's income may still be to come.
    bool IsTooDear(const BlueprintCard& card) const { return !inputFrozen && !card.IsAffordable(); }

    bool IsShown() const;
    Event<> OnUpdate;  // which card is chosen, whether they rest, whether they are shown

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

private:
    Ref<BlueprintCard> selectedBlueprint;
    Ref<BuildingEntity> instantiatedBuilding;  // that is being placed
    int32_t selections = 0;                    // so that a building that comes too late is known
    int32_t ownCancellations = 0;              // messages of its own that are still under way
    bool inputFrozen = false, isOnZoneBlueprintShown = false, isReportOpen = false;

    void OnInitialize() override;
    void StartPlacing(BuildingEntity& building, BuildingEntity& preview, bool dragging);
    void OnBuildingPlacementComplete();
    void Release();
};

}  // namespace keepfront
