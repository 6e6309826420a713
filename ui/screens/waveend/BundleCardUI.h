#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "game/rewards/BundleCard.h"
#include "ui/parts/cards/BuildingUI.h"
#include "ui/toolkit/controls/SelectableFeedback.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/effects/Confetti.h"

namespace keepfront {

struct BlueprintRarityData;

// One reward in a crate: a blueprint or a doctrine on paper that tells how rare it is, or stores as a number.
class BundleCardItemUI : public UiBehaviour {
public:
    Ref<Plate> background;
    Ref<Medal> medal;
    Ref<DepthLines> chart;
    Ref<Label> typeLabel, titleField, descriptionField, quantityField;
    Ref<Picture> icon, medalIcon, buildingIcon, currencyIcon;
    Ref<Strokes> rarityIcon;
    Ref<BuildingFootprintIcon> buildingFootprintIcon;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    Ref<Confetti> confetti;
    Ref<SceneObject> priceTag;  // of a blueprint, as in the hand
    Ref<Label> price;
    Ref<Picture> priceCurrency;
    FIELDS(background, medal, chart, typeLabel, titleField, descriptionField, quantityField, icon, medalIcon,
           buildingIcon, currencyIcon, rarityIcon, buildingFootprintIcon, tooltipTrigger, confetti, priceTag,
           price, priceCurrency)

    // One of a special reward comes with confetti.
    void Initialize(const BundleCardItem& item, bool isReinforcementItem);
    const BundleCardItem& Item() const { return item; }

private:
    BundleCardItem item;

    void ShowBlueprint(const BlueprintData& blueprint);
    void ShowDoctrine(const SkillData& skill);
    void ExplainKeywords(const SkillData& skill);
    void RingWhileExplained();
    void ShowStores();
    void ShowRarity(const BlueprintRarityData& rarity, int32_t rarityIndex);
    TooltipData GenerateTooltipData() const;
};

// A crate that the player can take, with all that lies in it.
class BundleCardUI : public UiBehaviour {
public:
    Ref<StyledButton> button;
    Ref<RectTransform>
        box;  // what one sees of it; it moves, while the crate keeps its place among the others
    Ref<CanvasGroup> boxGroup;
    Ref<GridLayoutGroup> firstRowContainer, secondRowContainer;
    FIELDS(button, box, boxGroup, firstRowContainer, secondRowContainer)

    std::vector<Ref<BundleCardItemUI>> cardItemsUI;
    std::function<void()> OnCardPick;  // once

    static float LeastWidth(const BundleCard& card);  // in which it can be read
    void Initialize(const BundleCard& card, bool isReinforcementItem, float room);
    void BlockButtonInteraction() { button->SetInteractable(false); }

private:
    // Of one thing in it. From the roomy width on, its picture stands beside its name.
    static constexpr float NarrowWidth = 440, LowWidth = 519, RoomyWidth = 560, MostWidth = 629;
};

// A crate that is pointed at, or chosen by keys, stands out of its row in the light of the lamp. If it comes
// to lie under a mouse at rest, nobody points at it before that moves, and a click there would be for it.
class CrateFeedback : public SelectableFeedback, public IPointerDownHandler {
public:
    float height = 21;
    FIELDS_OF(SelectableFeedback, height)

    bool IsNextStep() const override { return risen > 0; }
    void OnPointerDown(PointerEventData& data) override;

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnStateTransition(StyledSelectableState newState) override;

private:
    float risen = 0;
    std::optional<Vector2> restingMouse;
    double coveredUntil = 0;  // by a tooltip, or by the press that has sent it away: in real time

    void SetPointable(bool value);
};

}  // namespace keepfront
