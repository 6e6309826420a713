#include "engine/scene/SceneObject.h"
#include "game/board/ZoneManager.h"
#include "game/board/pointer/ClickableCollider.h"
#include "game/board/pointer/MouseCursorManager.h"

namespace keepfront {

// The open sea round the board: a click on it closes whatever is open.
class EmptyCollider : public Component {
public:
    Ref<ClickableCollider> clickableCollider;
    FIELDS(clickableCollider)

protected:
    void OnWake() override {
        auto tell = [] { ZoneManager::Instance()->onClickEmptiness(); };
        clickableCollider->OnLeftClick.Add(this, tell);
        clickableCollider->OnRightClick.Add(this, tell);
        // Whatever lay under the pointer before may have gone without a word.
        clickableCollider->OnHoverIn.Add(
            this, [] { MouseCursorManager::Instance()->SetCursor(CursorType::Default); });
    }
};
COMPONENT(EmptyCollider)

}  // namespace keepfront
