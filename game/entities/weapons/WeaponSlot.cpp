/*
 * Looks up the parts of a model by name and gives them to the slot's weapon to turn and fire from.
 */
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(WeaponSlot)

static std::vector<Ref<SceneObject>> FindParts(SceneObject& model, std::string_view name) {
    std::vector<Ref<SceneObject>> found;
    model.Walk([&](SceneObject& part) {
        if (part.name == name) found.emplace_back(&part);
    });
    return found;
}

void WeaponSlot::UseModel(SceneObject& model) {
    std::vector<Ref<SceneObject>> heads = FindParts(model, "head");
    // Slot 3 on a model with 2 heads gets head 1.
    weapon->yAxis = heads.empty() ? nullptr : heads[slotId % heads.size()];
    SceneObject& turret = weapon->yAxis ? *weapon->yAxis : model;
    std::vector<Ref<SceneObject>> barrels = FindParts(turret, "barrel");
    weapon->xAxis = barrels.empty() ? nullptr : barrels.front();
    weapon->exitAnchors = FindParts(turret, "muzzle");
    // Without a muzzle the shots leave from the turret, so exitAnchors holds at least one entry
    // after this.
    if (weapon->exitAnchors.empty()) weapon->exitAnchors.emplace_back(&turret);
}

void WeaponSlot::SetVisible(bool visible) {
    for (auto& one : rendererGOs) {
        if (one) one->SetActive(visible);
    }
}

}  // namespace keepfront
