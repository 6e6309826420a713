#pragma once

#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"

namespace keepfront {

// One finger or mouse button on its way over the interface.
class Pointer {
public:
    explicit Pointer(int id) { data.pointerId = id; }

    void Place(const Vector2& position) { data.position = position; }
    void Move(const Vector2& position);
    void Press();
    void Release();
    void Cancel();  // as a release that clicks nothing
    void Scroll(float steps);
    // Tells the elements under it when they have changed.
    void Look();
    void Leave();
    void LeaveTo(const Pointer& other);  // what both are over hears nothing

    int Id() const { return data.pointerId; }
    const Vector2& Position() const { return data.position; }
    SceneObject* Over() const { return data.pointerEnter; }
    bool IsDown() const { return down; }
    bool IsOver(const SceneObject& one) const {
        return data.pointerEnter && data.pointerEnter->transform.IsChildOf(one.transform);
    }
    bool IsOverUi() const { return caught || swallowed || data.pointerEnter; }
    // A press that is over counts until the frame has passed.
    void Forget() {
        caught = caught && down;
        swallowed = swallowed && down;
    }
    // A finger that comes while another one uses the interface: only its place matters.
    void Ignore() { ignored = true; }

private:
    PointerEventData data;
    Ref<SceneObject> clickTarget, lastClicked;
    std::vector<Ref<SceneObject>> entered;  // from the topmost hit up to its root
    std::vector<RaycastHit> hits;
    bool down = false, caught = false, ignored = false;
    bool swallowed = false;  // a press that nobody hears

    void Find();
    void Enter(SceneObject* target);
    void Drag();
    void End(bool clicks);
};

}  // namespace keepfront
