/*
 * Lets the player choose one of several options from a list that opens above the whole interface.
 * Show puts an unseen blocker under the root canvas, clones the template over it, fills it with an
 * item for each option and only then measures and moves it. A press on an item sets the value and
 * hides the list; a press beside it, Escape or disabling the control only hides it. Whether `list`
 * is set tells if it is open, and the caption follows `value`.
 */
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Dropdown)

// Above all else on the screen; the list itself lies on top of what catches the presses beside it.
constexpr int ListOrder = 30'000;

// Catches the pointer without being seen.
struct Blocker : Graphic, IPointerClickHandler {
    // Called without a check, so Show sets it as soon as the blocker is added.
    std::function<void()> onClick;
    // An empty mesh is enough: raycastTarget is true by default and Hits says yes everywhere, so
    // presses still land here.
    void Fill(UiMesh&) const override {}
    void OnPointerClick(PointerEventData&) override { onClick(); }
};

static Canvas& PutOnTop(SceneObject& object, int order) {
    Canvas& canvas = *object.Add<Canvas>();
    canvas.overrideSorting = true;
    canvas.sortingOrder = order;
    return canvas;
}

// -- the value ---------------------------------------------------------------------------

void Dropdown::SetValueWithoutNotify(int32_t wanted) {
    // With three options 7 becomes 2 and -5 becomes -1, which stands for no choice. Without
    // options the upper end is still 0, so that the bounds stay in order; RefreshShownValue then
    // shows an empty text.
    int32_t last = static_cast<int32_t>(options.size()) - 1;
    value = std::clamp(wanted, -1, std::max(last, 0));
    RefreshShownValue();
}

void Dropdown::SetValue(int32_t wanted) {
    int32_t before = value;
    SetValueWithoutNotify(wanted);
    // Compared after clamping: with three options and the value at 2, asking for 9 gives 2 again
    // and nobody is told.
    if (value != before) onValueChanged(value);
}

void Dropdown::SetOptions(std::vector<std::string> texts, int32_t wanted, const std::string& caption) {
    options.clear();
    for (std::string& text : texts) options.push_back({std::move(text)});
    // Comes before the value is set, which writes over it. The given caption therefore remains
    // only where `wanted` is negative.
    if (captionText) captionText->SetText(caption);
    SetValueWithoutNotify(wanted);
}

void Dropdown::RefreshShownValue() {
    if (!captionText || value < 0) return;
    captionText->SetText(static_cast<size_t>(value) < options.size() ? options[value].text : std::string());
}

// -- the list ------------------------------------------------------------------------------

SceneObject* Dropdown::CreateDropdownList(SceneObject& pattern) {
    return Clone(pattern, pattern.transform.Parent());
}

void Dropdown::DestroyDropdownList(SceneObject& one) { Destroy(&one); }

Toggle* Dropdown::AddItems() {
    auto* pattern = list->GetInChildren<Toggle>(true);
    if (!pattern) return nullptr;
    Toggle* present = nullptr;
    // The pattern stays inactive, so that it doesn't stand among the items as one more.
    pattern->GetObject().SetActive(false);
    for (size_t i = 0; i < options.size(); i++) {
        SceneObject* item = Clone(pattern->GetObject(), pattern->GetTransform().Parent());
        item->name = options[i].text;
        if (auto* label = item->GetInChildren<Label>(true)) label->SetText(options[i].text);
        auto* toggle = item->Get<Toggle>();
        // Marked silently and before the listener is added, or else marking the present choice
        // would close the list while it is being built.
        toggle->SetIsOnWithoutNotify(static_cast<int32_t>(i) == value);
        // The new state is ignored: pressing the item that is already on also closes the list, and
        // SetValue then finds nothing changed.
        toggle->onValueChanged.Add(this, [this, i](bool) {
            SetValue(static_cast<int32_t>(i));
            Hide();
        });
        item->SetActive(true);
        if (toggle->IsOn()) present = toggle;
    }
    return present;
}

// No longer than its items.
void Dropdown::FitToItems() {
    const auto* scroll = list->Get<ScrollRect>();
    if (!scroll || !scroll->content || !scroll->viewport) return;
    LayoutRebuilder::ForceRebuildLayoutImmediate(*scroll->content);
    RectTransform& rect = *RectTransform::Of(list->transform);
    // A viewport of 300 around a content of 180 leaves 120 to take off. A longer content gives a
    // negative number, which counts as 0, and the list keeps its size. The layout has to be
    // rebuilt first, or the content's size would be that from before the items.
    float spare = scroll->viewport->Size().y - scroll->content->Size().y;
    rect.SetSizeDelta(rect.SizeDelta() - Vector2(0, std::max(spare, 0.0f)));
}

// A list that would leave the screen below opens upward; where neither side has room, it is shorter.
void Dropdown::KeepOnScreen() {
    RectTransform& rect = *RectTransform::Of(list->transform);
    const RectTransform& screen = rect.GetCanvas()->RootCanvas().GetRectTransform();
    Bounds place = RectTransformUtility::CalculateRelativeBounds(screen.GetTransform(), rect);
    Bounds key = RectTransformUtility::CalculateRelativeBounds(screen.GetTransform(), GetRectTransform());
    Rect room = screen.GetRect();
    // All in the root canvas's space. With the lower edge at -540, a list from -640 to -340 is 300
    // long and misses 100.
    float length = place.Max().y - place.Min().y, missing = room.y - place.Min().y;
    if (missing <= 0) return;
    if (key.Max().y + length > room.y + room.height) {
        // Lengths here are the canvas's, while the size delta is in the list's own units.
        float unit = rect.Size().y / length;
        return rect.SetSizeDelta(rect.SizeDelta() - Vector2(0, missing * unit));
    }
    Vector2 up(1, -1), from(0, 1);
    // Mirrors the list in its parent: each height y becomes 1 - y, and lower and upper anchors
    // change places so that they stay in order. Anchors at 0 with pivot 1 and offset 2 become
    // anchors at 1 with pivot 0 and offset -2.
    rect.SetAnchors(from + up * Vector2(rect.AnchorMin().x, rect.AnchorMax().y),
                    from + up * Vector2(rect.AnchorMax().x, rect.AnchorMin().y));
    rect.SetPivot(from + up * rect.Pivot());
    rect.SetAnchoredPosition(rect.AnchoredPosition() * up);
}

void Dropdown::Show() {
    if (list || !listTemplate || !IsWorking() || !IsInteractable()) return;
    Canvas* canvas = GetRectTransform().GetCanvas();
    if (!canvas) return;
    SceneObject* beside = SceneObject::Create("Blocker", &canvas->RootCanvas().GetTransform());
    beside->Add<Blocker>()->onClick = [this] { Hide(); };
    RectTransform::Of(beside->transform)->FillParent();
    PutOnTop(*beside, ListOrder - 1);
    blocker = beside;

    list = CreateDropdownList(listTemplate->GetObject());
    PutOnTop(*list, ListOrder);
    Toggle* present = AddItems();
    list->SetActive(true);
    LayoutRebuilder::ForceRebuildLayoutImmediate(*RectTransform::Of(list->transform));
    FitToItems();
    KeepOnScreen();
    // Arrows go on from the present item, but only if the selection was on this control.
    if (present && EventSystem::Selected() == &GetObject()) present->Select();
    // Escape now comes to this object's OnCancel, wherever the selection is.
    EventSystem::SetOnTop(&GetObject());
}

void Dropdown::Hide() {
    Destroy(std::exchange(blocker, nullptr));
    // Only a list that was open gives up the top place, so that disabling a closed dropdown
    // doesn't take it from another. The fields are emptied before anything is destroyed.
    if (SceneObject* open = std::exchange(list, nullptr)) {
        EventSystem::SetOnTop(nullptr);
        // Must be asked while the list still exists.
        bool held = EventSystem::Selected() && EventSystem::Selected()->transform.IsChildOf(open->transform);
        DestroyDropdownList(*open);
        if (held && IsWorking()) Select();
    }
}

void Dropdown::OnPointerClick(PointerEventData& data) {
    if (data.IsMain()) Show();
}

void Dropdown::OnSubmit() { Show(); }

// The list goes, and the window in which it stands remains.
void Dropdown::OnCancel() {
    // With no list open the key is left for others.
    if (list) Input::Use(Key::Escape);
    Hide();
}

void Dropdown::OnEnable() {
    Selectable::OnEnable();
    RefreshShownValue();
}

void Dropdown::OnDisable() {
    // The blocker hangs under the root canvas, not under this control, and would go on catching
    // presses.
    Hide();
    Selectable::OnDisable();
}

}  // namespace keepfront
