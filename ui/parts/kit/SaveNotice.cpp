#include "engine/scene/SceneObject.h"
#include "framework/save/SaveSystem.h"

namespace keepfront {

// One quiet line for as long as the disk refuses what the player does.
class SaveNotice final : public Component {
public:
    Ref<SceneObject> line;
    FIELDS(line)

protected:
    void OnUpdate() override { line->SetActive(SaveSystem::IsFailing()); }
};
COMPONENT(SaveNotice)

}  // namespace keepfront
