#include "ui/hud/BlueprintCardUI.h"

#include "engine/core/Colors.h"
#include "game/data/fighters/BuildingData.h"
#include "game/flow/placing/BlueprintHand.h"
#include "ui/hud/HudFrame.h"
#include "ui/parts/tooltips/BuildingTooltip.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(BlueprintToggle)
COMPONENT(BlueprintCardUI)

void BlueprintToggle::OnPointerClick(PointerEventData& data) {
    if (!IsOn() || data.clickCount == 1) StyledToggle::OnPointerClick(data);
}

static BlueprintHand& Hand() { return *BlueprintHand::Instance(); }

void BlueprintCardUI::SetData(BlueprintCard& given, ToggleGroup& group) {
    card = &given;
    card->OnUpdate.Add(this, [this] { Refresh(); });
    toggle->SetGroup(&group);
    toggle->onValueChanged.Add(this, [this](bool active) { OnToggleValueChanged(active); });
    const BuildingData& building = Database::Get<BuildingData>(card->data.towersType);
    illustrationImage->SetSprite(ContentPictures::Of(building));
    costCurrencyTypeImage->SetSprite(ContentPictures::Of(card->data.costCurrencyType));
    resourcesTooLow->SetCurrencyType(card->data.costCurrencyType);
    tooltipTrigger->getTooltipData = [this, &building] {
        const float wide = HUDScaler::WideShare();
        tooltipTrigger->changeScale = wide > 0;
        tooltipTrigger->scale = Vector2(glm::mix(1.0f, 1.5f, wide));
        return TooltipOf(building);
    };
    Refresh();
}

void BlueprintCardUI::OnDestroy() {
    if (card) card->OnUpdate.RemoveAll(this);
}

// What can't be paid stays readable: dark, with its price in red.
void BlueprintCardUI::Refresh() {
    if (!card) return;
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
    toggle->SetIsOnWithoutNotify(isSelected);
    background->SetRing(isSelected ? *NamedColor("lamp") : Color{1, 1, 1, 0});
}

bool BlueprintCardUI::IsPlayable() const { return card && Hand().IsSelectable(*card); }

void BlueprintCardUI::OnToggleValueChanged(bool active) {
    if (!card) return;
    if (active) {
        Hand().SelectBlueprint(*card, isDragging);
    } else if (Hand().SelectedBlueprint() == card) {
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
    if (!std::exchange(isDragging, false) || !IsPlayable()) return;
    isDragging = true;
    toggle->SetIsOn(true);
    isDragging = false;
}

void BlueprintCardUI::OnPointerDown(PointerEventData&) {
    isDragging = true;
    if (IsPlayable() || Hand().SelectedBlueprint()) return;
    tooltipTrigger->HandleStickyBehaviour(true);
    OnBlueprintUnavailableSelected();
}

void BlueprintCardUI::OnPointerUp(PointerEventData&) { isDragging = false; }

}  // namespace keepfront
