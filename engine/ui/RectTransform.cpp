/*
 * Works out the rectangles of UI elements from anchors, pivot, position and size, and passes
 * changes down the tree. Setters store their values and end in Refresh, which computes size and
 * place from the parent; if size or pivot changed, Spread tells the behaviours and refreshes the
 * children. A Transform leads to its RectTransform through its rule. Changes to the tree also go
 * to CanvasOrder and LayoutRebuilder. The utilities at the end lead between screen, world and
 * local points.
 */
#include "engine/ui/RectTransform.h"

#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasOrder.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace keepfront {

COMPONENT(RectTransform)

RectTransform::~RectTransform() {
    if (GetTransform().rule == this) GetTransform().rule = nullptr;
}

RectTransform* RectTransform::Of(const Transform& transform) {
    // The cast takes for granted that a rule is a RectTransform. Without a rule the result is
    // null.
    return static_cast<RectTransform*>(transform.rule);
}

RectTransform* RectTransform::Parent() const {
    Transform* above = GetTransform().Parent();
    // A plain transform in between counts as no parent, which also ends the climb in GetCanvas.
    return above ? Of(*above) : nullptr;
}

Canvas* RectTransform::GetCanvas() const {
    const RectTransform* at = this;
    while (at && !at->parts.canvas) at = at->Parent();
    return at ? at->parts.canvas.Get() : nullptr;
}

// -- the rectangle ---------------------------------------------------------------

// Where the pivot stands in the parent's space before the anchored position is added.
Vector2 RectTransform::AnchorPoint() const {
    const RectTransform* above = Parent();
    if (!above) return Vector2(0);
    // The pivot picks the point between the anchors, and the parent's pivot is its origin. With
    // both anchors at 1 in a parent 200 wide whose pivot is 0.5, this is 100, its right edge.
    return (glm::mix(anchorMin, anchorMax, pivot) - above->pivot) * above->size;
}

void RectTransform::Refresh() {
    const RectTransform* above = Parent();
    // Anchors from 0 to 1 in a parent 200 wide with a delta of -20 give 180. Without a parent the
    // delta is the whole size.
    Vector2 now = sizeDelta + (above ? (anchorMax - anchorMin) * above->size : Vector2(0));
    Transform& transform = GetTransform();
    Vector3 place(AnchorPoint() + anchoredPosition, transform.position.z);
    if (place != transform.position) transform.Place(place);
    // Remembers the size that was asked for from outside. While a layout places elements, its
    // results mustn't take the place of that. A stretched axis has no size of its own, so it
    // counts as 0.
    if (!LayoutRebuilder::IsPlacing()) {
        for (int i = 0; i < 2; i++) givenSize[i] = anchorMin[i] == anchorMax[i] ? now[i] : 0;
    }
    // Children depend on this element's size and pivot but not on its position, so a mere move
    // ends here.
    if (now == size && placedPivot == pivot) return;
    // The new size has to be stored before Spread, as the children read it in their own Refresh.
    bool resized = std::exchange(size, now) != now;
    placedPivot = pivot;
    if (resized) LayoutRebuilder::NoteChange(*this);
    Spread();
}

// Tells the element and those below it.
void RectTransform::Spread() {
    // The behaviours of an inactive element hear nothing, but its children are still refreshed
    // below and keep the right sizes.
    if (GetObject().IsActive()) {
        // Goes by index and asks for the size each time, since a handler may add components and
        // move the list.
        for (size_t i = 0; i < GetObject().Components().size(); i++) {
            Component* one = GetObject().Components()[i];
            auto* part = one->IsWorking() ? dynamic_cast<UiBehaviour*>(one) : nullptr;
            if (part) part->OnRectChanged();
        }
    }
    const std::vector<Transform*>& children = GetTransform().Children();
    for (size_t i = 0; i < children.size(); i++) {
        if (RectTransform* child = Of(*children[i])) child->Refresh();
    }
}

void RectTransform::SetAnchorMax(const Vector2& value) { SetAnchors(anchorMin, value); }

void RectTransform::SetAnchors(const Vector2& min, const Vector2& max) {
    // Both anchors are stored before the one Refresh, so no size from a mixed pair gets to the
    // children.
    anchorMin = min;
    anchorMax = max;
    Refresh();
}

void RectTransform::SetPivot(const Vector2& value) {
    pivot = value;
    Refresh();
}

void RectTransform::FillParent() {
    // Stored without a Refresh of their own; the one in SetAnchors takes in everything.
    anchoredPosition = sizeDelta = Vector2(0);
    SetAnchors(Vector2(0), Vector2(1));
}

void RectTransform::SetAnchoredPosition(const Vector2& value) {
    anchoredPosition = value;
    Refresh();
}

void RectTransform::SetSizeDelta(const Vector2& value) {
    sizeDelta = value;
    Refresh();
}

// The offsets are the corners measured from their anchors. A size of 100 at position 10 with pivot
// 0.5 gives -40 and 60.
Vector2 RectTransform::OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
Vector2 RectTransform::OffsetMax() const { return anchoredPosition + sizeDelta * (1.0f - pivot); }

void RectTransform::SetOffsetMin(const Vector2& value) {
    // The upper corner has to be read before the size changes, since it is computed from it, and
    // it stays where it is. Moving -40 to -20 with the other at 60 gives a size of 80 at position
    // 20.
    Vector2 max = OffsetMax();
    sizeDelta = max - value;
    anchoredPosition = glm::mix(value, max, pivot);
    Refresh();
}

void RectTransform::SetOffsetMax(const Vector2& value) {
    Vector2 min = OffsetMin();
    sizeDelta = value - min;
    anchoredPosition = glm::mix(min, value, pivot);
    Refresh();
}

void RectTransform::SetSizeWithCurrentAnchors(Axis axis, float wanted) {
    int i = static_cast<int>(axis);
    const RectTransform* above = Parent();
    // Refresh the other way round: 50 wanted between anchors 0 and 1 of a parent 200 wide needs a
    // delta of -150. It holds for the parent's present size only.
    sizeDelta[i] = wanted - (above ? (anchorMax[i] - anchorMin[i]) * above->size[i] : 0);
    Refresh();
}

void RectTransform::SetInsetAndSizeFromParentEdge(Edge edge, float inset, float wanted) {
    // The truth value serves as the axis: 0 across, 1 upright.
    int i = edge == Edge::Top || edge == Edge::Bottom;
    bool isFar = edge == Edge::Right || edge == Edge::Top;
    anchorMin[i] = anchorMax[i] = isFar ? 1 : 0;
    sizeDelta[i] = wanted;
    // Position is that of the pivot, so its share of the size is added to the inset. From the
    // right edge with inset 10, size 50 and pivot 0.5 it is -10 - 25 = -35, and the element
    // reaches from -60 to -10.
    anchoredPosition[i] = isFar ? -inset - wanted * (1 - pivot[i]) : inset + wanted * pivot[i];
    Refresh();
}

Rect RectTransform::GetRect() const {
    // The pivot is the origin of local space: 100 wide with pivot 0.25, the rectangle begins at
    // -25.
    Vector2 corner = -pivot * size;
    return {corner.x, corner.y, size.x, size.y};
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const Matrix& place = GetTransform().ToWorld();
    Vector2 low = -pivot * size, high = low + size;
    auto at = [&](float x, float y) { return Vector3(place * Vector4(x, y, 0, 1)); };
    // Lower left, upper left, upper right, lower right.
    return {at(low.x, low.y), at(low.x, high.y), at(high.x, high.y), at(high.x, low.y)};
}

// -- the tree ----------------------------------------------------------------------

void RectTransform::OnAdded() {
    // Has to be set first, since Of finds the element only through it.
    GetTransform().rule = this;
    SceneObject& object = GetObject();
    // A layer that was chosen before stays.
    if (object.layer == Layers::Default) object.layer = Layers::UI;
    Refresh();
}

void RectTransform::OnEnable() {
    CanvasOrder::MarkChanged();
    LayoutRebuilder::NoteChange(*this);
}

void RectTransform::OnDisable() {
    CanvasOrder::MarkChanged();
    LayoutRebuilder::NoteChange(*this);
}

// Enters a behaviour into each role that it fits, and it may fit several. The first to take a role
// keeps it.
void RectTransform::Adopt(UiBehaviour& part) {
    auto keep = [&]<class T>(Ref<T>& role) {
        if (role) return;
        if (T* fits = dynamic_cast<T*>(&part)) role = fits;
    };
    keep(parts.canvas);
    keep(parts.group);
    keep(parts.graphic);
    keep(parts.mask);
    keep(parts.filter);
    keep(parts.layout);
    keep(parts.element);
    keep(parts.fitter);
    CanvasOrder::MarkChanged();
}

// Undoes the sum in Refresh, so that a move made on the Transform becomes the anchored position
// and the next Refresh doesn't take it back.
void RectTransform::OnMoved() { anchoredPosition = Vector2(GetTransform().position) - AnchorPoint(); }

void RectTransform::OnParentChanged(Transform* before, bool keptWorldPlace) {
    CanvasOrder::MarkChanged();
    if (RectTransform* left = before ? Of(*before) : nullptr) LayoutRebuilder::NoteChange(*left);
    if (RectTransform* above = Parent()) LayoutRebuilder::NoteChange(*above);
    // Has to come before Refresh, which would otherwise put the old anchored position into the new
    // parent and lose the kept place.
    if (keptWorldPlace) OnMoved();
    Refresh();

    const RectTransform* old = before ? Of(*before) : nullptr;
    // Compares the canvas above before and now. Moves within one canvas need no word to the
    // behaviours.
    if ((old ? old->GetCanvas() : nullptr) == (Parent() ? Parent()->GetCanvas() : nullptr)) return;
    for (UiBehaviour* part : GetObject().GetAllInChildren<UiBehaviour>()) {
        if (part->IsWorking()) part->OnCanvasChanged();
    }
}

void RectTransform::OnOrderChanged() {
    CanvasOrder::MarkChanged();
    if (RectTransform* above = Parent()) LayoutRebuilder::NoteChange(*above);
}

// -- behaviours ------------------------------------------------------------------------

UiBehaviour::~UiBehaviour() { CanvasOrder::MarkChanged(); }

// Relies on OnAdded, which gives an object without a RectTransform one of its own.
RectTransform& UiBehaviour::GetRectTransform() const { return *RectTransform::Of(GetTransform()); }

void UiBehaviour::OnAdded() {
    RectTransform* rect = RectTransform::Of(GetTransform());
    if (!rect) {
        rect = GetObject().Add<RectTransform>();
        if (!GetObject().IsComplete()) rect->FillParent();
    }
    rect->Adopt(*this);
}

// -- places on the screen -----------------------------------------------------------------

Vector2 RectTransformUtility::WorldToScreenPoint(const Camera* camera, const Vector3& point) {
    // Without a camera, world units are taken as screen points and the depth is dropped.
    return camera ? Vector2(camera->WorldToScreen(point)) : Vector2(point);
}

std::optional<Vector2> RectTransformUtility::ScreenPointToLocalPoint(const RectTransform& rect,
                                                                     const Vector2& screen,
                                                                     const Camera* camera) {
    return LocalPointOnRay(rect, ScreenPointToRay(screen, camera));
}

Ray RectTransformUtility::ScreenPointToRay(const Vector2& screen, const Camera* camera) {
    // LocalPointOnRay refuses what lies behind the start of a ray, so without a camera it starts
    // far in front of the elements.
    constexpr float InFront = 10'000;
    return camera ? camera->ScreenToRay(screen) : Ray{Vector3(screen, -InFront), Forward};
}

std::optional<Vector2> RectTransformUtility::LocalPointOnRay(const RectTransform& rect, const Ray& ray) {
    const Matrix& place = rect.GetTransform().ToWorld();
    Vector3 x(place[0]), y(place[1]), normal = glm::cross(x, y);
    float facing = glm::dot(ray.direction, normal), area = glm::dot(normal, normal);
    // Nothing is hit where the ray runs along the plane or the element is scaled to nothing. Both
    // would divide by zero.
    if (facing == 0 || area == 0) return {};
    float distance = glm::dot(Vector3(place[3]) - ray.origin, normal) / facing;
    if (distance < 0) return {};
    Vector3 from = ray.origin + ray.direction * distance - Vector3(place[3]);
    // Solves for the shares of the two axes that lead from the origin to the hit. The axes keep
    // their scale, which the division takes out: with x = (2, 0, 0) and y = (0, 1, 0) the area is
    // 4, and a hit at (6, 3, 0) gives 12 / 4 = 3 for both.
    return Vector2(glm::dot(glm::cross(from, y), normal), glm::dot(glm::cross(x, from), normal)) / area;
}

bool RectTransformUtility::RectangleContainsScreenPoint(const RectTransform& rect, const Vector2& screen,
                                                        const Camera* camera) {
    auto local = ScreenPointToLocalPoint(rect, screen, camera);
    return local && rect.GetRect().Contains(*local);
}

Bounds RectTransformUtility::CalculateRelativeBounds(const Transform& root, const RectTransform& child) {
    // Corners go through the world into the space of the root, so the bounds also hold for turned
    // or scaled elements.
    Matrix back = glm::inverse(root.ToWorld());
    std::optional<Bounds> all;
    child.GetObject().Walk([&](const SceneObject& one) {
        const RectTransform* rect = one.IsActive() ? RectTransform::Of(one.transform) : nullptr;
        if (!rect) return;
        for (const Vector3& corner : rect->WorldCorners()) {
            Vector3 point(back * Vector4(corner, 1));
            // The first corner opens the bounds. Starting from empty ones would draw the root's
            // origin in. If no active element is found, the result is a default Bounds.
            if (!all) all = Bounds{point, {}};
            all->Enclose(point);
        }
    });
    return all.value_or(Bounds());
}

}  // namespace keepfront
