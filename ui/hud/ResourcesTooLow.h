#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"
#include "game/data/ids/CurrencyType.h"

namespace keepfront {

// Answers a tap on something that the player can't pay: its price shakes, and so does what he has of that
// currency.
class ResourcesTooLow : public UiBehaviour, public IPointerClickHandler {
public:
    Ref<RectTransform> costRectTransform;
    Ref<Graphic> costImage;
    float strength = 1;
    Color feedbackColor;
    FIELDS(costRectTransform, costImage, strength, feedbackColor)

    void SetActive(bool value) { isActive = value; }
    void SetCurrencyType(CurrencyType value) { currencyType = value; }

    void OnPointerClick(PointerEventData& data) override;

private:
    bool isActive = false;
    CurrencyType currencyType = CurrencyType::Supply;
    TweenHandle flash;
};

}  // namespace keepfront
