/*
 * Filters the registered component types by name, and tests a type's parentage on a trial instance
 * for the templates in the header.
 */
#include "dormant/util/AssemblyHelper.h"

#include "engine/scene/ComponentTypes.h"
#include "engine/scene/World.h"

namespace keepfront {

std::vector<const ComponentType*> AssemblyHelper::Matching(std::string_view startWith,
                                                           std::string_view endWith) {
    std::vector<const ComponentType*> found;
    for (auto& [name, type] : ComponentTypes()) {
        if (name.starts_with(startWith) && name.ends_with(endWith)) found.push_back(type);
    }
    return found;
}

bool AssemblyHelper::Fits(const ComponentType& type, bool (*isMeant)(Component&)) {
    SceneObject* object = SceneObject::Create(type.name);
    // Must come before Add, or the trial component would wake. The object lives until isMeant has
    // looked at it.
    object->SetActive(false);
    bool fits = isMeant(*object->Add(type));
    DestroyNow(object);
    return fits;
}

}  // namespace keepfront
