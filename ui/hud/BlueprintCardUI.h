#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "game/rewards/BlueprintCard.h"
#include "ui/hud/BlueprintAnimation.h"
#include "ui/hud/RequestCursorChange.h"
#include "ui/hud/ResourcesTooLow.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class ToggleGroup;

// The second half of a double click doesn't put back what the first has taken.
class BlueprintToggle : public StyledToggle {
public:
    void OnPointerClick(PointerEventData& data) override;
};

// A card of the hand. A tap chooses it, and so does dragging it onto the board; then its building is placed.
class BlueprintCardUI : public UiBehaviour,
                        public IPointerEnterHandler,
                        public IPointerExitHandler,
                        public IPointerDownHandler,
                        public IPointerUpHandler {
public:
    Ref<Plate> background;
    Ref<Picture> illustrationImage, costCurrencyTypeImage;
    Ref<Label> costValue, countValue;
    Ref<SceneObject> countRoot, depths;  // lines of the paper
    Ref<StyledToggle> toggle;
    Ref<keepfront::BlueprintAnimation> blueprintAnimation;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    Ref<ResourcesTooLow> resourcesTooLow;
    FIELDS(background, illustrationImage, costCurrencyTypeImage, costValue, countValue, countRoot, depths,
           toggle, blueprintAnimation, tooltipTrigger, resourcesTooLow)

    std::function<void()> OnBlueprintUnavailableSelected;  // it tells of itself, and can't be played
    std::function<void()> OnPointedAt;                     // it may tell of itself soon

    void SetData(BlueprintCard& card, ToggleGroup& group);
    const BlueprintCard* Card() const { return card; }
    keepfront::BlueprintAnimation& BlueprintAnimation() const { return *blueprintAnimation; }

    void Refresh();  // its price, its number, whether it can be played

    void OnPointerEnter(PointerEventData& data) override;
    void OnPointerExit(PointerEventData& data) override;
    void OnPointerDown(PointerEventData& data) override;
    void OnPointerUp(PointerEventData& data) override;

protected:
    void OnDestroy() override;

private:
    Ref<BlueprintCard> card;
    bool isDragging = false;

    void PlaceTooltip();
    bool IsPlayable() const;  // it may be played out, and leave with this frame
    void OnToggleValueChanged(bool active);
};

}  // namespace keepfront
