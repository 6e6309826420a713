#include "engine/input/Input.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "ui/toolkit/controls/KeyReach.h"
#include "ui/toolkit/views/ViewManager.h"

#include <array>

namespace keepfront {

// On the canvas: where there is no board for the arrow keys to move, they begin with the first control that
// the player sees, and lead on from there. A ring shows where they are. Over a run's board none is chosen,
// also while a lesson holds the view: Return and Space are for the next step.
class ArrowKeys final : public UiBehaviour {
public:
    Ref<RectTransform> ring;
    FIELDS(ring)

protected:
    void OnUpdate() override {
        const Selectable* control = Selected();
        if (!control && !IsAnyPressed()) return;
        const bool hasBoard = ViewManager::Instance().IsViewActive(ViewId::GameHUD) && KeyReach::HasBoard();
        if (!control && !hasBoard) Begin();
        // Or a window has come over it.
        if (control && (hasBoard || !KeyReach::Has(*control))) EventSystem::SetSelected(nullptr);
    }

    void OnLateUpdate() override {
        const Selectable* control = Selected();
        ring->GetObject().SetActive(control);
        if (!control) return;
        auto corners = control->GetRectTransform().WorldCorners();
        Vector2 low = GetTransform().InverseTransformPoint(corners[0]),
                high = GetTransform().InverseTransformPoint(corners[2]);
        ring->SetAnchoredPosition((low + high) / 2.0f);
        ring->SetSizeDelta(high - low);
    }

private:
    static Selectable* Selected() {
        const SceneObject* selected = EventSystem::Selected();
        return selected ? selected->Get<Selectable>() : nullptr;
    }

    static bool IsAnyPressed() {
        return std::ranges::any_of(std::array{Key::Left, Key::Right, Key::Up, Key::Down}, &Input::Pressed);
    }

    void Begin() const {
        Vector2 start = GetRectTransform().WorldCorners()[1];
        auto farness = [&](const Selectable* one) {
            return glm::distance(Vector2(one->GetRectTransform().WorldCorners()[1]), start);
        };
        auto all = GetObject().GetAllInChildren<Selectable>(false);
        std::ranges::sort(all, {}, farness);
        auto first = std::ranges::find_if(all, [](const Selectable* one) {
            return one->navigation.mode != NavigationMode::None && KeyReach::Has(*one);
        });
        if (first != all.end()) (*first)->Select();
    }
};
COMPONENT(ArrowKeys)

}  // namespace keepfront
