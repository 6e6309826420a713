/*
 * Keeps an owner's list of effects in step with the effects service: what is added goes to both,
 * and what is removed leaves both.
 */
#include "game/rules/IGameEffectOwner.h"

#include "game/Services.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

void IGameEffectOwner::AddEffectToTheService(std::shared_ptr<GameEffect> effect) {
    effectsCreated.push_back(effect);
    Services::GameEffectsService().AddEffect(std::move(effect));
}

void IGameEffectOwner::RemoveEffectToTheService(GameEffect& effect) {
    // The reference may point at what only the list holds, so this copy keeps the effect alive
    // until both have let go of it.
    std::shared_ptr<GameEffect> held = effect.shared_from_this();
    Services::GameEffectsService().RemoveEffect(effect);
    std::erase(effectsCreated, held);
}

void IGameEffectOwner::RemoveAllEffectCreated() {
    while (!effectsCreated.empty()) {
        std::shared_ptr<GameEffect> last = effectsCreated.back();
        RemoveEffectToTheService(*last);
    }
}

}  // namespace keepfront
