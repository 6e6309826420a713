/*
 * Keeps one particle system for each template, created at the first burst or when the old one is
 * gone, and moves it to this object before it emits.
 */
#include "presentation/effects/ParticleBurst.h"

#include "engine/core/ProcessState.h"
#include "engine/render/ParticleSystem.h"

namespace keepfront {

COMPONENT(ParticleBurst)

static ProcessState<std::map<const Template*, Ref<ParticleSystem>>> systems;

void ParticleBurst::Play() {
    Ref<ParticleSystem>& system = (*systems)[particles];
    if (!system) system = particles->Instantiate()->Get<ParticleSystem>();
    system->GetTransform().SetPosition(GetTransform().Position());
    system->Emit(count);
}

}  // namespace keepfront
