#include "ui/hud/BlueprintAnimation.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/ui/Layout.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

COMPONENT(BlueprintAnimation)
COMPONENT(BlueprintHandLayout)

static ProcessState<Event<BlueprintAnimation&>> focusChange;
Event<BlueprintAnimation&>& BlueprintAnimation::OnBlueprintFocusChange() { return *focusChange; }

bool BlueprintAnimation::HasAnActiveToggle() const {
    return toggle->group && toggle->group->AnyTogglesOn() && !toggle->IsOn();
}

void BlueprintAnimation::OnPointerEnter(PointerEventData& data) {
    if (HasAnActiveToggle() || hovered) return;
    hovered = true;
    foundAt = data.position;
    SendToFront(true);
    OnBlueprintFocusChange()(*this);
}

void BlueprintAnimation::OnPointerExit(PointerEventData&) {
    if (HasAnActiveToggle() || !hovered) return;
    hovered = false;
    foundAt.reset();
    SendToFront(false);
    OnBlueprintFocusChange()(*this);
}

void BlueprintAnimation::SendToFront(bool toFront) {
    if (!toFront) return GetTransform().SetSiblingIndex(siblingIndex);
    siblingIndex = GetTransform().SiblingIndex();
    GetTransform().SetAsLastSibling();
}

static void Fit(RectTransform& tag, float needed, float width) {
    tag.GetTransform().SetLocalScale(Vector3(std::clamp(width / needed, 0.4f, 1.0f)));
}

void BlueprintAnimation::Squeeze(float seenWidth) {
    constexpr float Margins = 24;
    float width = seenWidth / DefaultScale.x - Margins;
    // The sign and the room round the number go before the number gets smaller.
    auto widthOfPrice = [this](bool isRoomy) {
        currency->SetActive(isRoomy);
        Padding& round = price->Get<LayoutGroup>()->padding;
        round.left = isRoomy ? 17 : 7;
        round.right = isRoomy ? 21 : 7;
        return LayoutUtility::PreferredWidth(*price);
    };
    float needed = widthOfPrice(true);
    if (needed > width) needed = widthOfPrice(false);
    Fit(*price, needed, width);
    Fit(*count, count->Size().x, width);
}

void BlueprintAnimation::InitializeTransform() {
    GetRectTransform().SetAnchoredPosition(targetPosition);
    GetTransform().SetLocalScale(DefaultScale);
}

template <class V>
static V Step(const V& from, const V& to, float way) {
    float distance = glm::distance(from, to);
    return distance <= way ? to : from + (to - from) * (way / distance);
}

// At the same speed whatever the speed of the game.
void BlueprintAnimation::UpdateTransform() {
    RectTransform& rect = GetRectTransform();
    if (rect.AnchoredPosition() != targetPosition) {
        rect.SetAnchoredPosition(
            Step(rect.AnchoredPosition(), targetPosition, PositionSpeed * Time::RealDelta()));
    }
    Vector3 scale = GetTransform().LocalScale();
    if (scale != TargetScale())
        GetTransform().SetLocalScale(Step(scale, TargetScale(), ScaleSpeed * Time::RealDelta()));
}

// -- the hand -------------------------------------------------------------------------------

void BlueprintHandLayout::OnEnable() {
    BlueprintAnimation::OnBlueprintFocusChange().Add(
        this, [this](BlueprintAnimation& card) { UpdateBlueprintFocus(card); });
}

void BlueprintHandLayout::OnDisable() { BlueprintAnimation::OnBlueprintFocusChange().RemoveAll(this); }

// The pointer is still on the card that was just chosen: only its return counts.
void BlueprintHandLayout::GiveWay(bool value) {
    if (std::exchange(givesWay, value) == value) return;
    isPointed = false;
    room->SetAnchoredPosition({0, givesWay ? -sunkBy : 0});
    SetCardsTargetTransform();
}

void BlueprintHandLayout::OnPointerEnter(PointerEventData&) {
    isPointed = true;
    SetCardsTargetTransform();
}

void BlueprintHandLayout::OnPointerExit(PointerEventData&) {
    isPointed = false;
    SetCardsTargetTransform();
}

void BlueprintHandLayout::OnUpdate() {
    for (BlueprintAnimation* card : cards) card->UpdateTransform();
}

void BlueprintHandLayout::OnBlueprintAddedToHand(BlueprintAnimation& card) {
    cards.emplace_back(&card);
    SetCardsTargetTransform();
    card.InitializeTransform();
}

void BlueprintHandLayout::OnBlueprintRemovedFromHand(BlueprintAnimation& card) {
    std::erase_if(cards, [&](const auto& one) { return one == &card; });
    SetCardsTargetTransform();
}

int BlueprintHandLayout::FocusIndex() const {
    int focus = -1;
    for (int i = 0; i < static_cast<int>(cards.size()); i++) {
        if (cards[static_cast<size_t>(i)]->Selected()) return i;
        if (cards[static_cast<size_t>(i)]->Hovered()) focus = i;
    }
    return focus;
}

// What the pointer has found stays under it: the hand goes along just as far as that takes.
float BlueprintHandLayout::WayToPointer(const BlueprintAnimation& card, float place) const {
    constexpr float Reach = 100;  // a little less than half a card
    if (!card.FoundAt()) return 0;
    float pointer = UICamera::ScreenToRectTransformLocal(GetRectTransform(), *card.FoundAt()).x;
    return std::clamp(place, pointer - Reach, pointer + Reach) - place;
}

void BlueprintHandLayout::SetCardsTargetTransform() {
    int count = static_cast<int>(cards.size()), last = count - 1, focus = FocusIndex();
    if (count == 0) return;
    float width = GetRectTransform().Size().x, wished = static_cast<float>(last) * MaxGap,
          span = std::min(width, wished);
    float gap = last > 0 ? span / static_cast<float>(last) : 0;

    // The gaps round the chosen card are kept, the others share the rest.
    bool isSpread = wished > width && focus >= 0;
    float before = std::max(gap, BeforeHoveredMinGap), after = std::max(gap, AfterHoveredMinGap),
          next = std::max(gap, NextMinGap);
    auto keptGap = [&](int card) {
        return !isSpread || card == 0 ? 0
               : card == focus        ? before
               : card == focus + 1    ? after
               : card == focus + 2    ? next
                                      : 0;
    };
    if (isSpread) {
        float kept = 0;
        int others = last;
        for (int i = 1; i < count; i++) {
            kept += keptGap(i);
            others -= keptGap(i) > 0;
        }
        gap = others > 0 ? (span - kept) / static_cast<float>(others) : 0;
    }
    float x = 0;
    for (int i = 1; i <= focus; i++) x += keptGap(i) > 0 ? keptGap(i) : gap;
    x = isSpread ? WayToPointer(*cards[static_cast<size_t>(focus)], x - span / 2) : 0;
    float base = YBasePosition - (givesWay && !isPointed ? sunkBy : 0);
    for (int i = 0; i < count; i++) {
        if (i > 0) x += keptGap(i) > 0 ? keptGap(i) : gap;
        float place = (x + width / 2 - span / 2) / std::max(width, 1.0f);
        float rise = i == focus ? 1 : YOffset.Evaluate(place);
        BlueprintAnimation& card = *cards[static_cast<size_t>(i)];
        card.SetTargetPosition(x - span / 2, base + rise * YOffsetMultiplier);
        card.SendToFront(true);
        float toNext = i == last || i == focus ? MaxGap : keptGap(i + 1) > 0 ? keptGap(i + 1) : gap;
        card.Squeeze(toNext);
    }
    if (focus >= 0) cards[static_cast<size_t>(focus)]->SendToFront(true);
}

}  // namespace keepfront
