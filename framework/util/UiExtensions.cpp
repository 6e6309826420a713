/*
 * Places and sizes elements, fades groups and labels, and moves scroll views until a given child
 * shows. Group fades share one table of tweens by group id, through which a new fade stops the old
 * one. The scroll functions all go through SnapToIndex, which lays the view out, measures the
 * child and moves the content. Asking for a normalized position does the same as a trial and then
 * puts the content back.
 */
#include "framework/util/UiExtensions.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/ui/Layout.h"
#include "framework/util/TransformExtensions.h"

namespace keepfront {

RectTransform* RectParent(const RectTransform& rect) {
    Transform* parent = rect.GetTransform().Parent();
    return parent ? parent->object.Get<RectTransform>() : nullptr;
}

void Reset(RectTransform& rect, AnchorModes mode) {
    Reset(rect.GetTransform());
    rect.SetPivot(Vector2(0.5f));
    // Stretch is finished after this. Center then gathers both anchors in the middle, where the
    // size delta is the size itself.
    rect.FillParent();
    if (mode == AnchorModes::Stretch) return;
    rect.SetAnchors(Vector2(0.5f), Vector2(0.5f));
    rect.SetSizeDelta(Vector2(100));
}

void SetSize(RectTransform& rect, const Vector2& size) {
    // The size delta is the size less the distance between the anchors, so adding the wanted
    // change suits any anchors. Stretched over 100 units with a delta of -20 the size is 80;
    // asking for 100 gives -20 + 100 - 80 = 0.
    rect.SetSizeDelta(rect.SizeDelta() + size - rect.Size());
}

// -- opacity ----------------------------------------------------------------------------

static ProcessState<std::unordered_map<int32_t, TweenHandle>> fades;  // by the group's id

// Starts from the present alpha, so a fade that breaks off another goes on without a jump, but
// takes the full time for the rest of the way.
static void Fade(CanvasGroup& group, float to, float seconds, std::function<void()> done) {
    KillFade(group, false);
    // Drops the ended fades of all groups, or the table would keep an entry for each group that
    // ever faded.
    std::erase_if(*fades, [](const auto& one) { return !one.second.IsPlaying(); });
    auto show = [&group](float alpha) { group.SetAlpha(alpha); };
    (*fades)[group.InstanceId()] =
        Tween::Value(&group, group.Alpha(), to, seconds, show).OnComplete(std::move(done)).Play();
}

void FadeIn(CanvasGroup& group, float seconds, std::function<void()> done) {
    Fade(group, 1, seconds, std::move(done));
}
void FadeOut(CanvasGroup& group, float seconds, std::function<void()> done) {
    Fade(group, 0, seconds, std::move(done));
}

void KillFade(CanvasGroup& group, bool complete) {
    // Taken as a copy, because completing may run the caller's callback, and that may start a new
    // fade and change the table.
    TweenHandle fade = (*fades)[group.InstanceId()];
    complete ? fade.Complete() : fade.Kill();
}

void SetAlpha(Graphic& graphic, float alpha) {
    Color color = graphic.GetColor();
    color.a = alpha;
    graphic.SetColor(color);
}

// The label may be destroyed between two frames, so it is asked for before each use. After 0.5 of
// 2 seconds alpha is 1 - 0.25 = 0.75. With zero seconds the loop is skipped, so nothing is divided
// by zero.
Routine FadeOut(Ref<Label> text, float seconds) {
    for (float time = 0; text && time < seconds; time += Time::Delta()) {
        SetAlpha(*text, 1 - time / seconds);
        co_await NextFrame();
    }
    // The last pass of the loop still leaves some alpha above zero.
    if (text) SetAlpha(*text, 0);
}

// -- scrolling --------------------------------------------------------------------------

static Vector2 CalculateTargetPosition(const ScrollRect& view, const Transform& child) {
    const RectTransform& window = view.viewport ? *view.viewport : view.GetRectTransform();
    const auto* layout = view.content->Get<LinearLayoutGroup>();
    Padding padding = layout ? layout->padding : Padding();
    Rect room = window.GetRect();
    // The padding narrows the window, so a child brought to an edge keeps that distance from it.
    Vector3 low{room.x + padding.left, room.y + padding.bottom, 0};
    Vector3 high{room.x + room.width - padding.right, room.y + room.height - padding.top, 0};
    low = window.GetTransform().TransformPoint(low);
    high = window.GetTransform().TransformPoint(high);

    auto corners = RectTransform::Of(child)->WorldCorners();
    // Content and child move together, so the child's distance from the edge is taken off the
    // content's position.
    Vector2 target(view.content->GetTransform().Position());
    for (int axis = 0; axis < 2; axis++) {
        // Take a window from 0 to 100. A child at 20..50 lies inside and moves by -20 to the low
        // edge. One at 80..130 sticks out by 30 and ends at 50..100. One that starts at -10 moves
        // up by 10, even if it is too large for the window.
        float before = corners[0][axis] - low[axis], beyond = corners[2][axis] - high[axis];
        bool isInside = before > 0 && beyond < 0;
        target[axis] -= before < 0 || isInside ? before : std::max(beyond, 0.0f);
    }
    return target;
}

void SnapToIndex(ScrollRect& view, size_t index) {
    Transform& content = view.content->GetTransform();
    size_t count = content.Children().size();
    // Comes before the check of the index, so with fewer than two children even a wrong index
    // raises no error.
    if (count < 2) return;
    if (index >= count)
        throw std::invalid_argument(
            fmt::format("There is no child {} among the {} of {}.", index, count, view.GetObject().name));
    // The corners are measured next and must come from a current layout.
    LayoutRebuilder::ForceRebuildLayoutImmediate(view.GetRectTransform());
    Vector2 target = CalculateTargetPosition(view, *content.Children()[index]);
    content.SetPosition({target, content.Position().z});
    LayoutRebuilder::ForceRebuildLayoutImmediate(view.GetRectTransform());
}

static size_t GetChildIndexFromTransform(const ScrollRect& view, const Transform& child) {
    const auto& children = view.content->GetTransform().Children();
    // A transform that isn't among the children gives their count, which SnapToIndex refuses as an
    // index.
    return std::ranges::find(children, &child) - children.begin();
}

void SnapToTransform(ScrollRect& view, const Transform& child) {
    SnapToIndex(view, GetChildIndexFromTransform(view, child));
}

Vector2 GetNormalizedPositionForIndex(ScrollRect& view, size_t index, Vector3* childPosition) {
    Transform& content = view.content->GetTransform();
    if (childPosition) *childPosition = Vector3(0);
    if (content.Children().size() < 2) return Vector2(0);
    // Kept to undo the trial below. If SnapToIndex throws, it does so before it moves the content,
    // so nothing needs undoing.
    const Vector2 before = view.content->AnchoredPosition();
    SnapToIndex(view, index);
    Vector2 position = view.NormalizedPosition();
    // Read while the content is still snapped, since putting it back moves the child too.
    if (childPosition) *childPosition = content.Children()[index]->Position();
    view.content->SetAnchoredPosition(before);
    return position;
}

Vector2 GetNormalizedPositionForTransform(ScrollRect& view, const Transform& child) {
    return GetNormalizedPositionForIndex(view, GetChildIndexFromTransform(view, child));
}

}  // namespace keepfront
