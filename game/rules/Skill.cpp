/*
 * Makes a live effect from each one in the skill's data, with the skill as its owner, so that
 * RevertEffects can take them back.
 */
#include "game/rules/Skill.h"

#include "game/rules/GameEffect.h"

namespace keepfront {

void Skill::ApplyEffects() {
    for (auto& effect : data.effects)
        AddEffectToTheService(std::make_shared<GameEffect>(this, &data, effect));
}

}  // namespace keepfront
