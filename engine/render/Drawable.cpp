#include "engine/render/Drawable.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

struct AllDrawables {
    std::vector<Drawable*> drawables;
    Material plain{"World"};
};
static ProcessState<AllDrawables> all;

void Drawable::OnEnable() {
    place = all->drawables.size();
    all->drawables.push_back(this);
}

void Drawable::OnDisable() {
    all->drawables.back()->place = place;
    std::swap(all->drawables[place], all->drawables.back());
    all->drawables.pop_back();
}

void Drawable::Collect(DrawList& list) {
    list.Clear();
    for (const Drawable* one : all->drawables) one->AddTo(list);
}

void Drawable::SetSharedMaterial(Material* material) {
    shared = material;
    own.reset();
}

Material& Drawable::OwnMaterial() {
    if (!own) own = GetMaterial().Copy();
    return *own;
}

const Material& Drawable::GetMaterial() const { return own ? *own : shared ? *shared : all->plain; }

}  // namespace keepfront
