#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Template.h"

namespace keepfront {

// The soldiers of a team that a helicopter brings. Smoke marks their place until they slide down their ropes.
class AssaultTeamAnimation final : public Component {
public:
    Ref<Material> material;
    Ref<Template> smoke;
    FIELDS(material, smoke)

    void WaitForDrop();  // nobody is there yet
    void DropAssaultTeam();

private:
    struct Soldier {
        Ref<SceneObject> bust, legs;
    };
    std::vector<Soldier> soldiers;
    RoutineHandle smoking;

    Routine Smoke();
    Routine Drop(Soldier soldier);
    SceneObject& Put(const char* model, const Transform& at) const;
};

}  // namespace keepfront
