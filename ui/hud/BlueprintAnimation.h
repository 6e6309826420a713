#pragma once

#include "engine/animation/Curve.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiBehaviour.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// Moves a card to its place in the hand, and lifts the one that the pointer or the player has chosen.
class BlueprintAnimation : public UiBehaviour {
public:
    Vector3 DefaultScale{0.75f}, HoveredScale{0.9f};
    Ref<StyledToggle> toggle;
    Ref<RectTransform> price, count;
    Ref<SceneObject> currency;  // its sign before the price
    FIELDS(DefaultScale, HoveredScale, toggle, price, count, currency)

    static Event<BlueprintAnimation&>& OnBlueprintFocusChange();

    bool Hovered() const { return hovered; }
    bool Selected() const { return toggle->IsOn(); }
    bool HasAnActiveToggle() const;  // another card is chosen
    Vector3 TargetScale() const { return isLeading ? HoveredScale : DefaultScale; }
    void SetTargetPosition(float x, float y) { targetPosition = {x, y}; }
    void SetLeading(bool value) { isLeading = value; }  // the others make way for it
    void SendToFront() { GetTransform().SetAsLastSibling(); }
    // Price and number are seen however little of the card is: so wide a strip on its left.
    void Squeeze(float seenWidth);
    void InitializeTransform();
    void UpdateTransform();

    void OnPointerEnter(PointerEventData& data);
    void OnPointerExit(PointerEventData& data);

private:
    static constexpr float PositionSpeed = 2000, ScaleSpeed = 50;  // a second

    Vector2 targetPosition{0};
    bool hovered = false, isLeading = false;
};

// The hand lies side by side while there is room, and closer when there isn't. Those beside the chosen card
// make way. While the player places a building or watches a wave, all sink to the edge of the screen, and
// come back to who points at them.
class BlueprintHandLayout : public UiBehaviour, public IPointerEnterHandler, public IPointerExitHandler {
public:
    float YBasePosition = 0, YOffsetMultiplier = 20, sunkBy = 0;
    float besideKeys = 0;  // its row ends so much farther left while the keys to place a building stand there
    AnimationCurve YOffset;
    Ref<RectTransform> room;  // that it takes while nobody points at it
    FIELDS(YBasePosition, YOffsetMultiplier, sunkBy, besideKeys, YOffset, room)

    void GiveWay(bool value, bool toKeys);
    void OnPointerEnter(PointerEventData& data) override;
    void OnPointerExit(PointerEventData& data) override;

    void OnBlueprintAddedToHand(BlueprintAnimation& card);
    void OnBlueprintRemovedFromHand(BlueprintAnimation& card);
    void UpdateBlueprintFocus(BlueprintAnimation& card);
    void SetCardsTargetTransform();

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnRectChanged() override { SetCardsTargetTransform(); }

private:
    static constexpr float MaxGap = 363, BeforeHoveredMinGap = 237.6f, AfterHoveredMinGap = 237.6f,
                           NextMinGap = 232.75f, LeastGap = 30;

    std::vector<Ref<BlueprintAnimation>> cards;
    bool givesWay = false, isBesideKeys = false, isPointed = false, isDrawnUp = false;
    bool isMoved = false, isCrowded = false;  // the others make way for the chosen one, and by how much
    // The card that the mouse rests or stays on, or presses, and where it was found. On his way to another
    // one the row stands still: he gets what he aims at.
    Ref<const BlueprintAnimation> pointed;
    Vector2 pointedAt{0};
    std::optional<Vector2> dealtAt;  // where the mouse was when cards came, until it goes on or presses
    std::optional<float> drawnFrom;  // the height where he has pressed last, in a wave
    Vector2 mouse{0};
    double mouseSince = 0, hoveredSince = 0;  // it has been there, and over this card

    void FindPointed();
    void StandStill();
    float NearPointer(const BlueprintAnimation& card, float place) const;
    int FocusIndex() const;
    std::vector<float> Places(float from, float to, int focus) const;  // -1: nobody is chosen
};

}  // namespace keepfront
