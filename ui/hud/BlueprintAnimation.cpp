/*
 * Lays out the hand of cards and moves them. The layout decides which card has the focus, works
 * out a place for each along the row and hands these to the cards as targets; the cards then step
 * towards them in real time. On each update the layout first looks for the card under the pointer,
 * sets new targets only if something has changed, and moves the cards last. Cards report hovering
 * through one shared event, from which the layout takes just the time; the card itself is found by
 * asking each for its hovered state.
 */
#include "ui/hud/BlueprintAnimation.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"
#include "game/board/pointer/WorldCollider.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

COMPONENT(BlueprintAnimation)
COMPONENT(BlueprintHandLayout)

static ProcessState<Event<BlueprintAnimation&>> focusChange;
Event<BlueprintAnimation&>& BlueprintAnimation::OnBlueprintFocusChange() { return *focusChange; }

bool BlueprintAnimation::HasAnActiveToggle() const {
    return toggle->group && toggle->group->AnyTogglesOn() && !toggle->IsOn();
}

void BlueprintAnimation::OnPointerEnter(PointerEventData&) {
    hovered = true;
    OnBlueprintFocusChange()(*this);
}

void BlueprintAnimation::OnPointerExit(PointerEventData&) {
    hovered = false;
    OnBlueprintFocusChange()(*this);
}

// Shrinks to fit but never enlarges, and stops at 0.4: a tag of 200 in a width of 150 is scaled to
// 0.75.
static void Fit(RectTransform& tag, float needed, float width) {
    tag.GetTransform().SetLocalScale(Vector3(std::clamp(width / needed, 0.4f, 1.0f)));
}

void BlueprintAnimation::Squeeze(float seenWidth) {
    constexpr float Margins = 24;
    // Converts the strip to the card's own units: 237.6 seen at a scale of 0.75 are 316.8, less 24
    // for margins makes 292.8.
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
    // Measuring also changes the tag, so the last call decides how it looks. The roomy form is
    // tried first and stays if it fits.
    if (needed > width) needed = widthOfPrice(false);
    Fit(*price, needed, width);
    Fit(*count, count->Size().x, width);
}

void BlueprintAnimation::InitializeTransform() {
    // Jumps there without a glide, so the target has to be set before.
    GetRectTransform().SetAnchoredPosition(targetPosition);
    GetTransform().SetLocalScale(DefaultScale);
}

template <class V>
static V Step(const V& from, const V& to, float way) {
    // Lands exactly on the target instead of passing it, so the comparisons in `UpdateTransform`
    // come to rest. It also keeps a distance of zero out of the division.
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
    // From 0.75 to 0.9 on three axes is a distance of about 0.26; at 50 a second that is done in
    // some 5 ms, mostly a single frame.
    if (scale != TargetScale())
        GetTransform().SetLocalScale(Step(scale, TargetScale(), ScaleSpeed * Time::RealDelta()));
}

// -- the hand -------------------------------------------------------------------------------

void BlueprintHandLayout::OnEnable() {
    BlueprintAnimation::OnBlueprintFocusChange().Add(
        this, [this](BlueprintAnimation& card) { UpdateBlueprintFocus(card); });
}

void BlueprintHandLayout::OnDisable() { BlueprintAnimation::OnBlueprintFocusChange().RemoveAll(this); }

// Entering and leaving both restart the time, whichever card it is.
void BlueprintHandLayout::UpdateBlueprintFocus(BlueprintAnimation&) { hoveredSince = Time::RealNow(); }

// The pointer is still on the card that was just chosen: only its return counts.
void BlueprintHandLayout::GiveWay(bool value, bool toKeys) {
    // Stored before the early return below, since the keys may come or go while `givesWay` stays
    // the same.
    if (std::exchange(isBesideKeys, toKeys) && !toKeys) StandStill();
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
    drawnFrom.reset();  // who comes back puts it back
    SetCardsTargetTransform();
}

void BlueprintHandLayout::OnUpdate() {
    // Comes first, because a press seen there sets `drawnFrom`, which is read below.
    FindPointed();
    // Risen over the board, the hand sinks again while a card is drawn up to its land.
    const Vector2 now = Input::MousePosition();
    const float slip = 4.0f * static_cast<float>(EventSystem::DragThreshold());
    const bool isDrawn = isPointed && drawnFrom && Input::MouseHeld(0) && now.y > *drawnFrom + slip &&
                         WorldCollider::IsLand(now);
    if (std::exchange(isDrawnUp, isDrawn) != isDrawn) SetCardsTargetTransform();
    for (BlueprintAnimation* card : cards) card->UpdateTransform();
}

// On his way to a card the row stands still: he gets what he aims at. Cards that come need a moment to their
// places. In a loose row nobody makes way.
void BlueprintHandLayout::FindPointed() {
    constexpr double Pause = 0.1, Moment = 0.3, Look = 0.6;
    const double time = Time::RealNow();
    const Vector2 now = Input::MousePosition();
    // Measured from the last noted place: a tremble doesn't restart the rest, but a slow drift
    // adds up until it does.
    if (glm::distance(mouse, now) > static_cast<float>(EventSystem::DragThreshold())) {
        mouse = now;
        mouseSince = time;
    }
    const double rest = time - mouseSince, stay = time - hoveredSince;
    auto found = std::ranges::find_if(cards, [](const auto& one) { return one->Hovered(); });
    const BlueprintAnimation* card = found == cards.end() ? nullptr : found->Get();
    // A press picks the card under it at once, without the waits. While the button is held, the
    // row doesn't change its mind.
    if (Input::MousePressed(0)) {
        drawnFrom = givesWay && !isBesideKeys ? std::optional(now.y) : std::nullopt;
        // After a deal in a row that makes way, the mouse must have moved and then rested 0.3 s.
        // Otherwise only a crowded row waits, until the mouse has rested 0.1 s or hovering hasn't
        // changed for 0.3 s.
        if (!card || card->HasAnActiveToggle()) return;
    } else if (Input::MouseHeld(0) || (dealtAt && isMoved ? dealtAt == mouse || rest < Moment
                                                          : isCrowded && rest < Pause && stay < Moment)) {
        return;
    }
    if (card && card->HasAnActiveToggle()) {
        if (rest < Look) return;
        card = nullptr;  // the taken one goes to its place, and those beside it can be read
    }
    dealtAt.reset();
    if (std::exchange(pointed, card) == card) return;
    // Noted only when the card changes, so the card doesn't trail the pointer as it moves across
    // it.
    pointedAt = now;
    SetCardsTargetTransform();
}

void BlueprintHandLayout::StandStill() {
    // Both get the same value, and `FindPointed` takes their being equal to mean that the mouse
    // hasn't moved since.
    dealtAt = mouse = Input::MousePosition();
    pointed = nullptr;
}

void BlueprintHandLayout::OnBlueprintAddedToHand(BlueprintAnimation& card) {
    cards.emplace_back(&card);
    // Forgets the pointed card before the new layout. The new card then starts at its place, while
    // the others glide to theirs.
    StandStill();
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
        // A selected card wins over a pointed one, wherever they are in the row.
        if (cards[static_cast<size_t>(i)]->Selected()) return i;
        if (cards[static_cast<size_t>(i)] == pointed) focus = i;
    }
    return focus;
}

// What the pointer has found stays under it, as near to its place as that allows.
float BlueprintHandLayout::NearPointer(const BlueprintAnimation& card, float place) const {
    constexpr float Reach = 100;  // a little less than half a card
    if (pointed != &card) return place;
    float pointer = UICamera::ScreenToRectTransformLocal(GetRectTransform(), pointedAt).x;
    // With a place of 50 and the pointer at 200, the card goes to 100.
    return std::clamp(place, pointer - Reach, pointer + Reach);
}

// Those beside the chosen card make way, and the others share what is left. All lie between the ends of their
// row: beyond it there are keys.
std::vector<float> BlueprintHandLayout::Places(float from, float to, int focus) const {
    const int last = static_cast<int>(cards.size()) - 1;
    // A single card has no gap and lies at `from`. `least` is never more than the even gap, so
    // that the smallest gaps together fit into the row.
    const float even = last > 0 ? (to - from) / static_cast<float>(last) : 0,
                least = std::min(even, LeastGap);
    std::vector<float> places;
    for (int i = 0; i <= last; i++) places.push_back(from + static_cast<float>(i) * even);
    if (focus < 0) return places;

    const auto left = static_cast<float>(focus), right = static_cast<float>(last - focus);
    float& place = places[static_cast<size_t>(focus)];
    place = std::min(place, to - (right > 0 ? AfterHoveredMinGap : 0) - (right > 1 ? NextMinGap : 0));
    // Applied after the limit on the right, so in a short row the gap on the left wins.
    place = std::max(place, from + (left > 0 ? BeforeHoveredMinGap : 0));
    place = std::clamp(NearPointer(*cards[static_cast<size_t>(focus)], place), from + left * least,
                       to - right * least);

    auto makeWay = [&](int side, float others, std::initializer_list<float> kept) {
        float room = std::abs((side > 0 ? to : from) - place);
        for (int card = focus + side; others > 0; card += side, others--) {
            float gap = room / others;
            if (auto nth = static_cast<size_t>(std::abs(card - focus) - 1); nth < kept.size())
                gap = std::min(std::max(gap, kept.begin()[nth]), room - (others - 1) * least);
            room -= gap;
            places[static_cast<size_t>(card)] = side > 0 ? to - room : from + room;
        }
    };
    makeWay(-1, left, {BeforeHoveredMinGap});
    makeWay(1, right, {AfterHoveredMinGap, NextMinGap});
    return places;
}

void BlueprintHandLayout::SetCardsTargetTransform() {
    int count = static_cast<int>(cards.size()), last = count - 1, focus = FocusIndex();
    if (count == 0) return;
    // Beside the keys the row keeps its span and moves left as a whole: with a width of 1200 and
    // 200 for the keys, a full row runs from -800 to 400.
    const float width = GetRectTransform().Size().x, wished = static_cast<float>(last) * MaxGap,
                span = std::min(width, wished), end = width / 2 - (isBesideKeys ? besideKeys : 0),
                to = std::min(span / 2, end);
    room->SetSizeDelta({std::min(wished + MaxGap, width) - width, 0});  // another one may come back
    isCrowded = isBesideKeys || span < static_cast<float>(last) * BeforeHoveredMinGap;
    isMoved = wished > width || to < span / 2;
    // A loose row stays evenly spaced, yet its focused card is still raised and enlarged below.
    const std::vector<float> places = Places(to - span, to, isMoved ? focus : -1);
    float base = YBasePosition - (givesWay && (!isPointed || isDrawnUp) ? sunkBy : 0);
    for (int i = 0; i < count; i++) {
        const float x = places[static_cast<size_t>(i)];
        // The curve is read from 0 at the left edge to 1 at the right; the focused card gets the
        // full rise instead.
        float rise = i == focus ? 1 : YOffset.Evaluate(x / std::max(width, 1.0f) + 0.5f);
        BlueprintAnimation& card = *cards[static_cast<size_t>(i)];
        card.SetTargetPosition(x, base + rise * YOffsetMultiplier);
        card.SetLeading(i == focus);
        // Sent from left to right, so each card lies over the one before it and leaves a strip on
        // that one's left to be seen. The focused card goes on top of all after the loop.
        card.SendToFront();
        card.Squeeze(i == last || i == focus ? MaxGap : places[static_cast<size_t>(i + 1)] - x);
    }
    if (focus >= 0) cards[static_cast<size_t>(focus)]->SendToFront();
}

}  // namespace keepfront
