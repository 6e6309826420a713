/*
 * Connects a weapon to the named parts of its model and shows or hides the slot's renderers.
 */
#include "game/entities/WeaponSlot.h"

namespace keepfront {

COMPONENT(WeaponSlot)

void WeaponSlot::UseModel(SceneObject& model) {
    // Cleared first, or parts of an earlier model would keep the new ones out.
    weapon->yAxis = weapon->xAxis = nullptr;
    std::vector<Ref<SceneObject>> muzzles;
    model.Walk([&](SceneObject& part) {
        if (part.name == "head" && !weapon->yAxis) weapon->yAxis = &part;
        if (part.name == "barrel" && !weapon->xAxis) weapon->xAxis = &part;
        if (part.name == "muzzle") muzzles.emplace_back(&part);
    });
    // The weapon's own object stands in, so there is always an exit.
    if (muzzles.empty()) muzzles.emplace_back(&weapon->GetObject());
    weapon->exitAnchors = std::move(muzzles);
}

void WeaponSlot::SetVisible(bool visible) {
    for (auto& one : rendererGOs) {
        if (one) one->SetActive(visible);
    }
}

}  // namespace keepfront
