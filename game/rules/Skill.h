#pragma once

#include "engine/core/Object.h"
#include "game/data/player/SkillData.h"
#include "game/rules/IGameEffectOwner.h"

namespace keepfront {

// A doctrine, or another skill, that is in force.
class Skill final : public Object, public IGameEffectOwner {
public:
    explicit Skill(const SkillData& data) : data(data) {}

    const SkillData& data;

    void ApplyEffects();
    void RevertEffects() { RemoveAllEffectCreated(); }
    std::string GetGameEffectOwnerId() const override { return data.name; }
};

}  // namespace keepfront
