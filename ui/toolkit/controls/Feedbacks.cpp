/*
 * Shows the states of a control by switching objects or by moving opacity, colour, scale or size.
 * On a transition, the four that move build a function with Toward and hand it to Fade; ResetState
 * calls the same function with 1 and so sets the end values at once. The overloads of Toward only
 * differ in how they read and write their targets. The two scale feedbacks rely on OnWake having
 * stored the initial values.
 */
#include "ui/toolkit/controls/Feedbacks.h"

#include "engine/core/Log.h"

namespace keepfront {

COMPONENT(ActivationFeedback)
COMPONENT(CanvasGroupFeedback)
COMPONENT(ColorFeedback)
COMPONENT(ScaleFeedback)
COMPONENT(ScaleRectFeedback)

// From what each target has now to the value at its place. It ends where a target is gone.
template <class Target, class Value, class Get, class Set>
static std::function<void(float)> Toward(const std::vector<Ref<Target>>& targets, std::vector<Value> end,
                                         Get get, Set set) {
    // Start values are read at the moment of the call, so a change that interrupts another goes on
    // from where the target stands and does not jump.
    std::vector<Value> start;
    for (size_t i = 0; i < targets.size() && i < end.size() && targets[i]; i++)
        start.push_back(get(*targets[i]));
    // Lists are captured by value, as the function outlives this call. Each target is checked
    // again at every step, since it may vanish meanwhile. From 1 to 0, a share of 0.25 gives 0.75;
    // from 1 on the end value is set exactly, without rounding.
    return [targets, start = std::move(start), end = std::move(end), set](float share) {
        for (size_t i = 0; i < start.size() && targets[i]; i++)
            set(*targets[i], share < 1 ? start[i] + (end[i] - start[i]) * share : end[i]);
    };
}

// -- activation ---------------------------------------------------------------------

void ActivationFeedback::Activate(bool value) {
    for (const auto& one : targets) {
        if (one) one->SetActive(value);
    }
}

void ActivationFeedback::OnStateTransition(StyledSelectableState newState) {
    // A hide still waiting from the last state must be stopped first, or it would switch off what
    // this state shows.
    hiding.Stop();
    if (active[newState]) {
        Activate(true);
    } else {
        hiding = Start(ActivateAfterDelay());
    }
}

Routine ActivationFeedback::ActivateAfterDelay() {
    // Showing is immediate, only hiding takes this way.
    co_await Seconds(fadeDuration);
    Activate(false);
}

// -- opacity ------------------------------------------------------------------------

static std::function<void(float)> Toward(const std::vector<Ref<CanvasGroup>>& groups, float alpha) {
    return Toward(
        groups, std::vector(groups.size(), alpha), [](CanvasGroup& one) { return one.Alpha(); },
        [](CanvasGroup& one, float value) { one.SetAlpha(value); });
}

void CanvasGroupFeedback::OnStateTransition(StyledSelectableState newState) {
    Fade(Toward(targetCanvasGroups, alpha[newState]));
}
void CanvasGroupFeedback::ResetState() { Toward(targetCanvasGroups, alpha.normal)(1); }

// -- colour -------------------------------------------------------------------------

static Vector4 Numbers(const Color& color) { return {color.r, color.g, color.b, color.a}; }

static std::function<void(float)> Toward(const std::vector<Ref<Graphic>>& graphics, const Color& color) {
    return Toward(
        graphics, std::vector(graphics.size(), Numbers(color)),
        [](Graphic& one) { return Numbers(one.GetColor()); },
        [](Graphic& one, const Vector4& to) {
            one.SetColor({to.x, to.y, to.z, to.w});
        });
}

void ColorFeedback::OnStateTransition(StyledSelectableState newState) {
    Fade(Toward(targetGraphics, color[newState]));
}
void ColorFeedback::ResetState() { Toward(targetGraphics, color.normal)(1); }

// -- scale --------------------------------------------------------------------------

static std::function<void(float)> Toward(const std::vector<Ref<RectTransform>>& rects,
                                         std::vector<Vector3> scales) {
    return Toward(
        rects, std::move(scales), [](RectTransform& one) { return one.GetTransform().LocalScale(); },
        [](RectTransform& one, const Vector3& value) { one.GetTransform().SetLocalScale(value); });
}

void ScaleFeedback::OnWake() {
    for (const auto& one : targetTransforms) {
        if (one) {
            // A missing target stores nothing, which moves later scales one place forward. Toward
            // stops at the first missing target, so the pairs it uses still match, provided the
            // list stays as it was on waking.
            initialScales.push_back(one->GetTransform().LocalScale());
            continue;
        }
        std::string path = GetObject().name;
        // Parents are put in front one by one, giving a name such as "Canvas.Menu.Button".
        for (Transform* above = GetTransform().Parent(); above; above = above->Parent())
            path = above->object.name + "." + path;
        Log::Error("targetTransform not assigned in {} \n FullName is {}", GetObject().name, path);
    }
}

void ScaleFeedback::OnStateTransition(StyledSelectableState newState) {
    bool isNormal = newState == StyledSelectableState::Normal;
    // The scale replaces the target's own: one that rests at 2 goes to 1.1, not to 2.2. In the
    // normal state the stored scales are used and the number set for it has no effect.
    std::vector<Vector3> same(targetTransforms.size(), Vector3(scale[newState]));
    Fade(Toward(targetTransforms, isNormal ? initialScales : same));
}
void ScaleFeedback::ResetState() { Toward(targetTransforms, initialScales)(1); }

static std::function<void(float)> Toward(const std::vector<Ref<RectTransform>>& rects,
                                         std::vector<Vector2> sizes, float factor) {
    // The factor applies to the stored size, not the present one, so repeated transitions do not
    // add up: 200 by 50 with 1.1 is 220 by 55 each time.
    for (Vector2& one : sizes) one *= factor;
    return Toward(
        rects, std::move(sizes), [](RectTransform& one) { return one.SizeDelta(); },
        [](RectTransform& one, const Vector2& value) { one.SetSizeDelta(value); });
}

void ScaleRectFeedback::OnWake() {
    // A missing target gets a zero here, which keeps each size at the same place as its target.
    for (const auto& one : targetTransforms) initialSizeDeltas.push_back(one ? one->SizeDelta() : Vector2(0));
}

void ScaleRectFeedback::OnStateTransition(StyledSelectableState newState) {
    bool isNormal = newState == StyledSelectableState::Normal;
    Fade(Toward(targetTransforms, initialSizeDeltas, isNormal ? 1 : scale[newState]));
}
void ScaleRectFeedback::ResetState() { Toward(targetTransforms, initialSizeDeltas, 1)(1); }

}  // namespace keepfront
