/*
 * Turns the states of a control into what is seen: plate look, tint, content colours and a sinking
 * face, or a ring, or a knob that slides across. Looks and colours change at once, while movement
 * goes through Fade and starts from the present position. PlateFeedback stores its resting look
 * and content colour apart from the state, and replays the current state whenever one of them
 * changes.
 */
#include "ui/parts/kit/PlateFeedback.h"

#include "engine/core/Colors.h"
#include "engine/ui/EventSystem.h"

namespace keepfront {

COMPONENT(PlateFeedback)
COMPONENT(RingFeedback)
COMPONENT(SwitchFeedback)

using enum StyledSelectableState;

void PlateFeedback::OnWake() {
    // A look that SetRest gave before waking wins over the plate's own.
    if (auto* plate = Get<Plate>(); plate && look.empty()) look = plate->Look();
    if (!face) return;
    // Sink measures from this place, so repeated sinking never adds up.
    place = face->AnchoredPosition();
    for (Graphic* one : face->GetObject().GetAllInChildren<Graphic>(true))
        parts.push_back({one, ofContent.value_or(one->GetColor())});
}

void PlateFeedback::SetRest(const std::string& plate, const Color& content) {
    look = plate;
    ofContent = content;  // also for parts that only wake later
    for (Part& one : parts) one.color = content;
    OnStateTransition(SelectableState());
}

void PlateFeedback::SetNext(bool isNext) {
    SetRest(isNext ? "lamp" : "key", *NamedColor(isNext ? "ink" : "bone"));
}

void PlateFeedback::ShowRest() {
    const bool rests = !EventSystem::IsReady(GetObject());
    // Called by the frame, so only a change of the flag replays the state. The exchange stores the
    // new value first, because OnStateTransition reads it.
    if (std::exchange(isResting, rests) != rests && !look.empty()) OnStateTransition(SelectableState());
}

void PlateFeedback::Sink(float value) {
    sunk = value;
    if (auto* plate = Get<Plate>()) plate->SetSunk(value);
    constexpr float Depth = 6.7f;
    if (face) face->SetAnchoredPosition(place - Vector2(0, Depth * value));
}

void PlateFeedback::OnStateTransition(StyledSelectableState newState) {
    if (auto* plate = Get<Plate>()) {
        // The order is the precedence: on beats disabled, and disabled beats resting.
        plate->SetLook(newState == IsOn ? on : newState == Disabled ? off : isResting ? "key" : look);
        float light = newState == Highlighted ? 1.12f : newState == Pressed ? 0.92f : 1;
        plate->SetColor({light, light, light, 1});
    }
    for (const Part& one : parts) {
        if (!one.graphic) continue;
        const Color ink = *NamedColor("ink");
        Color color = newState == IsOn ? ink : one.color;
        if ((newState == Disabled || isResting) && color == ink)
            color = *NamedColor("bone");  // the lamp's: it is out
        if (newState == Disabled) color.a *= 0.45f;
        one.graphic->SetColor(color);
    }
    // The condition becomes 1 or 0, full depth or none. A press let go at 0.4 rises from 0.4,
    // without a jump.
    float to = newState == Pressed || isResting;
    if (to != sunk) Fade([this, from = sunk, to](float share) { Sink(from + (to - from) * share); });
}

void RingFeedback::OnStateTransition(StyledSelectableState newState) {
    if (plate) plate->SetRing(newState == IsOn ? ring : Color{1, 1, 1, 0});
}

float SwitchFeedback::PlaceOf(StyledSelectableState state) const {
    // The knob's way is the width of this element less its own: 60 and 24 give 36. Off is 0.
    return state == IsOn && knob ? Get<RectTransform>()->Size().x - knob->Size().x : 0;
}

void SwitchFeedback::Place(float x) {
    if (knob) knob->SetAnchoredPosition({x, knob->AnchoredPosition().y});
}

void SwitchFeedback::OnStateTransition(StyledSelectableState newState) {
    if (!knob || !track) return;
    bool isOn = newState == IsOn;
    if (auto* plate = track->Get<Plate>()) plate->SetLook(isOn ? "track-on" : "track");
    if (auto* plate = knob->Get<Plate>()) plate->SetLook(isOn ? "knob" : "knob-off");
    Fade([this, from = knob->AnchoredPosition().x, to = PlaceOf(newState)](float share) {
        Place(from + (to - from) * share);
    });
}

}  // namespace keepfront
