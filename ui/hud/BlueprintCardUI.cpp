/*
 * Binds one card of the hand to its blueprint and turns pointer events into choices. BlueprintHand
 * keeps the selection: the toggle's changes go to it through OnToggleValueChanged, and Refresh
 * copies its state back without a notification, so the two don't call each other in a circle.
 * SetData has to come first; until then Refresh and the toggle's handler do nothing. The flag
 * isDragging joins the handlers: it tells the hand whether a choice came from a drag, and the
 * tooltip where to stand.
 */
#include "ui/hud/BlueprintCardUI.h"

#include "engine/core/Colors.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "game/Services.h"
#include "game/data/fighters/BuildingData.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "ui/hud/HudFrame.h"
#include "ui/hud/threat/FoeInfoHint.h"
#include "ui/parts/tooltips/BuildingTooltip.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(BlueprintToggle)
COMPONENT(BlueprintCardUI)

void BlueprintToggle::OnPointerClick(PointerEventData& data) {
    // A toggle that is off takes a click of whatever count. One that is on takes only a count of
    // 1, so a later single click still reaches it.
    if (!IsOn() || data.clickCount == 1) StyledToggle::OnPointerClick(data);
}

static BlueprintHand& Hand() { return *BlueprintHand::Instance(); }

void BlueprintCardUI::SetData(BlueprintCard& given, ToggleGroup& group) {
    card = &given;
    // Added under this card's address, which is the key OnDestroy uses to take it away again.
    card->OnUpdate.Add(this, [this] { Refresh(); });
    toggle->SetGroup(&group);
    toggle->onValueChanged.Add(this, [this](bool active) { OnToggleValueChanged(active); });
    const BuildingData& building = Database::Get<BuildingData>(card->data.towersType);
    illustrationImage->SetSprite(ContentPictures::Of(building));
    costCurrencyTypeImage->SetSprite(ContentPictures::Of(card->data.costCurrencyType));
    resourcesTooLow->SetCurrencyType(card->data.costCurrencyType);
    // The place is worked out each time the data is asked for, since the wave, the selection and
    // the drag may have changed since the last time. The building is held by reference and has to
    // outlive the card.
    tooltipTrigger->getTooltipData = [this, &building] {
        PlaceTooltip();
        return TooltipOf(building);
    };
    // Who puts it back has read it.
    tooltipTrigger->tooltipAlternateCallback = [this](const TooltipData& data) {
        if (toggle->IsOn() || !IsPlayable()) tooltipTrigger->Show(data);
    };
    Refresh();
}

// Over its card it hides no other one; beside it, less of the board and of what is told there. What a mouse
// has pressed open is still there when it goes on to the board.
void BlueprintCardUI::PlaceTooltip() {
    using enum TooltipAlignment;
    const bool isPressedOpen = isDragging && Input::Touches().empty();
    const bool isBeside = isPressedOpen || Hand().SelectedBlueprint() ||
                          Services::GameRoundService().isWaveInProgress || World::Find<HintUI>();
    tooltipTrigger->autoAlignment = isBeside ? std::vector{UpperLeft, UpperRight} : std::vector{UpperCenter};
    tooltipTrigger->offsetByVector2 = isBeside ? Vector2(-16, 360) : Vector2(0, -30);
    tooltipTrigger->maxWidth = isBeside ? 600 : 800;
    const float wide = HUDScaler::WideShare();
    tooltipTrigger->changeScale = wide > 0;
    // The scale goes evenly from 1 to 1.5 with the wide share: a share of 0.5 gives 1.25.
    tooltipTrigger->scale = Vector2(glm::mix(1.0f, 1.5f, wide));
}

void BlueprintCardUI::OnDestroy() {
    if (card) card->OnUpdate.RemoveAll(this);
}

// What can't be paid stays readable: dark, with its price in red.
void BlueprintCardUI::Refresh() {
    if (!card) return;
    // These are two questions. A card that can be paid may still be unplayable; it then keeps its
    // light look, but gets the blocking cursor and a toggle that doesn't react.
    const bool isTooDear = Hand().IsTooDear(*card), isPlayable = IsPlayable();
    costValue->SetText(std::to_string(card->Cost()));
    costValue->SetColor(*NamedColor(isTooDear ? "loss" : "bone"));
    resourcesTooLow->SetActive(isTooDear);
    countValue->SetText(fmt::format("×{}", card->Count()));
    countRoot->SetActive(card->Count() > 1);
    toggle->SetInteractable(isPlayable);
    Get<RequestCursorChange>()->SetCursor(isPlayable ? CursorType::Arrow : CursorType::Block);
    background->SetLook(isTooDear ? "off" : "card");
    depths->SetActive(!isTooDear);
    float light = isTooDear ? 0.55f : 1;
    illustrationImage->SetColor({light, light, light, 1});
    bool isSelected = Hand().SelectedBlueprint() == card;
    // A notification here would run OnToggleValueChanged, and a mere redraw would select or
    // unselect in the hand.
    toggle->SetIsOnWithoutNotify(isSelected);
    background->SetRing(isSelected ? *NamedColor("lamp") : Color{1, 1, 1, 0});
}

bool BlueprintCardUI::IsPlayable() const { return card && Hand().IsSelectable(*card); }

void BlueprintCardUI::OnToggleValueChanged(bool active) {
    if (!card) return;
    if (active) {
        Hand().SelectBlueprint(*card, isDragging);
    } else if (Hand().SelectedBlueprint() == card) {
        // Reached only while the hand still holds this very card. If another card has taken its
        // place, switching this one off must not drop the new choice.
        Hand().UnselectTheBlueprint();
    }
}

void BlueprintCardUI::OnPointerEnter(PointerEventData& data) {
    blueprintAnimation->OnPointerEnter(data);
    OnPointedAt();
}

// Dragged out of the hand, it is on its way to the board.
void BlueprintCardUI::OnPointerExit(PointerEventData& data) {
    blueprintAnimation->OnPointerExit(data);
    // The press is used up here, whether or not the card can be played. The flag is then raised
    // again just around SetIsOn, because OnToggleValueChanged hands it on to SelectBlueprint.
    if (!std::exchange(isDragging, false) || !IsPlayable()) return;
    isDragging = true;
    toggle->SetIsOn(true);
    isDragging = false;
}

// The flag is set before the tooltip opens, so that PlaceTooltip can see the press. A card that
// can't be played explains itself only while nothing is selected. OnBlueprintUnavailableSelected
// has to be assigned by then, as calling an empty std::function throws.
void BlueprintCardUI::OnPointerDown(PointerEventData&) {
    isDragging = true;
    if (IsPlayable() || Hand().SelectedBlueprint()) return;
    tooltipTrigger->HandleStickyBehaviour(true);
    OnBlueprintUnavailableSelected();
}

void BlueprintCardUI::OnPointerUp(PointerEventData&) { isDragging = false; }

}  // namespace keepfront
