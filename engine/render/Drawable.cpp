/*
 * Keeps a list of all enabled drawables and lets each add itself to the draw list. The material
 * drawn is the component's own copy, else the shared one, else a plain one common to all.
 */
#include "engine/render/Drawable.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

struct AllDrawables {
    std::vector<Drawable*> drawables;
    Material plain{"World"};
};
static ProcessState<AllDrawables> allDrawables;

void Drawable::OnEnable() {
    place = allDrawables->drawables.size();
    allDrawables->drawables.push_back(this);
}

void Drawable::OnDisable() {
    // The last one fills the gap: when place 1 of 4 goes, the one at 3 moves there and must learn
    // its new place first.
    allDrawables->drawables.back()->place = place;
    std::swap(allDrawables->drawables[place], allDrawables->drawables.back());
    allDrawables->drawables.pop_back();
}

void Drawable::Collect(DrawList& list) {
    list.Clear();
    for (const Drawable* one : allDrawables->drawables) one->AddTo(list);
}

void Drawable::SetSharedMaterial(Material* material) {
    shared = material;
    // An own copy would go on hiding the new material.
    own.reset();
}

Material& Drawable::OwnMaterial() {
    if (!own) own = GetMaterial().Copy();
    return *own;
}

const Material& Drawable::GetMaterial() const { return own ? *own : shared ? *shared : allDrawables->plain; }

}  // namespace keepfront
